using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Input;
using Orvalis.Overlays;

namespace Orvalis.Views;

// The commands that act while the script is being built, whatever their start time.
public sealed partial class TimelineManagerFunctions
{
    private static MusclePinsControl Pins => MusclePinsControl.instance;

    /// <summary>Lets the keyframe play first, then selects the structure and brings the camera to it.</summary>
    private static IEnumerator WaitToZoom(string id)
    {
        yield return Wait.EndOfFrame;
        yield return Wait.EndOfFrame;
        SelectionFunctions.instance.selectObjectByID(id, ContentBoxMode.FromSearch, force: false);
        VisibilityFunctions.instance.zoomObjectByID(id);

        // The launch may have ended, and been noted, before this move began.
        yield return ViewNavigationController.WaitToUpdateViewNavigatorData();
    }

    private static bool With(string argument, Action<string> act)
    {
        if (argument != "")
        {
            act(argument);
        }

        return argument != "";
    }

    private static bool WithNumbers(TimelineItem item, int count, Action<float[]> act)
    {
        if (ReadNumbers(item.Arguments, count) is not { } numbers)
        {
            return false;
        }

        act(numbers);
        return true;
    }

    private static void RevealNeighbours(string id)
    {
        SelectionFunctions.instance.selectObjectByID(id, ContentBoxMode.FromSearch, force: false);

        // The same script shows the same, however often the user has pressed before.
        RadiusBlaster.ResetRadiusBlast();

        // What was searched for would often lie out of sight behind them.
        Cover.Lift([id], RadiusBlaster.RevealAroundFound(id).Split('|', StringSplitOptions.RemoveEmptyEntries), []);
    }

    private static void PlaceInRoom(float[] values, float overrideARScale)
    {
        Vector3 camera = new(values.AsSpan(0, 3)), bottom = new(values.AsSpan(3, 3));
        if (values is [.., var scale, var time, var distance] && values.Length == 9)
        {
            ARModeController.instance?.UpdateConfigValues(camera, bottom, scale, time, distance, overrideARScale);
        }
        else
        {
            ARModeController.instance?.UpdateConfigValues(camera, bottom, values[6], overrideARScale);
        }
    }

    /// <returns>False when an argument is missing or no number. A command that is not known is ignored.</returns>
    private bool ActAtOnce(TimelineItem item, float overrideARScale)
    {
        ObjectInspectionCamera camera = ObjectInspectionCamera.instance;
        switch (item.Command)
        {
            case TimelineScript.Zoom:
                return With(item.StructureID, ShowAndZoom);
            case TimelineScript.RadiusBlast:
                return With(item.StructureID, RevealNeighbours);
            case TimelineScript.Rotate:
                return WithNumbers(item, 3, angles => camera.SetParentRotation(new Vector3(angles), overrideARScale));
            case TimelineScript.LimitCamera:
                return WithNumbers(item, 4, limits => camera.LimitRotation(true, limits[0], limits[1], limits[2], limits[3]));
            case TimelineScript.ARConfig:
                return WithNumbers(item, item.Arguments.Length == 7 ? 7 : 9, values => PlaceInRoom(values, overrideARScale));
            case TimelineScript.SelectLandmark:
                return With(item.Argument, SelectLandmark);
            case TimelineScript.ShowPins:
                return With(item.Argument, Pins.ShowPinsForID);
            case TimelineScript.PinsOn:
                return With(item.StructureID, Pins.ShowPinsAndPaintForID);
            case TimelineScript.SelectPin:
                return With(item.Argument, Pins.SelectPinForID);
            case TimelineScript.ShowPaint:
                return With(item.Argument, id => Pins.ShowPaintForID(id, updateViewNavigator: true));
            case TimelineScript.ShowPaintForAllPins:
                Pins.enablePaintForPins(shouldEnable: true, deselectObj: true);
                return true;
            case TimelineScript.ShowAllPaint or TimelineScript.PaintOn:
                Pins.ShowAllPaint(updateViewNavigator: true);
                return true;
            default:
                return true;
        }
    }

    private void ShowAndZoom(string id)
    {
        if (FindStructure("~" + id) is not null)
        {
            VisibilityFunctions.instance.showObjectByID(id, force: false, fromOtherGender: false);
            StartRoutine(WaitToZoom(id));
        }
    }

    private void SelectLandmark(string id)
    {
        if (ViewManager.instance.GetCurrentActiveView()?.GetLandmarkWithIDInView(id) is { } landmark)
        {
            StartRoutine(GenericLandmarkManager.instance.WaitToSelectLandmark(landmark));
        }
    }
}
