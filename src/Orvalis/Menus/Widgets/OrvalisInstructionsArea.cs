namespace Orvalis.Menus;

/// <summary>The instructions of this application, whose buttons begin a tour or open the manual of the lab.</summary>
public sealed class OrvalisInstructionsArea : InstructionsArea
{
    /// <summary>The setting that holds the address of the lab's manual.</summary>
    public const string LabManualKey = "lab_manual_url";

    public static void LabActivitiesGetPDFButton()
    {
        KestruneAnalyticsWrapper.doEventHit("Quiz Regions", "Lab Activities Get PDF button");
        Browser.Open(Settings.GetText(LabManualKey));
    }

    public void SwitchToTourCreator()
    {
        if (m_parentSelector is not InvisibleContentSelector level)
        {
            Log.Error("Instruction Area has invalid parent selector type, and cannot switch to Tour Creator");
        }
        else if (MainMenuScreen.instance.CreateTourButton() && MainMenuScreen.instance.ShowTourLevel(level, creates: true))
        {
            KestruneAnalyticsWrapper.doEventHit("Tours", "Create Tour");
        }
    }

    protected override bool Offers(string action) =>
        action != nameof(LabActivitiesGetPDFButton) || Settings.GetText(LabManualKey) != "";

    protected override Action? ActionNamed(string name) => name switch
    {
        nameof(SwitchToTourCreator) => SwitchToTourCreator,
        nameof(LabActivitiesGetPDFButton) => LabActivitiesGetPDFButton,
        _ => null,
    };
}
