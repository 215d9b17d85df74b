namespace Journeys.Tests;

public sealed class DefinitionJourneys
{
    private const string Pectoral = "400502", Heart = "401110", LeftFemur = "000854", RightFemur = "000930";

    private static MainButtonsControl Buttons => MainButtonsControl.instance!;

    private static DefinitionsAndDiseasesControl Section => DefinitionsAndDiseasesControl.instance!;

    private static string Shown => Section.definitionText.Value;

    private static bool ShowsHandle => Section.Owner.GetInChildren<Scrollbar>()!.Handle.Owner.IsActive;

    [Theory]
    [InlineData("en", "white", false, "small")]
    [InlineData("de", "black", false, "small")]
    [InlineData("ja", "grey", false, "medium")]
    [InlineData("de", "white", true, "large")]
    [InlineData("ja", "black", true, "small")]
    public void Look(string language, string theme, bool phone, string size) => Journey.Run(user =>
    {
        UniversalAppMaster.SetFontSize(size);
        string n = $"{language}-{theme}-{phone}";
        Select(user, Pectoral);
        user.Click(Buttons.definitionsButton.Owner);
        user.Keep(n + "-1");
        Select(user, Heart);
        user.Click(Buttons.diseasesButton.Owner);
        user.Click(Section.nihObjects[1].Header.Owner);
        user.Keep(n + "-2");
        ViewManager.instance.LaunchQuickview(ViewManager.instance.GetViewByID("heart"));
        user.Settle();
        Select(user, "000705");
        user.Click(Buttons.infoButton.Owner);
        user.Keep(n + "-3");
        ViewManager.instance.LaunchQuickview(ViewManager.instance.GetViewByID("blood_tour"));
        user.Settle();
        user.Keep(n + "-4");
    }, new() { Language = language, Theme = theme, Phone = phone });

    private static void Select(User user, params string[] ids)
    {
        SelectionFunctions.instance.deselectAll("", false);
        Array.ForEach(ids, id => SelectionFunctions.instance.selectObjectByID(id, "", false));
        user.Settle();
    }
}
