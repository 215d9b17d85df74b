using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>The info box's title line. It never closes; a tap on it tucks the box away or brings it back.</summary>
public sealed class TopHeaderControl : InfoBoxSection<TopHeaderControl>
{
    private (string Words, Font Font, float Size) shown;

    public required SceneObject Grip { get; init; }

    public required Text textObject { get; init; }

    public required WraparoundTextAnimator textWrappingControl { get; init; }

    internal override bool OnlySpeaks => true;

    protected override bool FollowsLanguage => true;

    public override void DetermineActiveState(bool force = false) => UpdateText();

    public void UpdateText()
    {
        textObject.Value = ChooseTitle() ?? textObject.Value;

        // Large type gives way before the title has to run.
        int ownSize = TextStyle.PanelTitle.Size;
        textObject.FitFontSize(TextStyle.TitleSize(ownSize), ownSize, TopHeaderTemplate.TitleWidth, lines: 1);

        // The same title again must not send a running one back to its start.
        if (shown != (textObject.Value, textObject.Font, textObject.FontSize))
        {
            shown = (textObject.Value, textObject.Font, textObject.FontSize);
            textWrappingControl.UpdateAfterTextChange();
        }
    }

    public void OnButtonPressed() => InfoBoxPositioner.instance?.AdjustBoxDragPosition();

    protected override State FirstState() => new InfoBoxSectionState(this);

    protected override void OnUpdate() => textWrappingControl.IsPaused = InfoBoxPositioner.instance is { IsOnScreen: false };

    /// <summary>None leaves the title as it is.</summary>
    private static string? ChooseTitle()
    {
        if (DrawManager.Instance.IsInMoveBodyMode() || DrawManager.Instance.IsInPositionPlaneMode())
        {
            return TextOf("draw_mode");
        }

        if (DrawManager.Instance.IsInEditMode()
            && (SelectedObjectInfoControl.GivesWayToDrawing || SelectionFunctions.instance.LastSelectedObject is null))
        {
            return TextOf("draw");
        }

        ViewManager views = ViewManager.instance;
        bool rootDecides = views.m_currentViewRoot?.HasMatchingValue(
            ViewSettings.INFO_BOX_TITLE_TYPE, ViewSettings.INFO_BOX_PARENT_QUICKVIEW_NAME) ?? false;
        string type = ViewSettings.GetStringValue(ViewSettings.INFO_BOX_TITLE_TYPE);
        if (rootDecides || type == ViewSettings.INFO_BOX_PARENT_QUICKVIEW_NAME)
        {
            // Saved views and tours have this type, and their names are the user's own words.
            if (views.m_currentViewRoot?.GetName(localized: true, useNameField: true) is { Length: > 0 } name)
            {
                return name;
            }

            // A prepared tour that came by a link has none of these.
            string? nameLink = views.m_currentViewRoot?.fields.nameLink;
            return TextOf(LocalizationManager.HasText(nameLink) ? nameLink! : ViewSettings.INFO_BOX_TOURS);
        }

        switch (type)
        {
            case ViewSettings.INFO_BOX_QUICKVIEW_NAME:
                return views.GetCurrentActiveView()?.GetName();
            case ViewSettings.INFO_BOX_ROOT_VIEW_NAME:
                return views.m_currentViewRoot?.GetName();
            case ViewSettings.INFO_BOX_VIEW_TYPE_NAME:
                return ViewTypeName();
            case ViewSettings.INFO_BOX_MUSCLE_NAME or ViewSettings.INFO_BOX_BONE_NAME:
                return StructureManager.GetStructureName(views.GetTrackedStructureObjectID() ?? "") ?? "";
            case ViewSettings.INFO_BOX_SELECTED_STRUCTURE when SelectedObjectInfoControl.SelectedCount > 1:
                return TextOf("selected_structures");
            case ViewSettings.INFO_BOX_PATHOLOGY or ViewSettings.INFO_BOX_TOURS or ViewSettings.INFO_BOX_GROSS_ANATOMY_LAB
                or ViewSettings.INFO_BOX_SELECTED_STRUCTURE or ViewSettings.INFO_BOX_FAVORITES:
                return TextOf(type);
            default:
                Log.Once(LogLevel.Error, "Unknown type for infoBoxTitleType: " + type);
                return null;
        }
    }

    private static string ViewTypeName()
    {
        string key = ViewSettings.GetStringValue(ViewSettings.CONTENT_SEARCH_CONTAINER_TYPE).Replace("_", "");
        if (LocalizationManager.HasText(key))
        {
            return LocalizationManager.Text(key);
        }

        Log.Once(LogLevel.Warning, "Unknown View Type " + key);
        return "";
    }

    private static string? TextOf(string key) => LocalizationManager.Text(key) is { Length: > 0 } text ? text : null;
}
