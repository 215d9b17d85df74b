/*
 * Keeps one pin selected, labels it and flies the camera to it. A user's choice enters through
 * SelectPin, which first reveals and loads what belongs to the pin, and a script's through
 * SelectPinForID; both end in setSelectedPin, which moves the mark and fills the label. CyclePins
 * and selectCorrespondingOriginInsertion pick another pin of the same muscle. The latter flies in
 * two steps: the camera backs out, the target waits in zoomingPin, and OnUpdate starts the
 * approach once the camera rests.
 */
using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.Overlays;

// The selected pin, its label, and the camera's way from pin to pin.
public sealed partial class MusclePinsControl
{
    /// <summary>In the distances of camera commands.</summary>
    public const float idealZoomDistance = 7, BackoutDistance = 10;

    private const float CycleSeconds = 1, BackoutSeconds = 1.25f;

    private PinLabel? pinLabel;

    /// <summary>Where the camera goes when it has finished backing out.</summary>
    private SceneObject? zoomingPin;

    public SceneObject? selectedPin { get; private set; }

    public bool waitingForPinBackout => zoomingPin is not null;

    private static bool IsInAR => ARModeController.instance is { arModeOn: true };

    /// <summary>What the label says: the kind of attachment, and the muscle or the bone as the view has it.</summary>
    public static string filterPinName(string pinName)
    {
        bool namesBone = ViewSettings.GetStringValue(ViewSettings.PIN_TEXT_DISPLAY) == ViewSettings.PIN_TEXT_BONE;
        string id = namesBone ? GetPinSecondObjID(pinName) : GetPinFirstObjID(pinName);
        // A structure that isn't loaded or has no name falls back to the text for soft tissue, so
        // the label still says which kind of attachment it is.
        string? structure = Scenes.GetStructureByID(id) is null ? null : StructureManager.GetStructureName(id);
        return LocalizationManager.Text(PinNames.IsInsertion(pinName) ? "insertion" : "origin") + " "
            + (string.IsNullOrEmpty(structure) ? LocalizationManager.Text("softtissue") : structure);
    }

    /// <summary>Looks at the head along the needle.</summary>
    public static void zoomToPin(SceneObject pin, float distance, float duration)
    {
        ObjectInspectionCamera camera = ObjectInspectionCamera.instance;
        // The angles below come from the pin alone and leave out a turned parent, so centring
        // takes over here. The duration isn't used in that case.
        if (camera.GetParentRotation() != Vector3.Zero)
        {
            CameraFunctions.instance.CenterOnStructure(pin, distance);
            return;
        }

        // Gives the equal angle that lies nearest to the present one, so the camera doesn't go the
        // long way round. From 350 to 10 the remainder of -340 is 20, and the target becomes 370.
        static float Nearest(float angle, float now) => now + MathF.IEEERemainder(angle - now, 360);

        CameraFunctions.instance.doCameraAnimation(
            Nearest(pin.EulerAngles.Y + 180, camera.X), Nearest(-pin.EulerAngles.X, camera.Y),
            distance, pin.Require<MeshRenderer>().Bounds.Center, duration, pullBack: false);
    }

    public bool HasSelectedPin() => selectedPin is not null;

    public string GetSelectedPinName() => selectedPin?.Name ?? "";

    /// <summary>The user's choice: it also brings in the pin's muscle and bone.</summary>
    public void SelectPin(SceneObject pin)
    {
        string muscle = GetPinFirstObjID(pin.Name);
        if (Scenes.GetStructureByID(muscle) is null)
        {
            Log.Error("Selecting Pin for a structure that doesn't exist!");
        }
        else if (!ViewManager.instance.CurrentlyLoadingView())
        {
            Reveal(muscle);
            Reveal(GetPinSecondObjID(pin.Name));
            if (ViewSettings.IsFeatureOn(ViewSettings.PIN_CYCLING))
            {
                // The pin may have come with its bone's set, but cycling looks only in the
                // muscle's own. It has to be loaded before setSelectedPin, whose label asks
                // whether there are pins to cycle through.
                Load(muscle);
            }
        }

        HistoryManager.instance.StopRepeating(TimelineScript.SelectPin);
        setSelectedPin(pin, updateViewNavigator: true);
    }

    /// <summary>For scripts, which say themselves what is shown: a step recorded here would cut off redo.</summary>
    public void SelectPinForID(string pinID)
    {
        if (FindPin(pinID) is not { } pin)
        {
            Log.Info("Attempting to select a nonexistent pin: " + pinID);
        }
        else if (pin.IsActive)
        {
            setSelectedPin(pin, updateViewNavigator: false);
        }
    }

    public void setSelectedPin(SceneObject pin, bool updateViewNavigator)
    {
        // The old mark goes before the new one comes, so choosing the selected pin again leaves it
        // marked.
        Mark(selectedPin, isSelected: false);
        selectedPin = pin;
        Mark(pin, isSelected: true);
        setPinTag(pin);
        SelectedObjectInfoControl.instance?.DetermineActiveState();
        Record(updateViewNavigator);
    }

    /// <summary>The user's choice as well.</summary>
    public void DeselectAllPins()
    {
        HistoryManager.instance.StopRepeating(TimelineScript.SelectPin);
        deselectMainPin();
    }

    public void deselectMainPin()
    {
        // Dropped even when nothing is selected, so that OnUpdate can't start a flight to a pin
        // that is about to be destroyed. Unload relies on this.
        zoomingPin = null;
        if (selectedPin is not null)
        {
            Mark(selectedPin, isSelected: false);
            selectedPin = null;
            SelectedObjectInfoControl.instance?.DetermineActiveState();
        }
    }

