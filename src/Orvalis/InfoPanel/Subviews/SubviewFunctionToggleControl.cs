using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>
/// Offers the subviews as icons, and below them a switch that holds for all of them, such as "vessels and nerves".
/// </summary>
public sealed class SubviewFunctionToggleControl : SubviewSelectionControl<SubviewFunctionToggleControl>
{
    private QuickviewJSON? m_currentQuickview, launchedView;

    public override string subviewType => "toggle_buttons_with_function_toggle";

    public AnimatedButton functionAnimatedButton { get; private set; } = null!;

    protected override float PictureSize => UniversalAppMaster.IsIPhone() ? Sizes.Pressable : 96;

    protected override float FooterHeight => SectionBlocks.SlimHeight;

    private string Call => activeQuickview?.GetStringValue(ViewSettings.FUNCTION_TOGGLE_CALL) ?? "";

    /// <summary>The IDs that the view's call names, joined by "|"; none when it is no call that is known.</summary>
    private string? Switched => ParseCall(Call) is (nameof(ToggleStructureVisibility), { } structures) ? structures : null;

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
            m_currentQuickview = quickview;
            SetToggle(quickview.GetBoolValue(ViewSettings.FUNCTION_TOGGLE_STATE));
        }

        string key = quickview.GetStringValue(ViewSettings.FUNCTION_NAME);
        functionAnimatedButton.text!.Value = LocalizationManager.HasText(key) ? LocalizationManager.Text(key) : "";
        ShowIcon();
    }

    public void UI_FunctionToggleButtonPressed()
    {
        // A finger may reach the row while it closes over a view that has no switch.
        if (Call == "")
        {
            return;
        }

        PerformToggleFunction();
        ShowIcon();
        ViewNavigationController.UpdateViewNavigatorData();
    }

    /// <summary>It is an undo step, or the next undo would take the structures away under a lit switch.</summary>
    /// <param name="structures">IDs joined by "|".</param>
    public void ToggleStructureVisibility(string structures)
    {
        bool shows = IsFunctionToggleOn();
        List<string> changed = [.. InThisBody(structures).Where(id => shows ? HasHiddenPart(id) : HasShownPart(id))];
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
    }

    public IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded)
    {
        DetermineActiveState();
        bool isStepWithinView = activeQuickview == launchedView;
        launchedView = activeQuickview;
        if (activeQuickview is null)
        {
            yield break;
        }

        if (!isStepWithinView && ViewManager.instance.GetCurrentActiveView()!.GetBoolValue(ViewSettings.IS_AS_IT_WAS_LEFT))
        {
            FollowModel();
        }
        else if (Switched is null || ShowsMost(Switched) != IsFunctionToggleOn())
        {
            PerformToggleFunction();
        }
    }

    public void OnHistoryRefreshed() => FollowModel();

    protected override void UpdateFromStateChange()
    {
        base.UpdateFromStateChange();
        if (ViewManager.instance.GetSubviewSelectionQuickviewLayer(subviewType) < 0)
        {
            m_currentQuickview = null;
        }
    }

    // After the box and the history have joined, so that the switch acts on a view whose history has begun.
    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        ViewManager.instance.onFinishLaunchQuickview += OnFinishLaunchQuickview;
        HistoryManager.instance.onHistoryRefreshed += OnHistoryRefreshed;
        BodyHighlightManager.instance.onVisibilityChange += () =>
        {
            // What the next layer is to look like must outlast the script that brings it.
            if (!ViewManager.instance.IsLaunching)
            {
                FollowModel();
            }
        };
    }

    private static IEnumerable<string> InThisBody(string ids) => ids.Split('|').Distinct()
        .Where(id => KestruneSceneManager.instance.GetStructureByID(id) is not null
            && !GenderController.instance.IsObjectsGenderMismatchedWithCurrentGender(id));

    /// <summary>A single vessel that the user has looked up does not light the switch, nor does a missing one put it out.</summary>
    private static bool ShowsMost(string ids)
    {
        List<SceneObject> parts =
        [
            .. InThisBody(ids).SelectMany(id => KestruneSceneManager.instance.GetStructureByID(id)!.SelfAndDescendants())
                .Where(UtilityFunctions.Renders),
        ];
        return 2 * parts.Count(BodyHighlightManager.instance.IsVisible) > parts.Count;
    }

    private static bool HasShownPart(string id) => KestruneSceneManager.instance.GetStructureByID(id) is { } structure
        && UtilityFunctions.findSystemVisibility(structure) != UtilityFunctions.Hidden;

    private static bool HasHiddenPart(string id) => KestruneSceneManager.instance.GetStructureByID(id) is { } structure
        && UtilityFunctions.findGroupVisibility(structure) == UtilityFunctions.Hidden;

    // The call may come from a stranger's link, so it is matched against the commands there are and never invoked by name.
    private void PerformToggleFunction()
    {
        if (Switched is { } structures)
        {
            ToggleStructureVisibility(structures);
        }
        else
        {
            Log.Error("Unknown function toggle call: " + Call);
        }
    }

    private void FollowModel()
    {
        if (Switched is { } structures)
        {
            SetToggle(ShowsMost(structures));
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
