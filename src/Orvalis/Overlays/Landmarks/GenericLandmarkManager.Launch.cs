using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.Overlays;

// Opens a view on one of its landmarks.
public sealed partial class GenericLandmarkManager
{
    /// <summary>Under this key a view's custom data holds the camera item that shows the landmark best.</summary>
    public static string CameraKey(string landmarkID) => "camera_" + landmarkID;

    /// <summary>Opens the structure's explore view with the landmark selected and turned towards the user.</summary>
    /// <param name="subviewIndex">Below 0 for a landmark of the view itself.</param>
    public static void LaunchOnLandmark(string structureID, int subviewIndex, int landmarkIndex)
    {
        if (StructureManager.GetStructureExploreView(structureID) is not { } source)
        {
            return;
        }

        QuickviewJSON copy = QuickviewJSON.CreateFromQuickviewJSON(source);
        QuickviewJSON shown = copy.GetSubviewAtIndex(subviewIndex) ?? copy;
        copy.SetFirstSubviewIndex(Math.Max(subviewIndex, 0));
        if (shown.GetLandmarkByIndex(landmarkIndex)?.GetIDString() is { Length: > 0 } id)
        {
            string? camera = shown.GetCustomData().Member(CameraKey(id)).Text();
            string timeline = shown.GetTimeline() ?? "";
            shown.SetTimeline(camera
                + (camera is null
                    ? timeline
                    : TimelineManagerFunctions.RemoveCommandsContaining(timeline, TimelineScript.CameraMove))
                + TimelineScript.Item("selectLandmark", id));
        }

        ViewManager.instance.LaunchQuickview(copy);
    }
}
