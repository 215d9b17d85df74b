using Quorvane.EventSystem.Controls;

namespace Orvalis.Menus;

/// <summary>Gives keys and presses to the list screen in front, once it has arrived, and to no other.</summary>
public sealed class ListInput(ContentDrivenListScreen screen) : Component
{
    private bool returnBeganHere;

    private bool HasTheKeys => screen.manager?.FrontScreen == screen && !screen.IsSliding
        && OrvalisPopupManager.instance is not { IsCoveringScreen: true };

    protected override void OnCreate()
    {
        // A control behind the veil that kept the focus would go on taking Space and typed text.
        Focus.Clear();
        Controls.OnChangeUIFocusNext += FocusNext;
        Controls.OnChangeUIFocusPrevious += FocusPrevious;
        Controls.OnSubmitPositiveChoice += Submit;
    }

    protected override void OnUpdate()
    {
        if (InputState.WentDown(Key.Return) || InputState.WentDown(Key.KeypadEnter))
        {
            returnBeganHere = HasTheKeys;
        }

        if (HasTheKeys && !Focus.IsEditingText)
        {
            screen.scrollView.ScrollByKeys();
        }
    }

    // While a screen slides in, the second half of a double click on whatever opened it could hit a row or the veil.
    protected override void OnAfterUpdate()
    {
        ContentDrivenListScreen? front = screen.manager?.FrontScreen;
        Owner.GetOrAdd<CanvasGroup>().Interactable = !screen.IsClosing && front is { IsSliding: false };
        screen.windowObj.GetOrAdd<CanvasGroup>().Interactable = front == screen;
    }

    protected override void OnDestroy()
    {
        Controls.OnChangeUIFocusNext -= FocusNext;
        Controls.OnChangeUIFocusPrevious -= FocusPrevious;
        Controls.OnSubmitPositiveChoice -= Submit;
    }

    private void FocusNext() => MoveFocus(backwards: false);

    private void FocusPrevious() => MoveFocus(backwards: true);

    private void MoveFocus(bool backwards)
    {
        if (!HasTheKeys)
        {
            return;
        }

        Focus.MoveWithin(screen.windowObj, backwards);
        if (Focus.Selected is { } selected && selected.IsWithin(screen.displayBox))
        {
            screen.scrollView.Reveal(selected.Rect);
        }
    }

    private void Submit()
    {
        if (returnBeganHere && HasTheKeys && Focus.CameByKeyboard && Focus.Selected is { } selected && selected.IsWithin(Owner))
        {
            selected.Get<Button>()?.Click();
            selected.Get<Toggle>()?.IsOn = true;
        }

        returnBeganHere = false;
    }
}
