/*
 * Builds a check box with its label, link button and error text, and passes calls on to these
 * parts. Template assembles them and makes a change of the box hide the error. Whoever adds the
 * toggle to a popup sets window afterwards, because showing and hiding the error hand it on. The
 * link button stays hidden until AddLinkEvent gives it something to do.
 */
namespace Orvalis.UI;

/// <summary>A popup's check box with its label, an error text below and, if wanted, a button that leads to more.</summary>
public sealed class PopupToggle : Component
{
    /// <summary>The focus ring stands clear of the box, and the row reaches out by as much, so the box stays in line.</summary>
    internal static readonly Edges RoomForRing = new(Space.Small, Space.Tight), Outdent = new(-Space.Small, 0);

    /// <summary>
    /// Filled by the initializer in Template, which the error methods rely on.
    /// </summary>
    private PopupError error = null!;

    public PopupWindow? window { get; set; }

    public required KestruneToggleCS toggleCS { get; init; }

    public required KestruneTextCS toggleTextCS { get; init; }

    public UITextCS toggleUIText => toggleTextCS.Owner.Require<UITextCS>();

    public UITextCS errorMessageTextID => error.Words;

    public required Button linkButton { get; init; }

    public static SceneObject Template(bool boxFirst)
    {
        SceneObject element = LayoutBlocks.Column(null, boxFirst ? "PopupToggleLeft" : "PopupToggleRight");
        SceneObject row = element.Row("Row", Space.Tight, Outdent);
        KestruneToggleCS toggle = row.CheckBox<KestruneToggleCS>("Toggle", "").Grow();
        toggle.Owner.Require<RowLayout>().Padding = RoomForRing;
        SceneObject label = toggle.Owner.FindChild("Text")!;
        label.Require<UITextCS>().DefaultFontSize = TextStyle.Body.Size;
        // The label goes to index 1, behind the box, or to index 0, in front of it.
        label.SiblingIndex = boxFirst ? 1 : 0;

        var look = new ButtonLook("white_zero", PopupBottomButton.PlainFillID, PopupTexts.LinkColorID);
        Button link = row.IconButton("Link", "info", Sizes.SmallIcon, look).button;
        link.Owner.SetActive(false);

        var popupToggle = new PopupToggle
        {
            toggleCS = toggle,
            toggleTextCS = label.Require<KestruneTextCS>(),
            linkButton = link,
            error = PopupError.AddTo(element),
        };
        // Subscribed before any handler from AddToggleEvent, so such a handler can show an error
        // again without this one hiding it.
        toggle.ValueChanged += _ => popupToggle.HideToggleError();
        // Comes after the error text has been added, because it reaches just the texts that are
        // under the element by now, inactive ones included.
        element.FollowFontSize();
        return element.Add(popupToggle).Owner;
    }

    public void SetTextID(string uiTextID) => toggleUIText.ShowKey(uiTextID);

    public void SetFontSize(int fontSize) => toggleUIText.Resize(fontSize);

    public void SetToggleState(bool isOn) => toggleCS.IsOn = isOn;

    /// <summary>
    /// A null handler adds nothing.
    /// </summary>
    public void AddToggleEvent(Action<bool>? toggleEvent) => toggleCS.ValueChanged += toggleEvent;

    public bool IsOn() => toggleCS.IsOn;

    /// <summary>Also hides the error.</summary>
    public void SetErrorMessageTextID(string errorMessageID) => error.SetTextID(errorMessageID);

    /// <param name="errorMessageID">Empty keeps the last one.</param>
    public void ShowToggleError(string errorMessageID = "") => error.Show(this, window, errorMessageID);

    public void HideToggleError() => error.Hide(this, window);

    /// <summary>
    /// Handlers add up: a second call keeps the first action.
    /// </summary>
    public void AddLinkEvent(Action linkEvent)
    {
        linkButton.Owner.SetActive(true);
        linkButton.Clicked += linkEvent;
    }
}
