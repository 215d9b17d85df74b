/*
 * Turns a display button into an illustration by giving it one of two pictures from a single
 * sprite sheet, each at its own size, over a bar-coloured background and with the caption switched
 * off.
 */
namespace Orvalis.UI;

/// <summary>The picture in a popup that explains the library's filter.</summary>
public sealed class OrvalisFilterInstructionsDisplayButton : PopupDisplayButton
{
    private const string Art = "instruction_area_popup_graphics";

    public void SetFavoritesInstructionsArea() => Show(0, new Vector2(413, 67));

    [Promised]
    public void SetToursInstructionsArea() => Show(1, new Vector2(427, 72));

    private void Show(int picture, Vector2 size)
    {
        SetButtonBGColor("onboarding_bottom_bar_bg");
        SetAllAnimatedButtonColors("onboarding_bottom_bar_bg");
        // Picture 1, for example, is the sprite named instruction_area_popup_graphics_1.
        SetButtonImageFromSpriteSheet("universal_assets/sprites/popup_sprites/" + Art, $"{Art}_{picture}", "popup_top");
        SetImageSize(size);
        buttonText.Owner.SetActive(false);
    }
}
