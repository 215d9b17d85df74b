using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.Views;
using Quorvane.EventSystem.Controls;

namespace Orvalis.Input;

/// <summary>
/// Takes two fingers that rest and lift without moving the camera as a step of the selection's visibility: solid,
/// faded, hidden, solid. It leaves a quick two-finger tap to its binding, which has made that step already.
/// </summary>
public sealed class mobileControlFunctions : Manager<mobileControlFunctions>
{
    private bool twoFingersDown;
    private bool movedCamera;
    private bool wasCycled;
    private (Vector3 Place, Vector3 Size) atTouchDown;

    /// <summary>The most fingers seen since all were last up.</summary>
    public int totalTouches { get; set; }

    /// <summary>What the last step found: "hidden", "transparent" or "solid".</summary>
    public string currentState { get; private set; } = "";

    // Turning is not among these: it does not spoil the gesture.
    private static (Vector3 Place, Vector3 Size) Framing => ARModeController.instance is { arModeOn: true } controller
        ? (new Vector3(controller.screenPanFingerCoord, 0), controller.GetScale())
        : (ObjectInspectionCamera.instance.PivotPosition, new Vector3(ObjectInspectionCamera.instance.DistanceFromPivot, 0, 0));

    public void changeVisibility()
    {
        if (SelectionFunctions.instance?.LastSelectedObject is not { } last)
        {
            return;
        }

        currentState = StateOf(last);
        string ids = string.Join('|', GUIFunctions.NameSelection().Select(UtilityFunctions.getID));
        switch (currentState)
        {
            case "hidden":
                GUIFunctions.instance.solidSelectedObjects();
                Record(solid: ids, show: ids);
                break;
            case "solid" when ViewSettings.IsFeatureOn(ViewSettings.FADE):
                GUIFunctions.instance.transparentSelectedObjects();
                Record(fade: ids);
                break;
            case "transparent" when ViewSettings.IsFeatureOn(ViewSettings.HIDE):
                GUIFunctions.instance.hideSelectedObjects();
                Record(solid: ids, hide: ids);
                break;
        }
    }

    protected override void OnCreate()
    {
        Controls.OnVisibilityCycle += () => wasCycled = twoFingersDown;

        // At its limits the camera stays where it is, but the fingers meant to move it.
        Controls.OnPinchZoom += (_, _) => movedCamera |= twoFingersDown;
        Controls.OnPan += (_, _) => movedCamera |= twoFingersDown;
    }

    protected override void OnUpdate()
    {
        IReadOnlyList<Touch> touches = InputState.Touches;
        bool isIdle = touches.Count == 0 && totalTouches == 0;
        if (isIdle || CameraFunctions.instance.animating || guiMenu.instance.checkTouch(false))
        {
            return;
        }

        if (touches.Count == 0)
        {
            EndGesture();
            return;
        }

        totalTouches = Math.Max(totalTouches, touches.Count);

        // Fingers that the system takes away have not lifted.
        twoFingersDown &= !Quorvane.EventSystem.Events.Fingers.AnyCanceled;
        if (touches is not [{ IsOver: false }, { IsOver: false }])
        {
            return;
        }

        if (!twoFingersDown)
        {
            twoFingersDown = true;
            atTouchDown = Framing;
        }

        movedCamera |= !Framing.Place.Coincides(atTouchDown.Place) || Framing.Size != atTouchDown.Size;
    }

    private static string StateOf(SceneObject structure)
    {
        SceneObject? drawn = UtilityFunctions.Renders(structure) ? structure : UtilityFunctions.findRendererInGroup(structure);
        if (drawn?.Get<MeshRenderer>() is not { Enabled: true })
        {
            return "hidden";
        }

        return BodyHighlightManager.instance.IsFaded(drawn) ? "transparent" : "solid";
    }

    private static void Record(string fade = "", string solid = "", string show = "", string hide = "")
    {
        HistoryManager.instance?.RecordEvent("", "", fade, solid, show, hide, false);
        ViewNavigationController.UpdateViewNavigatorData();
    }

    private void EndGesture()
    {
        // While drawing, the two may be the pen and the hand that holds it.
        bool isStep = twoFingersDown && totalTouches == 2 && !movedCamera && !wasCycled
            && !DrawManager.Instance.IsRestrictingViewEditing();
        twoFingersDown = movedCamera = wasCycled = false;
        totalTouches = 0;
        if (isStep && (ViewSettings.IsFeatureOn(ViewSettings.FADE) || ViewSettings.IsFeatureOn(ViewSettings.HIDE)))
        {
            Log.Info("THIS IS WHERE WE WOULD TOGGLE VISIBILITY!");
            changeVisibility();
        }
    }
}
