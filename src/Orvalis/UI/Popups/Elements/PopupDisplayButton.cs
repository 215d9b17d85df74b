/*
 * Builds and restyles a pressable icon with a caption, set in a column or, when wide, in a row.
 * Template assembles the element and puts the requested component type on it. The accessors find
 * the AnimatedButton on the same object at each use and reach the background, icon and caption
 * through it. Colours are held both by the images themselves and by the AnimatedButton as IDs for
 * each state, so the methods that change those IDs end with ReapplyLook.
 */
namespace Orvalis.UI;

/// <summary>A large icon with a caption, in a popup's row of choices. One that cannot be pressed is an illustration.</summary>
public class PopupDisplayButton : Component
{
    private const float IconSize = 80;

    public AnimatedButton animatedButton => Owner.Require<AnimatedButton>();

    public Button button => animatedButton.button;

    public CanvasRect displayButtonRect => Owner.Rect;

    /// <summary>
    /// The casts here and below rely on Template, which gives the AnimatedButton a Kestrune
    /// background, image and text. Another type in one of those places would throw on access.
    /// </summary>
    public KestruneImageCS buttonBG => (KestruneImageCS)animatedButton.background!;

    public KestruneImageCS buttonImage => (KestruneImageCS)animatedButton.image!;

    [Promised] public CanvasRect imageRect => buttonImage.Rect;

    public KestruneTextCS buttonText => (KestruneTextCS)animatedButton.text!;

    public UITextCS buttonUIText => buttonText.Owner.Require<UITextCS>();

    /// <param name="isWide">The caption stands beside the icon, not below it.</param>
    public static SceneObject Template<T>(bool isWide)
        where T : PopupDisplayButton, new()
    {
        var element = new SceneObject(isWide ? "PopupDisplayButtonWide" : "PopupDisplayButton");
        LineLayout layout = isWide ? new RowLayout() : new ColumnLayout();
        layout.Spacing = isWide ? Space.Medium : Space.Small;
        layout.Padding = new Edges(Space.Small, Space.Large);
        layout.ChildAlignment = isWide ? Alignment.MiddleCenter : Alignment.UpperCenter;
        element.Add(layout);

        // The wide form takes the general icon size, as its caption needs the room beside it; the
        // column form takes the large one and lets its caption wrap below.
        float side = isWide ? Sizes.Icon : IconSize;
        TextStyle style = isWide ? TextStyle.Row : TextStyle.Caption with { Wraps = true };
        KestruneImageCS icon = element.Box("Icon").Sized(side, side).Add(new KestruneImageCS { CatchesPointer = false });
        KestruneTextCS caption = element.PopupLabel("Text", style);
        caption.Overflow = TextOverflow.Shrink;
        // SetButtonBGColor requires this PopupButton on the element in order to recolour its ring.
        element.Add(new PopupButton { Colors = ColorBlock.Untinted }).AddInnerRing();
        element.Add(new AnimatedButton
        {
            usesDownState = false,
            background = element.Add<KestruneImageCS>(),
            image = icon,
            text = caption,
        }, animated =>
        {
            animated.bgUpNormalID = "invisible_button_active";
            animated.imageUpNormalID = animated.textUpNormalID = PopupTexts.ColorID;
        });
        // Adding T last lets one hierarchy serve subclasses too, such as the filter illustration.
        return element.Add<T>().Owner;
    }

    /// <summary>A path that loads nothing leaves the button without a picture.</summary>
    public void SetButtonImage(string spritePath = "", string imgColorID = "") =>
        ShowImage(spritePath == "" ? null : Sprite.Load(spritePath), imgColorID);

    /// <summary>A name that the sheet lacks changes nothing.</summary>
    public void SetButtonImageFromSpriteSheet(string spriteSheetPath, string spriteName, string imgColorID)
    {
        IReadOnlyDictionary<string, Sprite> sheet = Sprite.LoadSheet(spriteSheetPath);
        // An empty sheet is logged and the current picture stays. A sheet that has sprites but not
        // this name is passed over without a log entry.
        if (sheet.Count == 0)
        {
            Log.Warning("Cannot Load sprite sheet");
        }
        else if (sheet.TryGetValue(spriteName, out Sprite? sprite))
        {
            ShowImage(sprite, imgColorID);
        }
    }

    public void SetImageSize(Vector2 sizeVector) => buttonImage.Sized(sizeVector.X, sizeVector.Y);

    public void SetButtonTextID(string textID) => buttonUIText.ShowKey(textID);

    [Promised]
    public void SetButtonDownTextID(string textID)
    {
        buttonUIText.downTextID = textID;
        buttonUIText.UpdateData();
    }

    /// <summary>True shows the down text.</summary>
    [Promised]
    public void SetButtonTextState(bool state) => buttonUIText.setText(state);

    public void SetButtonTextColor(string colorID) => buttonText.Toned(colorID);

    public void SetButtonTextFontSize(int fontSize) => buttonUIText.Resize(fontSize);

    public void SetButtonBGColor(string colorID)
    {
        // Colours the image and adapts the focus ring, but leaves the AnimatedButton's state IDs
        // as they are. SetAllAnimatedButtonColors does the reverse, which is why the filter
        // illustration calls both.
        buttonBG.colorID = colorID;
        Owner.Require<PopupButton>().SetRingAgainst(colorID);
    }

    public void SetAllAnimatedButtonColors(string colorID)
    {
        AnimatedButton look = animatedButton;
        // One ID for the disabled, normal and pressed states, up or down, keeps the background
        // from changing colour when the button is used.
        look.bgDisabledID = look.bgDownNormalID = look.bgDownPressedID = look.bgUpNormalID = look.bgUpPressedID = colorID;
        look.ReapplyLook();
    }

    public void SetAllAnimatedButtonTextColors(string colorID)
    {
        AnimatedButton look = animatedButton;
        look.textDownNormalID = look.textDownPressedID = look.textUpNormalID = look.textUpPressedID = colorID;
        look.ReapplyLook();
    }

    public void SetInteractable(bool isInteractable) => button.Interactable = isInteractable;

    public void AddButtonEvent(Action? buttonEvent) => button.Clicked += buttonEvent;

    private void ShowImage(Sprite? sprite, string colorID)
    {
        buttonImage.Sprite = sprite;
        // Without a sprite the icon's whole object is switched off, and the next sprite switches
        // it on again. SetButtonImage with an empty path gets here with null.
        buttonImage.Owner.SetActive(sprite is not null);
        // An empty ID falls back to the popup's text colour, so that the icon matches its caption.
        buttonImage.colorID = colorID == "" ? PopupTexts.ColorID : colorID;
        // The chosen colour is copied to the normal and pressed IDs before the look is reapplied;
        // otherwise ReapplyLook would work from the previous picture's colour.
        animatedButton.imageUpNormalID = animatedButton.imageUpPressedID = buttonImage.colorID;
        animatedButton.ReapplyLook();
    }
}
