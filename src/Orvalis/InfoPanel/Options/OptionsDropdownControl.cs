namespace Orvalis.InfoPanel;

/// <summary>Limits selecting the others to the systems or the regions of the selection. Only its tab opens it.</summary>
public sealed class OptionsDropdownControl : InfoBoxSection<OptionsDropdownControl>
{
    public required AnimatedButton sameSystemToggle { get; init; }

    public required AnimatedButton sameRegionToggle { get; init; }

    public override HeightRank Rank => HeightRank.Options;

    /// <summary>The IDs of their names.</summary>
    internal IEnumerable<string> LimitsInForce =>
        new[] { (Switch: sameSystemToggle, Name: "label_same_system"), (Switch: sameRegionToggle, Name: "label_same_region") }
            .Where(limit => limit.Switch.IsOn()).Select(limit => limit.Name);

    public static SceneObject Template()
    {
        SceneObject section = SectionBlocks.Section(SectionBlocks.SlimHeight);
        SceneObject row = section.CellRow(SectionBlocks.SlimHeight);
        return section.Add(new OptionsDropdownControl
        {
            sameSystemToggle = row.Cell("Same System", "label_same_system", "tab_systems").AsSwitch()
                .OnClick(SameSystemButtonPressed),
            sameRegionToggle = row.Cell("Same Region", "label_same_region", "region_picker_all").AsSwitch()
                .OnClick(SameRegionButtonPressed),
        }).Owner;
    }

    public static void SameSystemButtonPressed() => Report("Selection: Same system");

    public static void SameRegionButtonPressed() => Report("Selection: Same region");

    public bool IsSameSystemOnly() => sameSystemToggle.IsOn();

    public bool IsSameRegionOnly() => sameRegionToggle.IsOn();

    public override void DetermineActiveState(bool force = false) { }

    public void Open(bool force = false) => SetOn(true, force);

    public void Close(bool force = false) => SetOn(false, force);

    public void CloseFromButton(bool force = false) => Close(force);

    private static void Report(string label) => KestruneAnalyticsWrapper.doEventHit("Content Box", "Selection settings", label);
}
