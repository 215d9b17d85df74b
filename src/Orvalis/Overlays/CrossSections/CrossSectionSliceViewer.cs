/*
 * Keeps one slice image at a time and decides which picture it holds: the view settings name an
 * image for either face, the CrossSectionController tells which face is shown, and ctLoaded picks
 * scan or photograph. Opening, switching the picture, UpdateImage and a flip lead to LoadImage,
 * which destroys the old image, builds the new one and refreshes titles and pins. A tap on a pin
 * comes back through TapPin, which changes the selection, and selection events recolour the pins
 * through SelectPins. The handlers are attached on the first frame and stay attached while the
 * panel is inactive, so Flip and SelectPins check Owner.IsActive themselves.
 */
using Orvalis.Accounts;
using Orvalis.Anatomy;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.Overlays;

/// <summary>
/// The panel at the left edge that shows the scan or the photograph of a slice, with pins that select in the model.
/// </summary>
public sealed partial class CrossSectionSliceViewer : ComponentSingleton<CrossSectionSliceViewer>
{
    private const float doubleClickTime = 0.6f, FlipDelay = 0.5f, QuarterTurnSeconds = 1;
    private const string Controls = "Cross sections Controls";

    private float lastPinClick;
    private string? lastPinID;
    private Routine? turning;

    public bool viewerOpen { get; private set; }

    /// <summary>The scan and not the photograph. The picture follows when it is next loaded.</summary>
    public bool ctLoaded
    {
        get;
        // The initial true goes straight to the backing field without running this setter, so
        // OnFirstFrame has to turn the scan button on itself.
        set
        {
            field = value;
            Switch(ctAnimatedButton, value);
            Switch(cadaverAnimatedButton, !value);
        }
    } = true;

    public string lastImage { get; private set; } = "";

    /// <summary>None when the view names no image, or one that the pack lacks.</summary>
    public SliceImage? currImage { get; private set; }

    public bool IsOpen() => viewerOpen;

    [Promised]
    public bool IsCTLoaded() => ctLoaded;

    public void Open()
    {
        Log.Info("Opening Cross Section Slice Viewer");
        string scan = ViewSettings.GetStringValue(ViewSettings.SLICE_VIEWER_IMAGE);
        ctAnimatedButton.Owner.GetInChildren<UITextCS>()?.SetTextID(LocalizationManager.HasText(scan) ? scan : "error");
        // An inactive panel starts its slide from one panel width beyond the left edge, with
        // viewerOpen false. One that is already active keeps its place and just gets its image
        // afresh.
        if (!Owner.IsActive)
        {
            Owner.SetActive(true);
            if (viewerOpen)
            {
                SetOpen(false);
            }

            UpdateFromRotation();
            PanelX = -collapsablePanel.Width;
        }

        LoadImage();
        UpdateFromRotation();
        SlideScanBoxIn();
    }

    public void Close()
    {
        hasGivenWay = false;
        SetViewport(0);
        PutScanBoxOut();
        Log.Info("Closing Cross Section Slice Viewer");
        UnloadImage();
        SlidingAlertManager.instance?.RemoveSliceViewerLandscapeAlert();
        Owner.SetActive(false);
    }

    [Promised]
    public void ToggleVisibility() => (Owner.IsActive ? (Action)Close : Open)();

    public void UpdateImage()
    {
        if (Owner.IsActive)
        {
            // A running turn looks up currImage on each frame, so left alone it would squeeze the
            // fresh image and later load once more.
            turning?.Stop();
            LoadImage();
        }
    }

    public void CTScanButton() => Choose(scan: true);

    public void CadaverButton() => Choose(scan: false);

    [Promised]
    public void CTCadaverToggle() => Choose(!ctLoaded);

    public void TogglePinButtons()
    {
        bool areShown = currImage?.PinParent.IsActive ?? false;
        // The event reports the state being switched to. Without an image areShown is false, so it
        // reports "On" and only the button changes.
        KestruneAnalyticsWrapper.doEventHit(Controls, "CS: Pins", areShown ? "Off" : "On");
        EnablePinButtons(!areShown);
    }

    public void EnablePinButtons(bool val)
    {
        currImage?.PinParent.SetActive(val);
        Switch(pinsButton, val);
        SelectPins();
    }

    public void SelectPins()
    {
        if (Owner.IsActive && currImage is not null)
        {
            SelectionFunctions selection = SelectionFunctions.instance;
            // The last selected object is added because it need not be among SelectedObjects; the
            // set drops it if it is there twice.
            HashSet<string> ids =
                [.. selection.SelectedObjects.Append(selection.LastSelectedObject).Select(UtilityFunctions.getID)];
            currImage.MarkPins(ids.Contains);
        }
    }

    public void Flip(bool flipToBottom)
    {
        // Two turns at once would both write the angle. An inactive panel needs no turn, since
        // Open loads the current face anyway.
        turning?.Stop();
        turning = Owner.IsActive ? StartRoutine(TurnImage(flipToBottom ? -90 : 90)) : null;
    }

    public void UpdateColors(string newBGColor) => Themed.Apply(Owner, newBGColor);

    public void LanguageChange()
    {
        if (CrossSectionController.instance is { } section)
        {
            topTitle.Value = section.GetFlipName();
            sliceName.Value = ViewManager.instance.GetCurrentActiveView()?.GetName() ?? "";
        }
    }

