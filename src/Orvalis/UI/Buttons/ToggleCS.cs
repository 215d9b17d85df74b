namespace Orvalis.UI;

/// <summary>Gives an image or a text two looks, up and down, and shows the one that it is told to. It takes no input.</summary>
public sealed class ToggleCS : Component
{
    private UITextCS? uiTxt;
    private bool buttonPressed;
    private bool doneInitialStateChange;

    public Color upState { get; set; } = Color.White;

    public Color downState { get; set; } = Color.Black;

    public string? upColorID
    {
        get;
        set
        {
            field = value;
            upState = ColorManager.instance.GetColor(value);
            RecolorIfShown(down: false);
        }
    }

    public string? downColorID
    {
        get;
        set
        {
            field = value;
            downState = ColorManager.instance.GetColor(value);
            RecolorIfShown(down: true);
        }
    }

    /// <summary>Without it, a look that has a sprite changes only the sprite and one that has none only the colour.</summary>
    public bool changeColorAndSprite { get; set; }

    public Sprite? upSprite { get; set; }

    public Sprite? downSprite { get; set; }

    /// <summary>The localised text of the child named "Text" follows the look.</summary>
    public bool textButton { get; set; }

    /// <summary>The look of the first frame, unless one has been set before.</summary>
    public bool startingState { get; set; }

    public ToggleCS? childToggle { get; set; }

    public bool getState() => buttonPressed;

    public UITextCS? GetUIText() => uiTxt.OrNull();

    [Promised]
    public void ToggleState() => setState(!buttonPressed);

    public void setState(bool down, bool ignoreTextColorChange = false, bool ignoreBoxColorChange = false)
    {
        doneInitialStateChange = true;
        buttonPressed = down;
        if (ShowOnOwnElement(ignoreBoxColorChange) && textButton)
        {
            GetUIText()?.setText(down, ignoreTextColorChange);
        }

        childToggle.OrNull()?.setState(down, ignoreTextColorChange);
    }

    protected override void OnCreate() => uiTxt = Owner.Children.LastOrDefault(child => child.Name == "Text")?.Get<UITextCS>();

    protected override void OnFirstFrame()
    {
        // A toggle that only swaps sprites needs no colours, and must not be reported for lacking them.
        if (changeColorAndSprite || upSprite is null || downSprite is null)
        {
            upState = ColorManager.instance.GetColor(upColorID);
            downState = ColorManager.instance.GetColor(downColorID);
        }

        if (!doneInitialStateChange)
        {
            setState(startingState);
        }
    }

    private bool ShowOnOwnElement(bool keepsImageColor)
    {
        if (Owner.Get<Image>() is { } image)
        {
            Sprite? sprite = buttonPressed ? downSprite : upSprite;
            if (sprite is not null || changeColorAndSprite)
            {
                image.Sprite = sprite;
            }

            if (!keepsImageColor && (sprite is null || changeColorAndSprite))
            {
                Recolor(image);
            }

            return true;
        }

        if (Owner.Get<Text>() is { } text)
        {
            Recolor(text);
            return true;
        }

        return false;
    }

    private void RecolorIfShown(bool down)
    {
        if (down == buttonPressed && Owner?.Get<Image>() is { } image)
        {
            Recolor(image);
        }
    }

    private void Recolor(Graphic element)
    {
        if (element is IColorKeyed keyed)
        {
            keyed.colorID = (buttonPressed ? downColorID : upColorID) ?? "";
        }
        else
        {
            element.Color = buttonPressed ? downState : upState;
        }
    }
}
