using Orvalis.Authoring.Screens;

namespace Orvalis.Authoring.Tests;

public sealed class SampleTests : ServiceTest
{
    /// <summary>The jobs that look only at published views.</summary>
    private static readonly string[] AfterPublishing = ["CopyStructureMuscleDetailsToQv"];

    private static readonly string[] Repeatable =
    [
        "FixDefinitionLineBreaksCoroutine", "FixFingerBonesCoroutine", "FixAsianCharactersCoroutine", "UpdateUIText",
        "LinkStructureRelatedContentFromQuickviews", "LinkMicroanatomyEyePronunciations", "UploadPronunciationFilesToContentful",
        "UploadHalvessenRelatedContentAnimations", "ConvertLocalizationsToUITextForAllNecessaryContentTypes", "FixMyJpgs",
        "TestStructuresMissingLocalizationsCoroutine", "CreateAndUploadMuscleIndex", "FixOrvalis2020Names",
        "CreateExploreViewQuickviewsForAttachmentsViews", "UploadFlippedMuscleIndexThumbnails",
    ];

    [Fact]
    public void Every_job_runs_to_its_end_in_the_order_of_the_screen_and_leaves_what_it_should()
    {
        ILookup<string, string[]> outcomes = File.ReadLines(Path.Join(AppContext.BaseDirectory, "outcomes.tsv"))
            .Where(line => !line.StartsWith('#')).Select(line => line.Split('\t')).ToLookup(row => row[0], row => row[1..]);
        Assert.Equal(Job.All.Select(job => job.Name), outcomes.Select(rows => rows.Key));
        List<string> faults = [];
        foreach (Job job in Job.All)
        {
            if (AfterPublishing.Contains(job.Name))
            {
                Server.Space.PublishDrafts();
            }

            // With no other settings than those that the screen asks for.
            var least = new ToolSettings();
            job.MissingIn(least).ForEach(name => least[name] = Setup[name]);
            Tool = new SceneObject("Tool").Add(new ContentfulUploader(least));

            JobRun run = Run(job.Name);
            List<string> found = [.. outcomes[job.Name].Select(FaultOf).OfType<string>()];

            // It complains of every disease that its file does not name.
            found.AddRange(Errors.Where(error => !error.EndsWith("'s data went into!", StringComparison.Ordinal)));
            if (run.WasStopped || Writes.Any() != (job.Effect is JobEffect.Service or JobEffect.Creates))
            {
                found.Add($"it stopped, or the screen is wrong to say \"{job.Effect}\"");
            }

            if (Repeatable.Contains(job.Name) && (Run(job.Name).WasStopped || Writes.Any()))
            {
                found.Add("its second run wrote: " + Writes.FirstOrDefault());
            }

            faults.AddRange(found.Select(fault => $"{job.Name}: {fault}"));
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Theory]
    [InlineData("100083", "none", "corvantic_100083_muscle_index_thumb", "(none)")]
    [InlineData("none", "100083", "corvantic_100083_muscle_index_thumb", "flipThumbnailsOverYAxis=true")]
    [InlineData("none", "none", "(none)", "(none)")]
    public void A_view_gets_its_own_index_thumbnail_or_the_other_sides_mirrored(
        string own, string other, string thumbnail, string customData)
    {
        EntryMap assets = new EntryMap("asset").Fill(Server.Space.All(null), asset => asset.TextOf("title"));

        Run(() => Tool.LinkExploreViewThumbnail(Stored(Names.Quickview, "practice_eye"), own, assets, other));

        Assert.Equal(thumbnail, Show(Names.Quickview, "practice_eye", "thumbnails"));
        Assert.Equal(customData, Show(Names.Quickview, "practice_eye", "customData"));
    }

    [Fact]
    public void The_stand_in_keeps_its_state_and_the_users_files_until_it_starts_afresh()
    {
        string folder = Path.Join(Project.Folder, "ground");
        string csv = Path.Join(new AuthoringProject(folder).CsvFolder, "definitions.csv");
        static int Count(PracticeGround ground) =>
            ground.Server.Space.All(Names.Definition).Count(entry => entry.ID() == "def_x");

        using (var first = new PracticeGround(folder))
        {
            File.AppendAllText(csv, "def_x,,hollow\n");
            Tool = new SceneObject("Tool").Add(new ContentfulUploader(first.Settings));
            Run("UpdateDefinitions");
        }

        using (var second = new PracticeGround(folder))
        {
            Assert.Equal((1, true), (Count(second), File.ReadAllText(csv).Contains("def_x")));
            second.StartAfresh();
            Assert.Equal((0, false), (Count(second), File.ReadAllText(csv).Contains("def_x")));
        }

        File.WriteAllText(Path.Join(folder, "space.json"), "{\"entries\":[");
        using var third = new PracticeGround(folder);
        Assert.NotEmpty(third.Server.Space.All(Names.Structure));
        Assert.True(File.Exists(Path.Join(folder, "space.json.broken")));
    }

    private string? FaultOf(string[] row)
    {
        string found = row[0] switch
        {
            "log" => string.Join('\n', Messages).Replace("\n", @"\n"),
            "file" => File.ReadAllText(Directory.GetFiles(Project.Folder, row[1], SearchOption.AllDirectories)[0])
                .Replace("\n", @"\n"),
            _ => Show(row[0], row[1], row[2]),
        };
        string wanted = row[3];
        bool holds = row[0] is "log" or "file" ? found.Contains(wanted)
            : wanted.Contains('…')
                ? System.IO.Enumeration.FileSystemName.MatchesSimpleExpression(wanted.Replace('…', '*'), found, false)
            : found == wanted;
        return holds ? null : $"{string.Join(' ', row[..3])} is \"{found[..Math.Min(found.Length, 400)]}\", not \"{wanted}\"";
    }
}
