namespace Orvalis.UI;

/// <summary>The building blocks that show something: shades, panels, icons and texts, all following the theme.</summary>
public static class GraphicBlocks
{
    /// <summary>What a label shows when its key is missing.</summary>
    public const string MissingText = "…";

    private const float LeastShrink = 0.8f;

    /// <summary>What makes eleven pixels in the smallest window. A phone's units are larger.</summary>
    private static int LeastSize => UniversalAppMaster.IsIPad() ? TextStyle.Caption.Size : 17;

    /// <summary>Gives the object itself a background, which also stops the pointer.</summary>
    public static KestruneImageCS Fill(this SceneObject target, Tone tone, CornerRadii radii = default) =>
        target.Add(new KestruneImageCS { Radii = radii }).Toned(tone);

    /// <summary>Makes the object a floating panel with outline and shadow, and cuts what it holds to its shape.</summary>
    /// <param name="radii">Round only the corners that do not touch the window's edge.</param>
    public static KestruneImageCS Panel(this SceneObject target, CornerRadii radii, Tone? tone = null)
    {
        // The outline is a halo outside the rectangle, where no child can cover it; so the shadow needs an image of its own.
        Image underlay = target.Add(new Image { Radii = radii });
        KestruneImageCS shade = target.Add(new KestruneImageCS { Radii = radii });
        Themed.Follow(shade, theme =>
        {
            shade.colorID = (tone ?? Tone.Panel).For(theme);
            shade.Shadow = new Shadow(Tone.Line.ColorFor(theme), Drop: 0, Blur: 0, Spread: Sizes.Line);
            underlay.Color = shade.Color;
            underlay.Shadow = new Shadow(Tone.Shadow.ColorFor(theme), Drop: 10, Blur: 40);
        });
        target.Add(new Mask { Radii = radii });
        return shade;
    }

    /// <summary>Makes the object the sheet of a popup, which is white in every theme.</summary>
    public static KestruneImageCS Sheet(this SceneObject target)
    {
        Color shadow = ColorManager.instance.GetColor("panel_shadow");
        KestruneImageCS sheet = target.Fill("white", Sizes.PopupRadius);
        sheet.Shadow = new Shadow(shadow.WithAlpha(2 * shadow.A), Drop: 24, Blur: 80);
        target.Add(new Mask { Radii = Sizes.PopupRadius });
        return sheet;
    }

    public static KestruneImageCS Icon(this SceneObject parent, string icon, float size = Sizes.Icon, Tone? tone = null,
        string name = "Icon") => parent.Icon<KestruneImageCS>(icon, size, name).Toned(tone ?? Tone.Ink);

    /// <summary>The text of a key, in the current language. Its object has a <see cref="UITextCS"/>.</summary>
    public static KestruneTextCS Label(this SceneObject parent, string textID, TextStyle style, Tone? tone = null,
        string name = "Text") => parent.Text<KestruneTextCS>(name, style, textID).Toned(tone ?? Tone.Text);

    /// <summary>A text whose words the code sets. Font and size still follow language and settings.</summary>
    public static KestruneTextCS Words(this SceneObject parent, string name, TextStyle style, Tone? tone = null) =>
        parent.Text<KestruneTextCS>(name, style, null).Toned(tone ?? Tone.Text);

    /// <summary>Gives an image or a text a tone, in place of the one it had.</summary>
    public static T Toned<T>(this T element, Tone tone)
        where T : Graphic, IColorKeyed
    {
        Themed.Follow(element, theme =>
        {
            element.colorID = tone.For(theme);
            if (element.Owner.Get<UITextCS>() is { } localized)
            {
                localized.changeColor = true;
                localized.upColorID = localized.downColorID = element.colorID;
            }
        });
        return element;
    }

    /// <summary>An icon that something else colours, such as a button.</summary>
    public static T Icon<T>(this SceneObject parent, string icon, float size, string name = "Icon")
        where T : Image, new() =>
            parent.Box(name).Sized(size, size).Add(new T { Sprite = Icons.Get(icon), CatchesPointer = false });

    /// <summary>A text that something else colours. Without a key its words are left to the code.</summary>
    public static T Text<T>(this SceneObject parent, string name, TextStyle style, string? textID)
        where T : Text, new()
    {
        T text = parent.Box(name).Add(new T
        {
            Value = string.IsNullOrEmpty(textID) ? "" : MissingText,
            Font = Font.Default with { Weight = style.Weight, Serif = style.IsSerifItalic, Italic = style.IsSerifItalic },
            FontSize = style.Size,
            MinFontSize = Math.Clamp(MathF.Round(style.Size * LeastShrink), Math.Min(LeastSize, style.Size), style.Size),
            LineSpacing = style.LineSpacing,
            Alignment = style.Alignment,
            Wraps = style.Wraps,
            Overflow = style.Wraps ? TextOverflow.Overflow : TextOverflow.Shrink,
            CatchesPointer = false,
        });
        text.Owner.Add(new UITextCS
        {
            changeText = textID is not null,
            upTextID = textID,
            downTextID = textID,
            forceLanguage = !style.IsSerifItalic,
            useBold = style.Weight >= Font.Bold,
            useSemiBold = style.Weight >= TextStyle.SemiBold,
            useMedium = style.Weight >= TextStyle.Medium,
            useAppSettingScaledFontSize = style.FollowsFontSize,
        });
        return text;
    }
}
