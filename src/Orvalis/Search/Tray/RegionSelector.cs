using Orvalis.Anatomy;
using Orvalis.Menus;
using Orvalis.Views;

namespace Orvalis.Search;

/// <summary>The body region within which the system buttons act. Every view begins with the full body.</summary>
public sealed class RegionSelector : ComponentSingleton<RegionSelector>
{
    public const string SettingKey = "selected_region";

    public required UITextCS title { get; init; }

    public required Image selectedRegionIcon { get; init; }

    public string selectedRegion { get; private set; } = SystemAndRegionManager.FullBody;

    public void SelectRegion(string newRegion, string iconPath)
    {
        if (newRegion == selectedRegion && Settings.GetText(SettingKey) != "")
        {
            return;
        }

        selectedRegion = newRegion;
        Settings.SetText(SettingKey, newRegion);
        selectedRegionIcon.Sprite = Sprite.Load(iconPath);
        title.SetTextID("region_" + newRegion);
        Owner.Get<TooltipButton>()?.textOverride =
            newRegion == SystemAndRegionManager.FullBody ? "region_full_body" : "affected_region";
        SystemsTray.instance.UpdateButtons();
    }

    public void Reset() => SelectRegion(SystemAndRegionManager.FullBody, RegionPicker.IconFolder + RegionPicker.FullBodyRow);

    public void UI_OpenRegionPicker() => OrvalisContentDrivenListManager.instance.OpenSystemsTrayRegionPickerScreen();

    // Not in the first frame: that does not come before a view allows the tray.
    protected override void OnCreate()
    {
        base.OnCreate();
        Settings.SetText(SettingKey, "");
        Reset();
        ViewManager.instance.onPrepareForNewView += Reset;
    }
}
