/*
 * Puts a text at the right of a list row, either looked up again at each refresh or set once by
 * code. SetRightArea stores the kind and binding and decides whether the text is active.
 * UpdateRelatedPlayerPrefInfo, which the base row's UpdateElement calls, then fills it from a
 * setting or an operation. Wiring the press sets the arrow anew, so it has to come before
 * SetRightAreaText.
 */
namespace Orvalis.Menus;

/// <summary>A row with a text at the right: a stored choice, the answer of an operation, or words that code sets.</summary>
public sealed class OrvalisContentDrivenListElementWithText : OrvalisContentDrivenListElement
{
    public UITextCS rightText { get; set; } = null!;

    public override void SetRightArea(string kind, string binding, string? colorID = null)
    {
        base.SetRightArea(kind, binding, colorID);
        rightText.Owner.SetActive(binding != "" && kind is (RIGHT_SIDE_TEXT_FROM_PREF or RIGHT_SIDE_TEXT_FROM_FUNCTION));
        // Uses the press wired so far. SetListElement wires it later, and SetButtonPressWithAction
        // then sets the arrow again.
        rightImage.Owner.SetActive(binding != "" && hasButtonAction);
        Fill(rightText, "", colorID, isTranslated: true);
    }

    /// <summary>Call it after wiring the press, which shows the arrow.</summary>
    public override void SetRightAreaText(string text, string? colorID = null, bool showArrow = false)
    {
        rightImage.Owner.SetActive(showArrow);
        rightText.Owner.SetActive(true);
        rightText.ShowWords(text);
        ListTones.Tint((KestruneTextCS)rightText.GetTextComponent(), colorID);
    }

    public override void SetButtonPressWithAction(Action? action)
    {
        base.SetButtonPressWithAction(action);
        // The base shows the arrow just for the "Nav Arrow" kind; here a usable press is enough.
        rightImage.Owner.SetActive(hasButtonAction);
    }

    public override void UpdateRelatedPlayerPrefInfo()
    {
        // An empty binding leaves words from SetRightAreaText untouched.
        if (!rightText.Owner.IsActive || relatedPlayerPref == "")
        {
            return;
        }

        if (m_relatedRightSetting == RIGHT_SIDE_TEXT_FROM_FUNCTION)
        {
            ListCallbacks.FillText(relatedPlayerPref, rightText);
            return;
        }

        string stored = Settings.GetText(relatedPlayerPref);
        // A stored value known to the localization is shown as a key to translate, another one as
        // finished words.
        rightText.Show(stored, isTranslated: !LocalizationManager.HasText(stored));
    }
}
