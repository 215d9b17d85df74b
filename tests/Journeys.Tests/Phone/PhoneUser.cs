namespace Journeys.Tests.Phone;

/// <summary>What journeys do with the phone's bar.</summary>
internal static class PhoneUser
{
    public static readonly StartOptions OnPhone = new() { Phone = true };

    public static BottomBarIPhone PhoneBar => BottomBarIPhone.instance;

    /// <summary>Clicks the bar's buttons of these names, one after the other.</summary>
    public static void PressOnBar(this User user, params string[] names)
    {
        foreach (string name in names)
        {
            user.Click(PhoneBar.barStates[PhoneBar.currState].Single(button => button.Owner.Name == name).Owner);
            user.Frames();
        }
    }
}
