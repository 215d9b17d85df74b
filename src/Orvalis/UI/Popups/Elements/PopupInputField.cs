/*
 * Adds a state border and an error line to a text field and reports selection to the popup's
 * window. Template stacks the field above its PopupError and links the two. The border turns to
 * the error colour with an error, to the active colour on selection, and on leaving to whichever
 * colour the error line calls for.
 */
namespace Orvalis.UI;

/// <summary>A popup's field of one line, with a border that tells its state and an error text below.</summary>
public sealed class PopupInputField : InputField
{
    /// <summary>
    /// Set by Template after the field is created; the error methods and OnDeselect need it.
    /// </summary>
    private PopupError error = null!;

    /// <summary>
    /// May be null: selection is then reported to nobody, and showing or hiding an error logs the
    /// lack of a window but still works.
    /// </summary>
    public PopupWindow? window { get; set; }

    public KestruneTextCS placeHolderText => (KestruneTextCS)Placeholder!;

    public UITextCS placeHolderTextID => placeHolderText.Owner.Require<UITextCS>();

    public UITextCS errorMessageTextID => error.Words;

    public KestruneImageCS borderImage => Owner.Require<KestruneImageCS>();

    public static SceneObject Template()
    {
        SceneObject element = LayoutBlocks.Column(null, "PopupInputField");
        PopupInputField field = element.Field<PopupInputField>("Field");
        field.error = PopupError.AddTo(element);
        element.FollowFontSize();
        return element;
    }

    public void SetText(string? textInput) => Text = textInput;

    public string GetText() => Text;

    public void SetPlaceHolderTextID(string placeholderID) => placeHolderTextID.ShowKey(placeholderID);

    [Promised]
    public void SetPlaceHolderText(string placeholderText) => placeHolderTextID.ShowWords(placeholderText);

    /// <summary>Also hides the error.</summary>
    public void SetErrorMessageTextID(string errorMessageID) => error.SetTextID(errorMessageID);

    /// <param name="errorMessageID">Empty keeps the last one.</param>
    public void ShowInputFieldError(string errorMessageID = "")
    {
        borderImage.colorID = PopupError.ColorID;
        error.Show(this, window, errorMessageID);
    }

    public void HideInputFieldError()
    {
        borderImage.colorID = PopupError.RestingBorderID;
        error.Hide(this, window);
    }

    /// <summary>Has no effect: text is always entered in place.</summary>
    [Promised]
    public void SetUseHTMLTextPopup(bool shouldUseHTMLPopup) { }

    public override void OnSelect()
    {
        window?.FieldWasSelected(this);
        // Selection overrides the error colour while the error text itself stays visible.
        borderImage.colorID = "button_active";
        base.OnSelect();
    }

    public override void OnDeselect()
    {
        base.OnDeselect();
        window?.FieldWasLeft();
        // The error line is the record of the state: a field left with its error still shown turns
        // red again, any other returns to the resting border.
        borderImage.colorID = error.IsShown ? PopupError.ColorID : PopupError.RestingBorderID;
    }
}
