namespace Orvalis.UI;

/// <summary>A button that lays the tint of its state over any number of images and localised texts.</summary>
public class KestruneButtonCS : Button
{
    private readonly Dictionary<Image, Color> baseColors = [];

    public Image?[] images { get; set; } = [];

    public UITextCS?[] texts { get; set; } = [];

    public UITextCS? uiText => texts.FirstOrDefault();

    /// <summary>Gives one image a new base colour and shows it at once, untinted.</summary>
    public void ChangeThumbColor(int index, Color color)
    {
        if (images[index] is { } image)
        {
            image.Color = baseColors[image] = color;
        }
    }

    /// <summary>
    /// Recolours the first image named "Thumbnail", if it takes colour IDs; a plain one goes back to its base colour.
    /// </summary>
    public void ChangeThumbColorID(string colorID)
    {
        int index = Array.FindIndex(images, image => image?.Owner.Name == "Thumbnail");
        if (index < 0)
        {
            return;
        }

        if (images[index] is KestruneImageCS keyed)
        {
            baseColors[keyed] = ColorManager.instance.GetColor(colorID);
            keyed.colorID = colorID;
        }
        else
        {
            ChangeThumbColor(index, BaseColorOf(images[index]!));
        }
    }

    protected override void Transition(SelectionState state)
    {
        base.Transition(state);
        Color tint = Colors[state == SelectionState.Highlighted ? SelectionState.Normal : state];
        foreach (Image? image in images)
        {
            if (image.IsPresent() && BaseColorOf(image) is var color && color != Color.Clear)
            {
                image.Color = color * tint;
            }
        }

        Array.ForEach(texts, text => text.OrNull()?.UpdateTextColor(tint));
    }

    private Color BaseColorOf(Image image)
    {
        if (image is KestruneImageCS keyed)
        {
            return ColorManager.instance.GetColor(keyed.colorID);
        }

        baseColors.TryAdd(image, image.Color);
        return baseColors[image];
    }
}