    [Promised]
    public void DeselectPinForID(string pinID)
    {
        // The comparison below is by name, because the pin found may be the copy in another set
        // than the selected one.
        if (FindPin(pinID) is not { } pin)
        {
            Log.Info("Attempting to deselect a nonexistent pin: " + pinID);
        }
        else if (pin.Name == selectedPin?.Name)
        {
            deselectMainPin();
        }
    }

    /// <summary>
    /// The selected pin is in this list itself, so cycling needs a second one. The list of the
    /// other kind doesn't hold it, so there one is enough.
    /// </summary>
    public bool CheckForPinCycling() => PinsOfSelectedMuscle(sameKind: true).Count > 1;

    public bool CheckForCorrespondingPin() => PinsOfSelectedMuscle(sameKind: false).Count > 0;

    /// <summary>
    /// Goes down the muscle's pins of the same kind, from front to back at one height, and begins again at the top.
    /// </summary>
    public void CyclePins()
    {
        List<SceneObject> pins = [.. PinsOfSelectedMuscle(sameKind: true).OrderBy(pin => (-pin.Position.Y, pin.Position.Z))];
        if (pins.Count < 2)
        {
            return;
        }

        // The remainder leads from the last back to the first: with three pins, index 2 gives (2 +
        // 1) % 3 = 0. The selection can't be null here, as the list would then have been empty.
        SceneObject next = pins[(pins.FindIndex(pin => pin.Name == selectedPin!.Name) + 1) % pins.Count];
        // A flight still waiting from a switch between origin and insertion would otherwise pull
        // the camera away from the new pin.
        zoomingPin = null;
        SelectPin(next);
        if (!IsInAR)
        {
            zoomToPin(next, idealZoomDistance, CycleSeconds);
        }
    }

    public void selectCorrespondingOriginInsertion()
    {
        // Takes the pin of the other kind that is nearest in a straight line. MinBy gives null for
        // an empty list, and then nothing happens.
        if (selectedPin is not { } current
            || PinsOfSelectedMuscle(sameKind: false)
                .MinBy(pin => Vector3.Distance(pin.Position, current.Position)) is not { } other)
        {
            return;
        }

        SelectPin(other);
        if (!IsInAR)
        {
            twoStepPinZoom(other, current);
        }
    }

    public void twoStepPinZoom(SceneObject targetPin, SceneObject currentPin)
    {
        // Backs out from the current pin to a distance of 10. The approach to 7 waits until the
        // camera is no longer animating.
        zoomToPin(currentPin, BackoutDistance, BackoutSeconds);
        zoomingPin = targetPin;
    }

    public void SetPinLabel(PinLabel label) => pinLabel = label;

    public void setPinTag(SceneObject pin) => pinLabel.OrNull()?.Show(
        filterPinName(pin.Name), PinNames.IsInsertion(pin.Name), CheckForPinCycling(), CheckForCorrespondingPin());

    public void LanguageChange()
    {
        if (selectedPin is { } pin)
        {
            setPinTag(pin);
        }
    }

    protected override void OnUpdate()
    {
        if (zoomingPin is { } pin && !CameraFunctions.instance.animating)
        {
            // Cleared first, so the second flight is started once and not again in each frame
            // after it.
            zoomingPin = null;
            zoomToPin(pin, idealZoomDistance, CameraFunctions.instance.defaultDuration);
        }
    }

    protected override void OnAfterUpdate()
    {
        pinLabel.OrNull()?.Follow(
            selectedPin, IsInAR ? ARModeController.instance!.GetARBodyCamera() : ObjectInspectionCamera.instance.mainCamera);
        // Done here rather than at each change, so a script that shows many sets in one frame
        // causes a single pass over the painted bones.
        if (haveOtherPatches)
        {
            haveOtherPatches = false;
            SingleOutPatches();
        }
    }

    private static void Reveal(string objectID)
    {
        // A step enters the history only if the structure wasn't fully shown, so choosing a pin
        // between visible structures adds none.
        if (Scenes.GetStructureByID(objectID) is { } structure && !IsShown(structure))
        {
            VisibilityFunctions.instance.showObjectByID(objectID);
            HistoryManager.instance.RecordEvent(toShow: objectID, toSolid: objectID);
        }
    }

    private SceneObject? FindPin(string key) => LoadedPins.FirstOrDefault(pin => PinNames.KeyIn(pin.Name) == key);

    // The same pin may be in the set of its muscle and in that of its bone.
    private void Mark(SceneObject? pin, bool isSelected)
    {
        // For null no name matches, so callers may pass an empty selection.
        foreach (SceneObject same in LoadedPins.Where(other => other.Name == pin?.Name))
        {
            PinModels.ShowSelected(same, isSelected);
        }
    }

    // None while drawing: the flight to another pin would turn the camera away from the drawing's plane.
    private List<SceneObject> PinsOfSelectedMuscle(bool sameKind) =>
        selectedPin is { Name: var name } && ViewSettings.IsFeatureOn(ViewSettings.PIN_CYCLING) && DrawManager.Instance.IsOff()
            ? [.. GetLoadedPinsForStructure(GetPinFirstObjID(name))
                .Where(pin => pin.IsActive && (PinNames.IsInsertion(pin.Name) == PinNames.IsInsertion(name)) == sameKind)]
            : [];
}
