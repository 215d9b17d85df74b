using Quorvane.EventSystem.Controls;

namespace Orvalis.UI;

// The focus, and what Tab, Return and the scrolling keys do. Only the window in front answers.
public partial class PopupWindow
{
    private Routine? initialFocus;
    private SceneObject? focusBefore;
    private long fieldLeftInFrame = -1;
    private bool wasReadyForReturn;
    private bool returnBeganHere;

    /// <summary>Somebody has typed into the field and pressed Return while the window was still sliding in.</summary>
    private bool isAnsweredEarly;

    private PopupInputField? fieldAtOpening;
    private string textAtOpening = "";

    /// <summary>The field that has the focus, or gets it when the window opens.</summary>
    public PopupInputField? activeInputField { get; set; }

    /// <summary>
    /// Whether this frame's Escape or Return was meant for an open list or a half-composed word. Controls see the keys
    /// first and have closed by now, so this is how things stood at the end of the last frame.
    /// </summary>
    public bool ControlTookTheKeys { get; private set; }

    /// <summary>Among the large choices of the sheet, the one that most come for. It answers Return in place of the row below.</summary>
    public PopupDisplayButton? ChiefChoice { get; set; }

    /// <summary>The coloured one, or the only one there is.</summary>
    private Button? ChiefButton => ChiefChoice is { button.IsUsable: true } choice
        ? choice.button
        : bottomBarButtons.Find(button => (button.isPositiveChoice || bottomBarButtons.Count == 1) && button.button.IsUsable)?.button;

    private CanvasGroup InputLock => Owner.GetOrAdd<CanvasGroup>();

    [Promised]
    public void SetActiveInputField(PopupInputField? iField) => activeInputField = iField;

    [Promised]
    public void CycleNextFocusedInputField() => CycleFocusedInputField(cycleForward: true);

    [Promised]
    public void CyclePreviousFocusedInputField() => CycleFocusedInputField(cycleForward: false);

    /// <summary>Moves the caret to the next field, round the end; to the first if none has it.</summary>
    public void CycleFocusedInputField(bool cycleForward)
    {
        List<InputField> fields = displayBox.GetAllInChildren<InputField>().FindAll(field => field.IsUsable);
        if (fields.Count == 0)
        {
            return;
        }

        int index = fields.FindLastIndex(field => field.IsEditing);
        InputField next = fields[index < 0 ? 0 : (index + (cycleForward ? 1 : fields.Count - 1)) % fields.Count];
        Focus.Select(next.Owner, byKeyboard: true);
        next.BeginEditing();
        Reveal(next.Owner);
    }

    internal void FieldWasSelected(PopupInputField field)
    {
        initialFocus?.Stop();
        activeInputField = field;
    }

    internal void FieldWasLeft()
    {
        fieldLeftInFrame = Clock.FrameCount;
        activeInputField = null;
    }

    private void ListenToKeys()
    {
        Controls.OnChangeUIFocusNext += FocusNext;
        Controls.OnChangeUIFocusPrevious += FocusPrevious;
        Controls.OnSubmitPositiveChoice += Submit;
    }

    private void StopListeningToKeys()
    {
        Controls.OnChangeUIFocusNext -= FocusNext;
        Controls.OnChangeUIFocusPrevious -= FocusPrevious;
        Controls.OnSubmitPositiveChoice -= Submit;
    }

    // A control behind the veil that kept the focus would go on taking Space and typed text.
    private void TakeFocus()
    {
        InputLock.Interactable = true;
        shield.SetActive(IsSliding);
        if (Focus.Selected is not { } selected || !selected.IsWithin(Owner))
        {
            // Whoever was typing when he pressed what leads here types on afterwards, also if one popup follows another.
            focusBefore = popupManager?.activePopupWindows.FindLast(window => window.IsClosing) is { } last ? last.focusBefore
                : Focus.CameByKeyboard || Focus.IsEditingText ? Focus.Selected
                : Focus.TextBeforePress;
            Focus.Clear();
        }

        initialFocus?.Stop();
        initialFocus = StartRoutine(WaitToFocusField());
    }

