/*
 * Tests how views are found by their own name, by the structures they are about and by their
 * associated words. Register puts a view with three structures into the ViewManager; the first
 * test asks that manager directly, the second goes through AppSearchManager, which joins hits and
 * groups them.
 */
using Orvalis.Menus;
using Orvalis.Search;

namespace Orvalis.Tests.Search;

public sealed class ViewSearchTests : BodyTest
{
    /// <summary>
    /// A match in the view's name gives one hit and leaves the structures out. Otherwise each
    /// structure gives its own: "fem" begins Femur (128) and is inside Rectus femoris (32). The
    /// Ulna is not among the view's structures, so it finds nothing.
    /// </summary>
    [Theory]
    [InlineData("Femur", "femur", "1024")]
    [InlineData("12. Femur", "FEMUR", "1024")]
    [InlineData("Femur and hip", "femur", "512")]
    [InlineData("The femur", "femur", "64")]
    [InlineData("L’épaule", "l'é", "512")]
    [InlineData("Leg", "femur, left", "256")]
    [InlineData("Leg", "fem", "128 32")]
    [InlineData(".", "ulna", "")]
    public void A_view_is_found_by_its_name_or_else_by_each_structure_that_it_is_about(string name, string query, string ranks)
    {
        Register(name);
        Assert.Equal(ranks, string.Join(' ', ViewManager.instance.Search(query).Select(hit => hit.priority)));
    }

    [Fact]
    public void A_view_found_by_name_and_by_word_is_one_hit_in_the_group_of_its_kind()
    {
        QuickviewJSON view = Register("Broken hip");
        // The list is cut at the bars, trimmed, and its empty pieces dropped.
        view.fields.associatedWords = new LocalizedString { en = " hip fracture | bone||" };
        view.AddCustomDataKeyVal("contentSearchContainerType", "pathology");
        ViewManager.instance.StartRoutine(ViewManager.instance.LoadQuickviewAssociatedWords());
        // This word belongs to a movie that the test does not load, so it must add no hit.
        AppSearchManager.Instance.AddWord("hip", AssetKind.Animation, "", "movie");

        (AssetContainerType group, List<KestruneAsset> hits) = Assert.Single(AppSearchManager.Instance.Search("Hip"));
        KestruneAsset hit = Assert.Single(hits);
        // 64 comes from the name, 128 from the beginning of "hip fracture".
        Assert.Equal((AssetContainerType.Pathologies, 64 | 128, "hip fracture"), (group, hit.priority, hit.matchingWord));
    }

    private static QuickviewJSON Register(string name)
    {
        LocalizationManager.instance.uiTextHash["name"] = name;
        var view = new QuickviewJSON { EntryID = "entry", fields = { id = "view", nameLink = "name" } };
        // A view refers to structures by their entry ids, not by their object ids.
        view.fields.associatedStructures = [.. new[] { Femur, RectusFemoris, Tibia }
            .Select(id => new ContentfulReferenceLinkJSON(StructureManager.Find(id)!.EntryID))];
        ViewManager.instance.RegisterQuickview(view);
        return view;
    }
}
