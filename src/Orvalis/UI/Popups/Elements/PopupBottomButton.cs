/*
 * Builds a bottom bar button and lets its popup set the text, fill, separator lines and click
 * handlers. Template makes the whole hierarchy, with the fill, label, PopupButton and three lines
 * as parts that the component holds on to. Whether a line is seen depends on two switches:
 * SetPlace and the line setters activate its object by the button's place in the bar, while the
 * fill colour enables or disables its image.
 */
namespace Orvalis.UI;

/// <summary>A button of a popup's bottom bar.</summary>
public sealed class PopupBottomButton : Component
{
    /// <summary>
    /// PopupButton compares against this ID too when it picks the focus ring's colour, so both the
    /// lines and the ring depend on it.
    /// </summary>
    public const string ColouredFillID = "iphone_colored_button";
    public const string PlainFillID = "popup_bottom_light_gray";

    private static readonly ColorBlock Tints = ColorBlock.Default with { Highlighted = new Color(0.95f, 0.95f, 0.95f) };
    private static readonly TextStyle Style = new TextStyle(30, TextStyle.SemiBold).Centred;

    public required PopupButton button { get; init; }

    public required KestruneImageCS buttonBG { get; init; }

    public required KestruneTextCS buttonText { get; init; }

    public UITextCS buttonUIText => buttonText.Owner.Require<UITextCS>();

    public required SceneObject verticalLeftLine { get; init; }

    public required SceneObject verticalRightLine { get; init; }

    public required SceneObject lowerLine { get; init; }

    /// <summary>Whether Return presses it while its window is in front.</summary>
    public bool isPositiveChoice { get; private set; }

    public static SceneObject Template()
    {
        var element = new SceneObject("PopupBottomButton");
        KestruneImageCS fill = element.Box("Background").Rect.Stretch().Owner.Fill(PlainFillID);
        KestruneTextCS label = element.PopupLabel("Text", Style);
        // FitsInto later asks this strip whether the label can be held at a given width.
        element.Add(new TextStrip(label, new Edges(Space.Medium), Sizes.PopupButtonHeight, mostLines: 2));

        var button = new PopupButton { TargetGraphic = fill, Colors = Tints, texts = [label.Owner.Require<UITextCS>()] };
        // The ring is added once the button is on the element, because AddInnerRing builds it
        // under the button's owner.
        element.Add(button).AddInnerRing();

        element.Add(new PopupBottomButton
        {
            button = button,
            buttonBG = fill,
            buttonText = label,
            verticalLeftLine = HiddenLine("Left Line", Vector2.Zero, Vector2.UnitY, Sizes.Line / 2),
            verticalRightLine = HiddenLine("Right Line", Vector2.UnitX, Vector2.One, Sizes.Line / 2),
            lowerLine = HiddenLine("Lower Line", Vector2.Zero, Vector2.UnitX, Sizes.Line),
        });
        return element;

        // Each line starts inactive, until a place or a setter asks for it. The side lines have
        // half the width of the lower one, since one button's right line meets its neighbour's
        // left line and the two add up to Sizes.Line.
        SceneObject HiddenLine(string name, Vector2 from, Vector2 to, float width)
        {
            SceneObject line = PopupWindowTemplate.EdgeLine(element, name, from, to, width).Owner;
            line.SetActive(false);
            return line;
        }
    }

    /// <summary>The sheet rounds the corners, so none is needed for that.</summary>
    [Promised]
    public void SetButtonBG(Sprite? sprite, string imgColorID)
    {
        buttonBG.Sprite = sprite;
        SetButtonBGColorID(imgColorID);
    }

    public void SetButtonBGColorID(string imgColorID)
    {
        bool isColoured = imgColorID == ColouredFillID;
        buttonBG.Toned(imgColorID);
        button.SetRingAgainst(imgColorID);

        // Its colour sets the coloured button apart already.
        foreach (SceneObject line in new[] { verticalLeftLine, verticalRightLine, lowerLine })
        {
            // Disabling the image instead of the object keeps the choice made by SetPlace: an
            // active line hidden by a coloured fill comes back once a plain fill is set.
            line.Require<Image>().Enabled = !isColoured;
        }
    }

    public void SetButtonTextID(string textID) => buttonUIText.ShowKey(textID);

    public void SetButtonTextColor(string colorID) => buttonText.Toned(colorID);

    /// <summary>
    /// Handlers add up over repeated calls, and null adds none.
    /// </summary>
    public void AddButtonEvent(Action? buttonEvent) => button.Clicked += buttonEvent;

    public void SetVerticalLeftLineVisible(bool visible) => verticalLeftLine.SetActive(visible);

    public void SetVerticalRightLineVisible(bool visible) => verticalRightLine.SetActive(visible);

    /// <param name="showsIt">Whether it turns pale while it cannot be pressed.</param>
    public void SetInteractable(bool interactable, bool showsIt = true)
    {
        // Without showsIt the highlight tint goes as well, until a later call with showsIt brings
        // the tints back.
        button.Colors = showsIt ? Tints : ColorBlock.Untinted;
        button.Interactable = interactable;
    }

    public void SetAsPositiveChoice() => isPositiveChoice = true;

    internal bool FitsInto(float width) => Owner.Require<TextStrip>().HoldsTextAt(width);

    /// <summary>Shows a line towards each neighbour.</summary>
    internal void SetPlace(bool opensRow, bool closesRow, bool isAtFoot)
    {
        // In a row of two at the foot, the first button shows just its right line and the second
        // just its left line. A button with a row below it also shows its lower line.
        SetVerticalLeftLineVisible(!opensRow);
        SetVerticalRightLineVisible(!closesRow);
        lowerLine.SetActive(!isAtFoot);
    }
}
