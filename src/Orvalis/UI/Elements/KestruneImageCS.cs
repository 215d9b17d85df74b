namespace Orvalis.UI;

/// <summary>An image whose colour is named by an ID of the colour table.</summary>
public sealed class KestruneImageCS : Image, IColorKeyed
{
    /// <summary>A new ID recolours the image, tinted by a control on the same object. The same ID again does nothing.</summary>
    public string colorID
    {
        get;
        set
        {
            if (field == value)
            {
                return;
            }

            field = value;
            Color tint = Owner?.Get<Selectable>() is { } control
                ? control.Colors[control.Interactable ? SelectionState.Normal : SelectionState.Disabled]
                : Color.White;
            Color = ColorManager.instance.GetColor(value) * tint;
        }
    } = "";

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        Color = ColorManager.instance.GetColor(colorID);
    }
}
