namespace Orvalis.Menus;

/// <summary>An element that is a button with its node's title: a tab or a subsection.</summary>
public abstract class ButtonSelectorElement : SelectorElement
{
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
        bool force = !Owner.IsActiveInHierarchy;
        switch (state)
        {
            case DisplayState.On:
                m_animatedButton.TurnOn(force);
                break;
            case DisplayState.Off:
                m_animatedButton.TurnOff(force);
                break;
            default:
                m_animatedButton.Disable(force);
                break;
        }
    }

    public override void SetInteractable(bool isInteractable)
    {
        if (m_animatedButton.IsActive())
        {
            m_animatedButton.button.Interactable = isInteractable;
        }
    }

    protected override void OnAttached() =>
        m_animatedButton.AsSwitch().OnClick(UI_ButtonPress).dontAutomaticallyChangeStateWhenPressed = true;
}
