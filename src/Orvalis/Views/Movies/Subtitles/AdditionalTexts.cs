namespace Orvalis.Views;

/// <summary>Draws a movie's titles and labels. Its object covers the picture, and they grow and shrink with it.</summary>
public sealed class AdditionalTexts : Component
{
    /// <summary>In pixels of the movie.</summary>
    private const int PlainSize = 25, LargeSize = 56;

    /// <summary>In the player's units: a label gets no smaller, however narrow the picture is.</summary>
    private const float LeastSize = 32;

    private const float FadeSeconds = 1;

    private readonly List<(AdditionalTextObject Entry, Text Shown)> texts = [];

    /// <summary>The fade in comes first, so a text that is shorter than two fades drops.</summary>
    public static float UpdateAlphaFadeInOut(float start, float end, float time, float fade) =>
        time <= start || time >= end ? 0
        : time < start + fade ? (time - start) / fade
        : Math.Min(1, (end - time) / fade);

    public void CreateAdditionalText(IEnumerable<AdditionalTextObject> entries)
    {
        LocalizationManager fonts = LocalizationManager.instance;
        foreach (AdditionalTextObject entry in entries)
        {
            bool isTitle = entry.TextType == AdditionalTextObject.Title;
            int size = isTitle || entry.TextType == AdditionalTextObject.Large ? LargeSize : PlainSize;
            Text text = Owner.Box("Additional Text").Add(new Text
            {
                Value = entry.Text,
                Font = isTitle ? fonts.currBoldFont : fonts.currFont,
                FontSize = size,
                MinFontSize = size * 0.7f,
                LineSpacing = 0.9f,
                Overflow = entry.boxSizing.Y > 0 ? TextOverflow.Shrink : TextOverflow.Overflow,
                Wraps = entry.boxSizing.X > 0,
                RichText = false,
                CatchesPointer = false,
            });
            text.Owner.SetActive(false);
            texts.Add((entry, text));
        }
    }

    /// <param name="movieSize">In pixels.</param>
    public void ResizeAdditionalText(Vector2 movieSize)
    {
        Vector2 picture = Owner.Rect.Size;
        foreach ((AdditionalTextObject entry, Text text) in texts)
        {
            float lift = entry.TextType switch { AdditionalTextObject.Title => 10, AdditionalTextObject.Large => -5, _ => 0 };
            var corner = new Vector2(picture.X * entry.pos.X, lift - picture.Y * entry.pos.Y);
            float natural = picture.X / movieSize.X, scale = Math.Max(natural, LeastSize / text.FontSize);

            // An enlarged label keeps its height and its outer edge, and grows towards the middle of the picture.
            Vector2 box = entry.boxSizing * movieSize * new Vector2(1, natural / scale);
            bool growsLeft = scale > natural && entry.pos.X > 0.5f;
            text.Alignment = growsLeft ? Alignment.LowerRight : Alignment.LowerLeft;
            text.Rect.Place(Vector2.UnitY, corner - Vector2.UnitX * (growsLeft ? box.X * (scale - natural) : 0), box);
            text.Owner.LocalScale = new Vector3(scale);
        }
    }

    public void ShowAt(float time, float movieLength)
    {
        foreach ((AdditionalTextObject entry, Text text) in texts)
        {
            text.Owner.SetActive(entry.IsCurrentAt(time));
            text.Color =
                entry.textColor.WithAlpha(UpdateAlphaFadeInOut(entry.Start, Math.Min(entry.End, movieLength), time, FadeSeconds));
        }
    }

    public void Clear()
    {
        texts.ForEach(text => text.Shown.Owner.Destroy());
        texts.Clear();
    }
}
