namespace Orvalis.ContentKit.Pack;

/// <summary>Turns the sources into the content pack. Nothing in the pack's folder changes until all of it has been made.</summary>
public static class PackBuilder
{
    /// <exception cref="TableException">A line of the sources is wrong.</exception>
    public static void Build(BuildOptions options)
    {
        var sources = new Sources(options.ContentFolder);
        var files = new PackFiles();
        IReadOnlyList<BuiltScene> scenes = BuildScenes(sources, options);
        foreach (BuiltScene scene in scenes)
        {
            files.Add(App.ContentPack.ScenePath(scene.Name) + ".glb", File.ReadAllBytes(scene.Path));
        }

        new ThumbnailCache(options).Write(WriteRecords(sources, scenes, files), files);
        int changes = PackFolder.Update(options.PackFolder, files);
        options.Report($"{changes} of {files.Contents.Count} files changed in {options.PackFolder}");
    }

    /// <summary>Writes the scene files into the cache.</summary>
    public static IReadOnlyList<BuiltScene> BuildScenes(Sources sources, BuildOptions options)
    {
        var shapes = new ShapeCache(Path.Combine(options.CacheFolder, "shapes"));
        var scenes = SceneBuilder.Build(sources.BodyTables, options.CacheFolder, shapes, new Progress("Shapes", options.Report).Show);
        shapes.RemoveOldEntries();
        return scenes;
    }

    /// <returns>The thumbnails that the records name.</returns>
    public static IReadOnlyList<Thumbnail> WriteRecords(Sources sources, IReadOnlyList<BuiltScene> scenes, PackFiles files)
    {
        BuiltScene body = scenes.First(scene => scene.Name == SceneBuilder.DefaultSceneName);
        var views = new ViewTable(sources, scenes, ViewSettingsTable.Write(sources, files)).Read();
        var links = new ViewLinks(sources.Selections, views, new ExploreViews(sources, body).Read());

        sources.Texts.Write(files);
        LookFiles.Write(sources, files);
        PlainTables.Write(sources, files);
        SceneRecords.Write(scenes, files);
        new StructureRecords(sources, body, links).Write(files);
        new ListScreenRecords(sources).Write(files);
        new MenuRecords(sources, views, files).Write();
        RootRecord.Write(sources, new OnboardingRecords(sources, files).Write(), files);
        return new ViewRecords(sources, links).Write(views, files);
    }
}
