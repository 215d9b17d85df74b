using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.Overlays;

namespace Orvalis.InfoPanel;

/// <summary>The row that pins a label to the selected structure, or clears all labels.</summary>
public sealed class StructureTagsControl : InfoBoxSection<StructureTagsControl>
{
    public required AnimatedButton addTagButton { get; init; }

    public required AnimatedButton clearTagsButton { get; init; }

    /// <summary>Where both buttons belong.</summary>
    public required SceneObject Row { get; init; }

    public override HeightRank Rank => HeightRank.Lesser;

    private static string SelectedID => UtilityFunctions.getID(SelectionFunctions.instance.LastSelectedObject);

    // On an upright phone every row covers some of the body, so this one opens with the options. Until then its first button stands
    // beside their tab.
    private static bool IsFoldedAway =>
        InfoBox.LiesOverBody && OptionsDropdownTab.instance is { isPressed: false } tab && tab.IsOn();

    public static SceneObject Template()
    {
        SceneObject section = SectionBlocks.Section(SectionBlocks.SlimHeight);
        SceneObject row = section.CellRow(SectionBlocks.SlimHeight);
        StructureTagsControl control = section.Add(new StructureTagsControl
        {
            Row = row,
            addTagButton = row.Cell("Add Tag", "label_add_label", "structure_tag"),
            clearTagsButton = row.Cell("Clear Tags", "label_clear_labels", "clear_tags"),
        });
        control.addTagButton.OnClick(control.AddTagButton);
        control.clearTagsButton.OnClick(control.ClearAllTagsButton);
        return section;
    }

    public override float GetDesiredHeight() => IsFoldedAway ? 0 : base.GetDesiredHeight();

    public override void DetermineActiveState(bool force = false)
    {
        StructureTagManager labels = StructureTagManager.instance;
        bool isOffered = ViewSettings.IsFeatureOn(ViewSettings.STRUCTURE_TAGS);
        if (!isOffered)
        {
            labels.RemoveAllTags();
        }

        SetOn(isOffered && SelectedID != "" && DrawManager.Instance.IsOff());
        if (IsOn())
        {
            // A structure in parts is selected along with them, and still counts as one.
            SelectionFunctions selection = SelectionFunctions.instance;
            addTagButton.Offer(!labels.HasTag(SelectedID) && StructureTagManager.CanBeTagged(SelectedID)
                && selection.SelectedObjects is [_, ..] all
                && all.TrueForAll(one => VisibilityFunctions.IsPartOf(one, selection.LastSelectedObject!)));
            clearTagsButton.Offer(labels.HasAnyTags());
        }
    }

    public void AddTagButton()
    {
        KestruneAnalyticsWrapper.doEventHit("Content Box", "Add Tags");
        StructureTagManager.instance.CreateTag(SelectedID);
    }

    public void ClearAllTagsButton() => OrvalisPopupManager.instance.OpenClearAllTagsWarningPopupWindow();

    protected override void OnAfterUpdate()
    {
        // Nothing moves in a box that is leaving.
        if (SelectionFunctions.instance.LastSelectedObject.IsPresent())
        {
            StandIn(IsOn() && IsFoldedAway ? OptionsDropdownTab.instance!.Row : Row);
        }
    }

    private void StandIn(SceneObject row)
    {
        if (addTagButton.Owner.Parent != row)
        {
            addTagButton.Owner.SetParent(row, keepWorldPlacement: false);
            addTagButton.Owner.SiblingIndex = row == Row ? 0 : 1;
        }
    }
}
