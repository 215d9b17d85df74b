/*
 * Assembles an alert banner as a row holding a shade, an icon, a message and a close button, and
 * returns its root object. The parts come first, because the SlidingAlert is given references to
 * them when it is created. The click handlers come after it, because they call its methods. A
 * press on the banner runs ActivateAndClose, while the close button runs Close.
 */
namespace Orvalis.UI;

/// <summary>Builds the banner of an alert. It touches the screen's right edge, so only its left corners are round.</summary>
public static class SlidingAlertTemplate
{
    /// <summary>
    /// The radii run round the banner from the top left, so the first and last values are the two
    /// left corners.
    /// </summary>
    private static readonly CornerRadii Corners = new(Sizes.PanelRadius, 0, 0, Sizes.PanelRadius);

    public static SceneObject Build()
    {
        SceneObject banner = LayoutBlocks.Row(null, "SlidingAlert", Space.Medium, new Edges(Space.Large, Space.Small));
        banner.Add(new LayoutElement { MinHeight = Sizes.RowHeight });
        banner.Add(new KestruneContentSizeFitter { Horizontal = Fit.Preferred, Vertical = Fit.Preferred });

        // It waits out of sight, shadow and all, until it has been measured.
        banner.Rect.Place(Vector2.Zero, new Vector2(-Sizes.PopupWidth, 0), Vector2.Zero).Pivot = Vector2.UnitX;

        ColorManager colors = ColorManager.instance;
        var shadow = new Shadow(Tone.Shadow.ColorFor(Theme.Current), Drop: 10, Blur: 40);
        Image background = banner.Add(new Image { Radii = Corners, Shadow = shadow });
        banner.Box("Shade").Free().Stretch().Owner.Fill("alert_shade", Corners);
        Image icon = banner.Box("Icon").Sized(Sizes.Icon, Sizes.Icon).Add(new Image { Color = colors.GetColor("white") });
        // The text is null here, so the template itself carries no message; the SlidingAlert holds
        // the reference through which one can be set.
        Text message = banner.Text<Text>("Text", TextStyle.Row, null);
        message.Color = colors.GetColor("white");
        var closeLook = new ButtonLook("white_zero", "white_zero", "white");
        AnimatedButton close = banner.IconButton("Close", "close", Sizes.SmallIcon, closeLook);

        SlidingAlert alert = banner.Add(new SlidingAlert
        {
            background = background,
            image = icon,
            text = message,
            closeButtonHolder = close.Owner,
        });
        banner.Add(new Button { SelectsOnPress = false }).Clicked += alert.ActivateAndClose;
        banner.Add<HoverTint>();
        close.OnClick(alert.Close);
        return banner;
    }
}
