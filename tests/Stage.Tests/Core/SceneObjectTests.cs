namespace Stage.Tests.Core;

public class SceneObjectTests : StageTest
{
    private readonly List<string> diary = [];

    [Fact]
    public void A_component_below_an_inactive_parent_is_created_when_it_first_becomes_active()
    {
        var parent = new SceneObject("parent", active: false);
        var child = new SceneObject("child", parent);
        child.Add(new Witness(diary));
        RunFrames();
        Assert.True(child.IsActive);
        Assert.Empty(diary);

        parent.SetActive(true);
        parent.SetActive(false);
        parent.SetActive(true);
        RunFrames();
        Assert.Equal(["create", "enable", "disable", "enable", "first frame", "update", "after update"], diary);
    }

    [Fact]
    public void A_destroyed_object_is_absent_everywhere_at_once_and_gets_its_last_callback_at_the_end_of_the_frame()
    {
        var parent = new SceneObject("parent");
        var doomed = new SceneObject("doomed", parent);
        var sibling = new SceneObject("sibling", parent);
        Witness witness = new SceneObject("below", doomed).Add(new Witness(diary));
        diary.Clear();

        doomed.Destroy();
        Assert.Null(World.Find("below"));
        Assert.Null(witness.OrNull());
        Assert.Null(parent.GetInChildren<Witness>(includeInactive: true));
        Assert.Equal(0, sibling.SiblingIndex);
        Assert.Equal(["disable"], diary);

        RunFrames(2);
        Assert.Equal(["disable", "destroy"], diary);
    }

    [Fact]
    public void A_search_of_the_world_passes_over_an_inactive_root_unless_asked()
    {
        Witness witness = new SceneObject("asleep", active: false).Add(new Witness(diary));

        Assert.Empty(World.FindAll<Witness>());
        Assert.Equal([witness], World.FindAll<Witness>(includeInactive: true));
    }

    [Fact]
    public void A_template_stands_whole_and_in_place_before_its_first_callback()
    {
        var parent = new SceneObject("parent");
        Templates.Register("cards/Card", () =>
        {
            var card = new SceneObject("Card");
            card.Add(new Witness([]) { AtCreation = () => diary.Add($"{card.Parent}/{card}/{card.Children[0]}") });
            _ = new SceneObject("Title", card);
            return card;
        });

        Templates.Instantiate("cards/Card", parent);
        Assert.Equal(["parent/Card(Clone)/Title"], diary);
        Assert.Null(Templates.Instantiate("cards/none"));
    }

    [Fact]
    public void Changing_parent_keeps_either_the_place_in_the_world_or_the_local_one()
    {
        var parent = new SceneObject("parent")
        {
            LocalPosition = new(1, 2, 3),
            LocalEulerAngles = new(0, 90, 0),
            LocalScale = new(2),
        };
        var stays = new SceneObject("stays") { LocalPosition = Vector3.UnitZ };
        var follows = new SceneObject("follows") { LocalPosition = Vector3.UnitZ };
        stays.SetParent(parent, keepWorldPlacement: true);
        follows.SetParent(parent, keepWorldPlacement: false);

        AssertNear(Vector3.UnitZ, stays.Position);
        AssertNear(Vector3.UnitZ, stays.Forward);
        AssertNear(new(3, 2, 3), follows.Position);

        parent.LocalPosition = Vector3.Zero;
        AssertNear(new(2, 0, 0), follows.Position);
        Assert.Throws<InvalidOperationException>(() => parent.SetParent(follows, keepWorldPlacement: false));
    }

    [Theory]
    [InlineData(0, 90, 0, 1, 0, 0, 0, 1, 0)]
    [InlineData(90, 0, 0, 0, -1, 0, 0, 0, 1)]
    [InlineData(0, 0, 90, 0, 0, 1, -1, 0, 0)]
    [InlineData(30, 90, 90, 0.8660254f, -0.5f, 0, 0, 0, 1)]
    [InlineData(330, 180, 0, 0, 0.5f, -0.8660254f, 0, 0.8660254f, 0.5f)]
    public void Euler_angles_turn_about_z_then_x_then_y_in_a_left_handed_world(
        float x, float y, float z, float forwardX, float forwardY, float forwardZ, float upX, float upY, float upZ)
    {
        var turned = new SceneObject("turned") { EulerAngles = new(x, y, z) };
        AssertNear(new(forwardX, forwardY, forwardZ), turned.Forward);
        AssertNear(new(upX, upY, upZ), turned.Up);
        AssertNear(new(x, y, z), turned.EulerAngles);
        Assert.Equal(1, MathF.Abs(Quaternion.Dot(turned.Rotation, Rotations.Looking(turned.Forward, turned.Up))), 1e-5f);
    }

    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-3f, $"expected {expected}, was {actual}");
}
