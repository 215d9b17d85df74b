namespace Orvalis.UI;

/// <summary>A text whose colour is named by an ID of the colour table.</summary>
public sealed class KestruneTextCS : Text, IColorKeyed
{
    /// <summary>Recolours the text every time it is set, also to the same ID.</summary>
    public string colorID
    {
        get;
        set
        {
            field = value;
            Color = ColorManager.instance.GetColor(value);
        }
    } = "";

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        Color = ColorManager.instance.GetColor(colorID);
    }
}
