/*
 * Shows a stored number as a switch. A press sends the row's operation and then reads the setting
 * again, so the switch follows what is stored and does not flip by itself.
 */
namespace Orvalis.Menus;

/// <summary>A row whose switch mirrors a stored number, or with "!" its opposite. Changing it is up to the row's operation.</summary>
public sealed class OrvalisContentDrivenListElementWithToggle : OrvalisContentDrivenListElement
{
    public ToggleCS imageToggle { get; set; } = null!;

    public override void SetListElement(ContentDrivenListElementJSON record, int backgroundShade, ContentDrivenListScreen screen,
        ContentDrivenListManager callingManager)
    {
        // Both icons are set before the base call, because that ends in UpdateElement, which sets
        // the switch's state.
        SetToggleOnStateIcon(record.fields.toggleButtonOnStateIcon);
        SetToggleOffStateIcon(record.fields.toggleButtonOffStateIcon);
        base.SetListElement(record, backgroundShade, screen, callingManager);
    }

    /// <summary>
    /// An empty path or an icon that fails to load keeps the present sprite.
    /// </summary>
    public void SetToggleOnStateIcon(string? path) => imageToggle.downSprite = LoadIcon(path) ?? imageToggle.downSprite;

    public void SetToggleOffStateIcon(string? path) => imageToggle.upSprite = LoadIcon(path) ?? imageToggle.upSprite;

    public override void ButtonPress()
    {
        base.ButtonPress();
        UpdateRelatedPlayerPrefInfo();
    }

    public override void UpdateRelatedPlayerPrefInfo()
    {
        if (relatedPlayerPref != "")
        {
            // The comparison with 1 runs first, then "!" inverts it: a stored 1 gives on for "key"
            // and off for "!key", a stored 0 the reverse.
            imageToggle.setState(Settings.GetInt(relatedPlayerPref.TrimStart('!')) == 1 != relatedPlayerPref.StartsWith('!'));
        }
    }
}
