using Quorvane.EventSystem.Controls;

namespace Orvalis.Menus;

/// <summary>
/// Has the keys work a window with a list: Tab goes round its controls, Return presses the one that Tab has reached, and the
/// arrows scroll.
/// </summary>
/// <param name="stops">Hold the controls, in the order in which Tab reaches them.</param>
/// <param name="isInFront">Asked at each key. A popup takes the keys by itself.</param>
public sealed class ListKeys(SceneObject[] stops, ScrollView list, Func<bool> isInFront) : Component
{
    /// <summary>Room for the title of a group. Rows are made as they come into sight, and Tab must find the next one.</summary>
    private const float LookAhead = 160;

    private bool returnBeganHere;

    private bool HasTheKeys => isInFront() && OrvalisPopupManager.instance is not { IsCoveringScreen: true };

    protected override void OnCreate()
    {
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
            list.ScrollByKeys();
        }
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

        Focus.MoveWithin(stops, backwards);

        // A row of pictures scrolls sideways within the list.
        SceneObject? selected = Focus.Selected;
        for (ScrollView? view = selected?.GetInParents<ScrollView>(); view is not null;
            view = view.Owner.Parent?.GetInParents<ScrollView>())
        {
            view.Reveal(selected!.Rect, LookAhead);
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
