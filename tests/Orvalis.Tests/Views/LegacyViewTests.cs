/*
 * Feeds old scene names and timeline scripts to LegacyQuickviewConverter, which rewrites the view
 * in place, and compares scene and script afterwards. Each row stands alone, and the last ones
 * show what must pass through unchanged.
 */
namespace Orvalis.Tests.Views;

public sealed class LegacyViewTests : LogicTest
{
    private const string Camera = "{0|1|c|0.1|2|0.3|10|20|2}";
    private const string Further = "{0|1|c|0.1|2|0.3|10|20|3.000}";

    /// <summary>
    /// Only the hip row alters the fifth camera field, from 2 to 0.5. A camera with letters for
    /// numbers stays as it is though its scene is renamed, and text without braces is not touched.
    /// </summary>
    [Theory]
    [InlineData("action_hip5", "{0||e|~000001}" + Camera, "action_hip_abduction", "{0|1|c|0.1|0.5|0.3|10|20|3.000}")]
    [InlineData("leg4c", Camera, "", Further)]
    [InlineData("hand50c", Camera + "{0||select|~001558}{0||t|~020421}", "pathology_upper_limb",
        Further + "{0||select|~302920}{0||select|~302921}")]
    [InlineData("other", "{0||pinsOn|~001072}{0||pinsOn|~001063_004}", "other", "{0||pinsOn|~001072_001}{0||pinsOn|~001063_004}")]
    [InlineData("action_foot1", "{0|1|c|a|b|c|d|e|f}", "action_foot_dorsiflexion", "{0|1|c|a|b|c|d|e|f}")]
    [InlineData("", "no items|s|~001558", "", "no items|s|~001558")]
    public void An_old_view_gets_todays_scene_structures_and_camera(string scene, string script, string newScene,
        string newScript)
    {
        var view = new QuickviewJSON { fields = { scene = scene, timeline = script } };

        LegacyQuickviewConverter.ConvertQuickview(view, updateZoomFactor: true);

        Assert.Equal((newScene, newScript), (view.GetScene(), view.GetTimeline()));
    }
}
