namespace Journeys.Tests.InfoPanel;

public sealed class SectionJourneys
{
    [Fact]
    public void Sections_stand_by_their_slots_and_share_the_height_between_the_bars() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        List<string> calls = [];
        Func<SceneObject> Fixed(float height, HeightRank rank = HeightRank.Firm) =>
            () => SectionBlocks.Section(height).Add(new Probe(calls, rank)).Owner;
        InfoBox box = Templates.Instantiate(
            () => InfoBoxTemplate.Build(new Dictionary<InfoBoxSlot, Func<SceneObject>>
            {
                [InfoBoxSlot.SubviewBigIcon] = Fixed(200),
                [InfoBoxSlot.GeneralTextArea] = Fixed(2000),
                [InfoBoxSlot.DefinitionsAndDiseases] = Fixed(500, HeightRank.Text),
                [InfoBoxSlot.VisibilityButtons] = Fixed(90),
            }),
            InfoBox.instance!.Owner.Parent).Require<InfoBox>();
        box.UpdateColors(Theme.Black);
        user.Frames(3);
        Assert.Equal(
            ["Subview Big Icon Control", "Definitions and Diseases Area", "General Text Area", "Visibility Buttons"],
            box.Panel.Owner.Children.Select(section => section.Name));
        Assert.Contains("black Visibility Buttons", calls);
        Assert.Equal(box.maxHeight, box.GetRemainingSpace());

        calls.Clear();
        box.DetermineActiveState(force: true);
        user.Frames();
        Assert.Equal(["decide Visibility Buttons", "decide General Text Area", "decide Subview Big Icon Control"], calls);
        Assert.Equal(90, box.GetSection(InfoBoxSlot.VisibilityButtons)!.layoutElement.PreferredHeight);
        Assert.Equal(0, box.GetRemainingSpace());

        box.UpdateAfterSelectionChange();
        Assert.True(box.GetSection(InfoBoxSlot.DefinitionsAndDiseases)!.IsOn());
    });

    private sealed class Probe(List<string> calls, HeightRank rank) : InfoBoxSection
    {
        public override HeightRank Rank => rank;

        public override void DetermineActiveState(bool force = false)
        {
            calls.Add("decide " + Owner.Name);
            SetOn(true, force);
        }

        public override void UpdateColors(string theme) => calls.Add($"{theme} {Owner.Name}");
    }
}
