namespace Orvalis.App;

/// <summary>The answers of the request for a rating, for a screen that slides in instead of the popup.</summary>
public sealed class AndroidRateUsPrompt : WarningUIScreen
{
    public static AndroidRateUsPrompt? instance
    {
        get => field.OrNull();
        private set;
    }

    [Promised]
    public void RateItButtonPressed() => Answer(RateRegisterDialogBox.Rate);

    [Promised]
    public void NoThanksButtonPressed() => Answer(RateRegisterDialogBox.Decline);

    public void RemindMeButtonPressed() => Answer(RateRegisterDialogBox.Postpone);

    [Promised]
    public void OutsideSpacePressed() => RemindMeButtonPressed();

    protected override void OnCreate() => instance = this;

    private void Answer(Action effect)
    {
        effect();
        Close();
    }
}
