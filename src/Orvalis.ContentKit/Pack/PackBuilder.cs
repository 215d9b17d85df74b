namespace Orvalis.ContentKit.Pack;

/// <summary>
/// Turns the sources into the content pack. Nothing in the pack's folder changes until all of it has been made.
/// </summary>
public static class PackBuilder
{
    private const string Licence = "LICENCE.md";

    /// <exception cref="TableException">A line of the sources is wrong.</exception>
    public static void Build(BuildOptions options)
    {
        var sources = new Sources(options.ContentFolder);
        var files = new PackFiles();
        var pictures = new ThumbnailCache(options);
        using var ending = new CancellationTokenSource();
        Task speaking = Task.Factory.StartNew(
            () => sources.SpokenNames.Prepare(
                [.. StructureRecords.NamesToSpeak(sources), .. LandmarkTables.NamesToSpeak(sources)], options, ending.Token),
            TaskCreationOptions.LongRunning);
        try
        {
            IReadOnlyList<BuiltScene> scenes = BuildScenes(sources, options, pictures);
            WriteRecords(sources, scenes, files, options.Progress, thumbnails => pictures.Write(thumbnails, files));
            AddScenes(scenes, files);
            speaking.GetAwaiter().GetResult();
            sources.SpokenNames.Write(options, files);
        }
        finally
        {
            // After a wrong line, too, no program of ours is left running.
            ending.Cancel();
            Task.WaitAny(speaking);
        }

        int changes = PackFolder.Update(options.PackFolder, files);
        options.Report($"{changes} of {files.Contents.Count} files changed in {options.PackFolder}");
    }

    /// <summary>Writes the scene files into the cache, unless they are there already.</summary>
    /// <param name="pictures">Gets ready meanwhile, because a changed body means new thumbnails.</param>
    public static IReadOnlyList<BuiltScene> BuildScenes(Sources sources, BuildOptions options, ThumbnailCache? pictures = null)
    {
        var memo = new SceneMemo(sources.PathOf("body"), options.CacheFolder,
            sources.PathOf(MuscleAction.FileName), sources.PathOf(AttachmentTable.FileName));
        if (memo.Recall(sources.Body) is { } known)
        {
            return known;
        }

        pictures?.OpenGraphics();
        var shapes = ShapeCache.Open(SceneBuilder.ShapeFolderIn(options.CacheFolder));
        BuiltScene[] actions = [];
        var scenes = SceneBuilder.Build(sources.BodyTables, options.CacheFolder, shapes, options.Progress,
            meanwhile: () => actions = new ActionScenes(sources, shapes).Build(options.CacheFolder, options.Progress));
        pictures?.ReadAhead(scenes[0]);
        scenes = [.. scenes, .. actions];
        shapes.RemoveOldEntries();
        return memo.Keep(scenes);
    }

    /// <param name="take">Gets the thumbnails that the records name, in two parts, while other records are still being written.</param>
    public static void WriteRecords(Sources sources, IReadOnlyList<BuiltScene> scenes, PackFiles files,
        Progress? progress = null, Action<IReadOnlyList<Thumbnail>>? take = null)
    {
        BuiltScene body = scenes.First(scene => scene.Name == SceneBuilder.DefaultSceneName);

        // These bring texts of their own, so they come before all that reads or writes the texts.
        var viewTable = new ViewTable(sources, scenes, ViewSettingsTable.Write(sources, files));
        IReadOnlyList<PreparedView> studyViews = new StudyViews(sources, viewTable).Read(files), views = [];
        IReadOnlyList<PreparedView> actionViews = [.. ActionViews.Read(sources, scenes)];
        var sections = new SectionViews(sources);
        var definitions = new Definitions(sources);
        Diseases diseases = null!;
        Together.Run(
            () => views = [.. viewTable.Read(), .. studyViews, .. actionViews],
            () => definitions.Write(files),
            () => StructureRecords.AskForSpokenNames(sources, body),
            () => (diseases = new Diseases(sources)).Write(files),
            () => WriteInterface(sources, files));

        views = [.. views, .. sections.Views];
        var links = new ViewLinks(sources.Selections, views);
        IReadOnlyList<PreparedView> listed = [.. views, .. AR.LabActivities.Write(sources, views, files)];
        var records = new ViewRecords(sources, links);
        IReadOnlyList<Thumbnail> thumbnails =
            [.. records.Prepare(listed.Except(sections.Views)), .. new SampleRecords(sources, body).Write(files)];

        // These need the landmarks, which take long to find.
        var exploreViews = new Lazy<IReadOnlyDictionary<SceneRow, PreparedView>>(
            () => DetailViews.Write(sources, body, definitions, files));

        // Thumbnails keep one core busy for long, so all that they need not wait for is done beside them.
        Together.Run(() =>
        {
            take?.Invoke(thumbnails);
            IReadOnlyList<Thumbnail> others = records.WriteExploreViews(exploreViews.Value.Values, files);
            take?.Invoke(others);
        }, () =>
        {
            var facts = new PackFacts(sources, scenes, views, links, exploreViews.Value, definitions, diseases);
            sections.Cut(body, files, progress);
            Together.Run([
                () => records.WriteList(listed, files), .. RecordWriters.All.Select(write => (Action)(() => write(facts, files)))]);
        });
    }

    private static void AddScenes(IReadOnlyList<BuiltScene> scenes, PackFiles files)
    {
        foreach (BuiltScene scene in scenes)
        {
            files.Add(App.ContentPack.ScenePath(scene.Name) + ".glb", File.ReadAllBytes(scene.Path));
        }
    }

    private static void WriteInterface(Sources sources, PackFiles files)
    {
        files.Add(Licence, File.ReadAllBytes(sources.PathOf("body/" + Licence)));
        sources.Texts.Write(files);
        LookFiles.Write(sources, files);
        PlainTables.Write(sources, files);
        new ListScreenRecords(sources).Write(files);
        RootRecord.Write(sources, new OnboardingRecords(sources, files).Write(), files);
    }
}
