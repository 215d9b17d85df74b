/*
 * Puts the pins switch and the paint switch into a tray row and keeps both in step with
 * MusclePinsControl. Clicks act on that control at once. Whatever might change a button's state,
 * such as a click, a new selection or a change of visibility, only sets areStatesStale.
 * OnAfterUpdate reads that flag and works out both states once, however many requests the frame
 * brought.
 */
using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.Overlays;

/// <summary>The two buttons of the systems tray: pins for what is selected, and paint for the whole skeleton.</summary>
public sealed class MuscleAttachmentsButtons : ComponentSingleton<MuscleAttachmentsButtons>
{
    /// <summary>
    /// The limit itself is refused: 49 selected structures still get their pins, 50 open the popup
    /// instead.
    /// </summary>
    private const int TooManyStructures = 50;

    private const string Category = "Systems Tray";

    private bool areStatesStale;

    public AnimatedButton pinsButton { get; private set; } = null!;

    public AnimatedButton paintButton { get; private set; } = null!;

    private static MusclePinsControl Pins => MusclePinsControl.instance;

    /// <summary>
    /// Each status but Off counts as having a skeleton. While the systems manager is missing or not
    /// initialized the answer is false, which disables the paint button unless paint is on.
    /// </summary>
    private static bool HasSkeleton => MusclePinsControl.IsBodyShowing
        && SystemAndRegionManager.instance is { m_initialized: true } systems
        && systems.GetSystemStatus(MusclePinsControl.SkeletalSystem, SystemAndRegionManager.FullBody)
            != SystemAndRegionManager.Off;

    /// <summary>Fills a row with both.</summary>
    public static void Build(SceneObject row)
    {
        // Both buttons are assigned before the component joins the row, since OnAfterUpdate hands
        // them to Set without a null check.
        var buttons = new MuscleAttachmentsButtons();
        buttons.pinsButton =
            row.ToolButton("Pins", "pins", "label_pins").ShareWidth().AsSwitch().OnClick(buttons.UI_MusclePinsButton);
        buttons.paintButton =
            row.ToolButton("Paint", "paint", "label_paint").ShareWidth().AsSwitch().OnClick(buttons.UI_PaintButton);
        row.Add(buttons);
    }

    /// <summary>Shows later in the frame: a script asks once for each structure, and the answer looks at them all.</summary>
    public void UpdateButtonStates() => areStatesStale = true;

    public void UI_MusclePinsButton()
    {
        // Turning off is tested before the limit, so a large selection doesn't keep pins from
        // being hidden.
        if (Pins.ArePinsOn())
        {
            HistoryManager.instance.StopRepeating(TimelineScript.ShowPins, TimelineScript.PinsOn, TimelineScript.SelectPin,
                TimelineScript.ShowPaint, TimelineScript.ShowPaintForAllPins);
            Pins.HideAllPins(true);
            KestruneAnalyticsWrapper.doEventHit(Category, "Pins Button", "off");
        }
        else if (SelectionFunctions.instance.SelectedObjects.Count >= TooManyStructures)
        {
            OrvalisPopupManager.instance.OpenStructureLimitPopupForPins();
        }
        else
        {
            Pins.ShowPinsForSelection();
            KestruneAnalyticsWrapper.doEventHit(Category, "Pins Button", "on");
        }

        UpdateButtonStates();
    }

    public void UI_PaintButton()
    {
        // Read before the switch, because the calls below change the answer and the analytics
        // still need the old one.
        bool wasOn = Pins.IsAllPaintOn();
        HistoryManager.instance.StopRepeating(TimelineScript.ShowAllPaint, TimelineScript.PaintOn, TimelineScript.ShowPaint);
        (wasOn ? (Action<bool>)Pins.HideAllPaint : Pins.ShowAllPaint)(true);
        KestruneAnalyticsWrapper.doEventHit(Category, "Paint Button", wasOn ? "off" : "on");
        UpdateButtonStates();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (!IsDestroyed)
        {
            ViewManager.instance.onFinishLaunchQuickview += OnFinishLaunchQuickview;
            SelectionFunctions.instance.onSelectionChange += _ => UpdateButtonStates();
            BodyHighlightManager.instance.onVisibilityChange += UpdateButtonStates;
        }
    }

    protected override void OnEnable() => UpdateButtonStates();

    protected override void OnAfterUpdate()
    {
        if (areStatesStale)
        {
            // Cleared before the work, so a request that arrives while the states are being set is
            // kept for the next frame.
            areStatesStale = false;
            Set(pinsButton, Pins.ArePinsOn(), MusclePinsControl.CheckPinsForSelection);
            Set(paintButton, Pins.IsAllPaintOn(), () => HasSkeleton);
        }
    }

    private static void Set(AnimatedButton button, bool isOn, Func<bool> isUsable)
    {
        // Being on outranks being usable: pins that show can still be switched off after the
        // selection has moved to something without any. The search behind isUsable is then skipped
        // too.
        if (isOn)
        {
            button.TurnOn();
        }
        else if (isUsable())
        {
            button.TurnOff();
        }
        else
        {
            button.Disable();
        }
    }

    /// <summary>
    /// The event takes handlers that return a sequence, so this is an iterator. Its body runs only
    /// when the caller begins to enumerate it.
    /// </summary>
    private IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded)
    {
        UpdateButtonStates();
        yield break;
    }
}
