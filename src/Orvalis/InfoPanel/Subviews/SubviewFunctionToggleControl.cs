using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>
/// Offers the subviews as icons, and below them a switch that holds for all of them, such as "vessels and nerves".
/// </summary>
public sealed class SubviewFunctionToggleControl : SubviewSelectionControl<SubviewFunctionToggleControl>
{
    private QuickviewJSON? m_currentQuickview;
    private List<string> toggledIDs = [];

    public override string subviewType => "toggle_buttons_with_function_toggle";

    public AnimatedButton functionAnimatedButton { get; private set; } = null!;

    protected override float PictureSize => UniversalAppMaster.IsIPhone() ? Sizes.Pressable : 96;

    protected override float FooterHeight => SectionBlocks.SlimHeight;

    public static SceneObject Template() => SectionBlocks.Section().Add<SubviewFunctionToggleControl>(row => row.Build()).Owner;

    /// <summary>"Name(argument)" or just "Name". A second "(" ends the argument.</summary>
    public static (string Name, string? Argument) ParseCall(string call)
    {
        string[] parts = call.Split('(');
        return (parts[0], parts.ElementAtOrDefault(1)?.Replace(")", ""));
    }

    public bool IsFunctionToggleOn() => functionAnimatedButton.IsOn();

    public override void SetContentsWithQuickview(QuickviewJSON quickview)
    {
        base.SetContentsWithQuickview(quickview);
        if (quickview != m_currentQuickview)
        {
            (m_currentQuickview, toggledIDs) = (quickview, []);
            SetToggle(quickview.GetBoolValue(ViewSettings.FUNCTION_TOGGLE_STATE));
        }

        string key = quickview.GetStringValue(ViewSettings.FUNCTION_NAME);
        functionAnimatedButton.text!.Value = LocalizationManager.HasText(key) ? LocalizationManager.Text(key) : "";
        ShowIcon();
    }

    public void UI_FunctionToggleButtonPressed()
    {
        PerformToggleFunction();
        ShowIcon();
        ViewNavigationController.UpdateViewNavigatorData();
    }

    /// <summary>It is an undo step, or the next undo would take the structures away under a lit switch.</summary>
    /// <param name="structures">IDs joined by "|".</param>
    public void ToggleStructureVisibility(string structures)
    {
        bool shows = IsFunctionToggleOn();
        toggledIDs =
            [.. structures.Split('|').Distinct().Where(id => KestruneSceneManager.instance.GetStructureByID(id) is not null)];
        List<string> changed = [.. OfThisBody(toggledIDs).Where(id => shows ? HasHiddenPart(id) : HasShownPart(id))];
        foreach (string id in changed)
        {
            if (shows)
            {
                VisibilityFunctions.instance.showObjectByID(id);
            }
            else
            {
                VisibilityFunctions.instance.hideObjectByID(id);
            }
        }

        string step = string.Join('|', changed);
        HistoryManager.instance.RecordEvent(toShow: shows ? step : "", toHide: shows ? "" : step);
        InfoBox.instance?.UpdateAfterSelectionChange();
    }

    public IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded)
    {
        DetermineActiveState();
        if (activeQuickview is not null)
        {
            PerformToggleFunction();
        }

        yield break;
    }

    public void OnHistoryRefreshed() => SetToggle(false);

    protected override void UpdateFromStateChange()
    {
        base.UpdateFromStateChange();
        if (ViewManager.instance.GetSubviewSelectionQuickviewLayer(subviewType) < 0)
        {
            (m_currentQuickview, toggledIDs) = (null, []);
        }
    }

    // After the box and the history have joined, so that the switch acts on a view whose history has begun.
    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        ViewManager.instance.onFinishLaunchQuickview += OnFinishLaunchQuickview;
        HistoryManager.instance.onHistoryRefreshed += OnHistoryRefreshed;
        HistoryManager.instance.onHistoryChanged += () => StartRoutine(FollowModel());
    }

    private static IEnumerable<string> OfThisBody(List<string> ids) =>
        ids.Where(id => !GenderController.instance.IsObjectsGenderMismatchedWithCurrentGender(id));

    private static bool HasShownPart(string id) => KestruneSceneManager.instance.GetStructureByID(id) is { } structure
        && UtilityFunctions.findSystemVisibility(structure) != UtilityFunctions.Hidden;

    private static bool HasHiddenPart(string id) => KestruneSceneManager.instance.GetStructureByID(id) is { } structure
        && UtilityFunctions.findGroupVisibility(structure) == UtilityFunctions.Hidden;

    // The call may come from a stranger's link, so it is matched against the commands there are and never invoked by name.
    private void PerformToggleFunction()
    {
        string call = activeQuickview?.GetStringValue(ViewSettings.FUNCTION_TOGGLE_CALL) ?? "";
        if (ParseCall(call) is (nameof(ToggleStructureVisibility), { } structures))
        {
            ToggleStructureVisibility(structures);
        }
        else
        {
            Log.Error("Unknown function toggle call: " + call);
        }
    }

    private IEnumerator FollowModel()
    {
        yield return null;
        if (toggledIDs.Count > 0 && !ViewManager.instance.IsLaunching)
        {
            SetToggle(OfThisBody(toggledIDs).Any(HasShownPart));
        }
    }

    private void SetToggle(bool isOn)
    {
        functionAnimatedButton.ShowState(isOn, force: true);
        ShowIcon();
    }

    private void ShowIcon()
    {
        string key = IsFunctionToggleOn() ? ViewSettings.FUNCTION_ICON_DOWN : ViewSettings.FUNCTION_ICON_UP;
        functionAnimatedButton.image!.Sprite =
            Sprite.Load(ContentPaths.StructureThumb(m_currentQuickview?.GetStringValue(key))) ?? Icons.Get("plus");
    }

    private void Build()
    {
        SceneObject content = BuildButtons();
        content.Divider();
        functionAnimatedButton = content.FilledRow("Function").Sized(height: FooterHeight - Sizes.Line)
            .Cell("Function Toggle", null, "plus", ButtonLook.Special).AsSwitch().OnClick(UI_FunctionToggleButtonPressed);
    }
}
