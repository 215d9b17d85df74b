/*
 * Turns the row chosen in the region list into a region and hands it to RegionSelector, which
 * stores it and refreshes the tray. The row's ID is also the name of its icon in IconFolder, so a
 * new row needs both an entry here and an icon of that name.
 */
using Orvalis.Anatomy;
using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>What a choice in the list of regions does.</summary>
public static class RegionPicker
{
    public const string IconFolder = "Contentful/regionPicker/icons/";
    public const string FullBodyRow = "region_picker_all";

    private const string ScreenID = "region_picker";

    private static readonly Dictionary<string, string> RegionsByRow = new()
    {
        [FullBodyRow] = SystemAndRegionManager.FullBody,
        ["region_picker_head_neck"] = "headneck",
        ["region_picker_thorax"] = "thorax",
        ["region_picker_abdomen"] = "abdomen",
        ["region_picker_pelvis"] = "pelvis",
        ["region_picker_back_spine"] = "back",
        ["region_picker_left_shoulder_arm"] = "shoulder_l",
        ["region_picker_right_shoulder_arm"] = "shoulder_r",
        ["region_picker_left_leg"] = "leg_l",
        ["region_picker_right_leg"] = "leg_r",
    };

    /// <summary>An unknown row means the full body. The list has done its job once another region is chosen.</summary>
    public static void RegionPickerChangeSystemsTrayRegion(string row)
    {
        RegionSelector selector = RegionSelector.instance!;
        string before = selector.selectedRegion;
        if (RegionsByRow.TryGetValue(row, out string? region))
        {
            selector.SelectRegion(region, IconFolder + row);
        }
        else
        {
            selector.Reset();
        }

        // Compared after the selection, so a choice that changes nothing leaves the list open,
        // such as the thorax row while the thorax is selected.
        if (selector.selectedRegion != before)
        {
            OrvalisContentDrivenListManager.instance.CloseScreen(ScreenID);
        }
    }
}
