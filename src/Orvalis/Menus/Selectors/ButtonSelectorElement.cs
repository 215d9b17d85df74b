namespace Orvalis.Menus;

/// <summary>An element that is a button with its node's title: a tab or a subsection.</summary>
public abstract class ButtonSelectorElement : SelectorElement, IPointerExitHandler
{
    private DisplayState shown = DisplayState.Off;

    public required AnimatedButton m_animatedButton { get; init; }

    public required Text m_text { get; init; }

    public override void InitializeElement(MenuNode node, ContentSelector selector)
    {
        base.InitializeElement(node, selector);
        m_text.Owner.Require<UITextCS>().SetTextID(node.TitleKey);
        m_animatedButton.TurnOff(force: true);
    }

    public override void SetDisplayState(DisplayState state)
    {
        shown = state;
        ShowState(force: !Owner.IsActiveInHierarchy);
    }

    public override void SetInteractable(bool isInteractable)
    {
        if (m_animatedButton.IsActive())
        {
            m_animatedButton.button.Interactable = isInteractable;
        }
    }

    /// <summary>A finger that swipes along the row slides off its button, which then looks chosen.</summary>
    public void OnPointerExit(PointerEvent pointer) => ShowState(force: false);

    protected override void OnAttached() =>
        m_animatedButton.AsSwitch().OnClick(UI_ButtonPress).dontAutomaticallyChangeStateWhenPressed = true;

    // A level may have been built while the menu was closed, before its buttons could take a look.
    protected override void OnEnable() => ShowState(force: true);

    private void ShowState(bool force)
    {
        Action<bool, bool> show = shown switch
        {
            DisplayState.On => m_animatedButton.TurnOn,
            DisplayState.Off => m_animatedButton.TurnOff,
            _ => m_animatedButton.Disable,
        };
        show(force, false);
    }
}
