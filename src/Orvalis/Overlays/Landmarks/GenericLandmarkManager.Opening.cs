using Orvalis.Views;

namespace Orvalis.Overlays;

// Makes a view open on one of its landmarks.
public sealed partial class GenericLandmarkManager
{
    /// <summary>Under this key a view's custom data holds the camera item that shows the landmark best.</summary>
    public static string CameraKey(string landmarkID) => "camera_" + landmarkID;

    /// <summary>Changes the view's script so that the landmark is selected and turned towards the user.</summary>
    public static void OpenOnLandmark(QuickviewJSON copy, string landmarkID)
    {
        string timeline = copy.GetTimeline() ?? "";
        if (copy.GetCustomData().Member(CameraKey(landmarkID)).Text() is { } camera)
        {
            timeline = camera + TimelineManagerFunctions.RemoveCommandsContaining(timeline, TimelineScript.CameraMove);
        }

        copy.SetTimeline(timeline + TimelineScript.Item(TimelineScript.SelectLandmark, landmarkID));
    }
}
