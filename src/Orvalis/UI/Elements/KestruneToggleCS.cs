namespace Orvalis.UI;

/// <summary>A toggle whose localised texts show their down look while it is on, tinted by its state.</summary>
public class KestruneToggleCS : Toggle
{
    public UITextCS? uiText { get; set; }

    public UITextCS? uiText2 { get; set; }

    protected override void Transition(SelectionState state)
    {
        base.Transition(state);
        ShowTexts(state);
    }

    // A toggle that its group or its owner switches has no change of state to bring its texts along.
    protected override void OnValueShown() => ShowTexts(State);

    private void ShowTexts(SelectionState state)
    {
        Color tint = state switch
        {
            SelectionState.Selected => Color.Black,
            SelectionState.Highlighted => Colors.Normal,
            _ => Colors[state],
        };
        foreach (UITextCS? text in new[] { uiText.OrNull(), uiText2.OrNull() })
        {
            text?.setText(IsOn);
            text?.UpdateTextColor(tint);
        }
    }
}