    private void GiveUpFocus()
    {
        initialFocus?.Stop();
        InputLock.Interactable = false;
        if (Focus.Selected?.IsWithin(Owner) == true)
        {
            Focus.Clear();
        }
    }

    private void ReturnFocus()
    {
        PopupWindow? front = popupManager?.FrontWindow;
        front?.InputLock.Interactable = true;
        if (front is null || focusBefore?.IsWithin(front.Owner) == true)
        {
            Focus.ReturnTo(focusBefore);
        }
    }

    private IEnumerator WaitToFocusField()
    {
        // What is typed while the window slides in is meant for its field.
        fieldAtOpening = activeInputField.OrNull();
        (textAtOpening, isAnsweredEarly) = (fieldAtOpening?.Text ?? "", false);
        fieldAtOpening?.BeginEditing();
        yield return Wait.While(() => IsSliding);
        if (!IsInFront || fieldAtOpening.OrNull() is not { } field)
        {
            yield break;
        }

        Reveal(field.Owner);
        if (isAnsweredEarly)
        {
            ChiefButton?.Click();
        }
        else
        {
            field.BeginEditing();
        }
    }

    private IEnumerator WaitToFocusButton(PopupBottomButton button)
    {
        yield return Wait.While(() => IsSliding);
        if (IsInFront)
        {
            Focus.Select(button.button.Owner, byKeyboard: true);
        }
    }

    private void FocusNext() => MoveFocus(forward: true);

    private void FocusPrevious() => MoveFocus(forward: false);

    private void MoveFocus(bool forward)
    {
        if (!IsInFront || IsComposing())
        {
            return;
        }

        // Return and Escape stand for two buttons, so a plain form needs no other stops than its fields.
        List<Selectable> stops = displayBox.GetAllInChildren<Selectable>().FindAll(stop => stop.IsUsable);
        bool isPlainForm = stops.Count > 0 && stops.TrueForAll(stop => stop is InputField) && bottomBarButtons.Count <= 2;
        if (isPlainForm)
        {
            CycleFocusedInputField(forward);
            return;
        }

        initialFocus?.Stop();
        Focus.MoveWithin(windowObj, backwards: !forward);
        if (Focus.Selected is { } selected)
        {
            Reveal(selected);
        }
    }

    // It comes when the key goes up. A Return that began elsewhere, or before the popup could be read, is no answer.
    private void Submit()
    {
        bool isAnswer = returnBeganHere && IsInFront;
        returnBeganHere = false;
        if (!isAnswer)
        {
            return;
        }

        Button? focused = Focus.CameByKeyboard ? Focus.Selected?.Get<Button>() : null;
        focused = focused?.Owner.IsWithin(windowObj) == true ? focused : null;
        (focused ?? ChiefButton)?.Click();
    }

    private void FollowKeys()
    {
        if (InputState.WentDown(Key.Return) || InputState.WentDown(Key.KeypadEnter))
        {
            returnBeganHere = wasReadyForReturn;
            isAnsweredEarly |= IsInFront && IsSliding && !ControlTookTheKeys
                && fieldAtOpening.OrNull() is { } field && field.Text != textAtOpening;
        }

        if (!IsInFront || Focus.IsEditingText || Focus.Selected?.Get<Dropdown>() is not null)
        {
            return;
        }

        scrollViewScrollRect.ScrollByKeys();
    }

    private void NoteWhoHasTheKeys()
    {
        InputLock.Interactable = IsInFront;
        shield.SetActive(IsSliding);
        ControlTookTheKeys = IsInFront && (IsComposing() || Focus.Selected?.Get<Dropdown>() is { IsOpen: true });
        wasReadyForReturn = IsInFront && !IsSliding && !ControlTookTheKeys;
    }

    private bool IsComposing() => activeInputField is { IsComposing: true };
}