    protected override void OnFirstFrame()
    {
        ctAnimatedButton.TurnOn(force: true);
        LocalizationManager.instance.languageChangeEvent += LanguageChange;
        Theme.Changed += UpdateColors;
        SelectionFunctions.instance.onSelectionChange += FollowSelection;
        CrossSectionController.OnFlip += Flip;
        CrossSectionController.OnControllerDestroyed += CloseUnlessReplaced;
        ShareableContentManager.instance.onEndScreenshot += UpdateViewport;
        UpdateFromRotation();
        Owner.SetActive(false);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        LocalizationManager.instance?.languageChangeEvent -= LanguageChange;
        Theme.Changed -= UpdateColors;
        SelectionFunctions.instance?.onSelectionChange -= FollowSelection;
        CrossSectionController.OnFlip -= Flip;
        CrossSectionController.OnControllerDestroyed -= CloseUnlessReplaced;
        ShareableContentManager.instance.onEndScreenshot -= UpdateViewport;
    }

    private static void Switch(AnimatedButton button, bool isOn)
    {
        if (isOn)
        {
            button.TurnOn();
        }
        else
        {
            button.TurnOff();
        }
    }

    private static void ZoomOn(SceneObject piece)
    {
        if (Framing.BoundsOf([piece]) is { } bounds)
        {
            CameraFunctions.instance.CenterOn(bounds);
        }
    }

    private void FollowSelection(string mode) => SelectPins();

    private void CloseUnlessReplaced()
    {
        // A new controller may already have taken the old one's place when this event arrives; the
        // panel then stays open for it.
        if (CrossSectionController.instance is null && !IsDestroyed)
        {
            Close();
        }
    }

    private void SetOpen(bool isOpen)
    {
        viewerOpen = isOpen;
        ViewNavigationController.UpdateViewNavigatorData();
    }

    private void Choose(bool scan)
    {
        // Compared before ctLoaded is overwritten. Choosing the current picture again still sets
        // both buttons, but neither logs nor reloads.
        bool isChange = scan != ctLoaded;
        ctLoaded = scan;
        if (isChange)
        {
            KestruneAnalyticsWrapper.doEventHit(Controls, scan ? "CS: CT Scan" : "CS: Cadaver");
            LoadImage();
        }
    }

    private void UnloadImage()
    {
        currImage?.Owner.Destroy();
        currImage = null;
    }

    private void LoadImage()
    {
        // A view must have both fields. Otherwise the name is "", for which SliceImage.Load
        // returns null. With no controller the bottom face is taken.
        bool hasFaces =
            ViewSettings.HasField(ViewSettings.SLICE_VIEWER_BOTTOM) && ViewSettings.HasField(ViewSettings.SLICE_VIEWER_TOP);
        bool isBottom = CrossSectionController.instance?.m_currFlippedBottom ?? true;
        lastImage = hasFaces
            ? ViewSettings.GetStringValue(isBottom ? ViewSettings.SLICE_VIEWER_BOTTOM : ViewSettings.SLICE_VIEWER_TOP) : "";
        UnloadImage();
        currImage = SliceImage.Load(sliceParent, lastImage, ctLoaded, TapPin);
        LanguageChange();
        // Pins come back on with each load, even if they were switched off before, and the new
        // dots get their selection colours here.
        EnablePinButtons(true);
    }

    /// <summary>
    /// Waits 0.5 s, narrows the old image for 1 s, swaps it while it is edge-on and widens the new
    /// one for 1 s, about 2.5 s in all.
    /// </summary>
    private IEnumerator TurnImage(float angle)
    {
        yield return Wait.Seconds(FlipDelay);
        yield return Turn(0, angle);
        LoadImage();
        yield return Turn(angle, 0);

        IEnumerator Turn(float from, float to)
        {
            for (float time = 0; time < QuarterTurnSeconds; time += Clock.FrameTime)
            {
                currImage?.Angle = float.Lerp(from, to, time / QuarterTurnSeconds);
                yield return null;
            }

            // The loop ends before the share reaches 1, so the exact end angle is written here.
            currImage?.Angle = to;
        }
    }

    /// <summary>
    /// Taps are also ignored when there is no controller or the id belongs to no structure in the
    /// scene.
    /// </summary>
    private void TapPin(string id)
    {
        // While the stack moves, the slice does not stand alone yet.
        if (CrossSectionController.instance is not { m_isAnimating: false }
            || KestruneSceneManager.instance.GetStructureByID(id) is not { } piece)
        {
            return;
        }

        // Only a selecting tap stores its time and id. After taps on one pin at 10.0 and 10.4 s
        // the second zooms and the stored time stays 10.0, so a third at 10.5 zooms again, while
        // one at 10.7 selects.
        if (lastPinID == id && Clock.Time - lastPinClick < doubleClickTime)
        {
            ZoomOn(piece);
            return;
        }

        VisibilityFunctions.instance.showObjectByID(id);
        SelectionFunctions.instance.SelectOnly(id);
        HistoryManager.instance.RecordEvent(toSelect: id, toShow: id, isDeselectAll: true);
        ViewNavigationController.UpdateViewNavigatorData();
        (lastPinClick, lastPinID) = ((float)Clock.Time, id);
    }
}
