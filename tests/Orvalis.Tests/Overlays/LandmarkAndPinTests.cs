/*
 * Tests the rules that tie landmarks, pins and muscles to what the user sees: which landmark a
 * picked colour or an id means, how a landmark scores in a search, what a pin's name and label
 * say, and when the muscles of an action lose their colour. All but the last call static methods
 * with plain values; the last runs a component frame by frame.
 */
using Orvalis.Overlays;
using Orvalis.Search;

namespace Orvalis.Tests.Overlays;

public sealed class LandmarkAndPinTests : LogicTest
{
    private static readonly List<GenericLandmarkJSON> Landmarks =
    [
        new() { fields = { id = "head_7", red = 200, green = 100, blue = 50 } },
        new() { fields = { id = "neck_3", red = 200, green = 120, blue = 50 } },
        new() { fields = { id = "pit_12", red = 10, green = 10, blue = 10 } },
    ];

    /// <summary>
    /// The first match in list order wins, not the closest: green 118 is 18 from the first landmark
    /// and 2 from the second, yet gives 0. A channel that is 35 off is too far. Black means no
    /// landmark, although the third is only 10 away in each channel.
    /// </summary>
    [Theory]
    [InlineData(205, 100, 50, 0)]
    [InlineData(200, 118, 50, 0)]
    [InlineData(200, 140, 50, 1)]
    [InlineData(235, 100, 50, -1)]
    [InlineData(0, 0, 0, -1)]
    public void A_colour_means_the_first_landmark_that_is_near_enough(int red, int green, int blue, int index) =>
        Assert.Equal(index, GenericLandmarkManager.IndexOfColor(Landmarks, Color.FromBytes(red, green, blue)));

    /// <summary>
    /// After an underscore only the number counts, so "other_3" finds neck_3. A bare number is a
    /// zero-based place: "3" is past the end of three landmarks and does not find neck_3.
    /// </summary>
    [Theory]
    [InlineData("other_3", 1)]
    [InlineData("2", 2)]
    [InlineData("3", -1)]
    [InlineData("head_8", -1)]
    [InlineData("explore", -1)]
    [InlineData(null, -1)]
    public void A_landmark_is_named_by_its_number_or_its_place(string? wanted, int index) =>
        Assert.Equal(index, GenericLandmarkManager.IndexOfID(Landmarks, wanted));

    /// <summary>
    /// Whole, beginning and inside of the name give 1024, 512 and 64; beginning and inside of the
    /// Latin name give 16 and 8. Empty text counts as a beginning.
    /// </summary>
    [Theory]
    [InlineData("spine", 1024)]
    [InlineData("spi", 512)]
    [InlineData("", 512)]
    [InlineData("pin", 64)]
    [InlineData("columna", 16)]
    [InlineData("vertebr", 8)]
    [InlineData("rib", 0)]
    public void A_name_counts_for_more_than_a_Latin_name(string wanted, int score) =>
        Assert.Equal(score, GenericLandmarkManager.Score("spine", "columna vertebralis", new SearchTerm(wanted)));

    /// <summary>
    /// The muscle stands after the tilde up to the underscore, the bone after it. An underscore
    /// directly after the tilde belongs to the muscle.
    /// </summary>
    [Theory]
    [InlineData("PinOrigin 1#o1~400631_000982", "400631", "000982")]
    [InlineData("PinInsertion 2#i2~400631", "400631", "")]
    [InlineData("PinOrigin#a~_12", "_12", "")]
    public void A_pins_name_tells_its_muscle_and_its_bone(string name, string muscle, string bone) =>
        Assert.Equal((muscle, bone), (PinNames.MuscleIn(name), PinNames.BoneIn(name)));

    /// <summary>
    /// 25 characters stay on one line, 27 are broken, here at the second space.
    /// </summary>
    [Theory]
    [InlineData("Origin: Hyoid bone, right", "Origin: Hyoid bone, right")]
    [InlineData("Insertion: Hyoid bone, left", "Insertion: Hyoid\nbone, left")]
    [InlineData("Origin: Biceps brachii, long head, left", "Origin: Biceps\nbrachii, long head, left")]
    public void A_phone_breaks_a_long_label_in_two(string words, string broken) =>
        Assert.Equal(broken, PinLabel.BrokenForPhone(words));

    [Fact]
    public void The_muscles_of_an_action_turn_grey_and_back_at_their_frames()
    {
        MeshRenderer muscle = new SceneObject("Muscle").Add<MeshRenderer>();
        float frame = 0;
        muscle.SetFloat(AnatomyShaders.Saturation, 1);
        muscle.Owner.Add(new MuscleActionSaturationManager
        {
            m_saturationStartTime = 10,
            m_desaturationStartTime = 40,
            m_muscleMeshRenderers = [muscle],
            CurrentFrame = () => frame,
        });

        // The fade starts at its animation frame but then runs with the frames that pass: 15 of
        // them bring it halfway from 1 to 0.3. Frame 9 comes after a jump back, and the muscle
        // must stay grey until 10.
        foreach ((float at, int frames, float saturation) in ((float, int, float)[])
            [(39, 60, 1), (40, 15, 0.65f), (50, 20, 0.3f), (9, 60, 0.3f), (10, 35, 1)])
        {
            frame = at;
            RunFrames(frames);
            // One frame changes the value by about 0.7 / 30 = 0.023, so the tolerance allows a
            // fade to be one frame early or late.
            Assert.Equal(saturation, muscle.GetFloat(AnatomyShaders.Saturation), 0.03f);
        }
    }
}
