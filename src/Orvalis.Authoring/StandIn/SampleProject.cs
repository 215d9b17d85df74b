namespace Orvalis.Authoring.StandIn;

/// <summary>A small authoring project with a few rows in every file, made to go with the seeded space.</summary>
public static class SampleProject
{
    private const string Files = "Sample/Project/";
    private const int PlainPictureSide = 64;

    /// <summary>Writes its files, in place of any of the same names. The pictures are thumbnails of the content pack.</summary>
    public static void Write(AuthoringProject project, JsonNode seededSpace)
    {
        foreach (string path in Embedded.Below(Files))
        {
            Put(Path.Join(project.Folder, path), Embedded.Bytes(Files + path));
        }

        foreach ((string path, JsonNode? view) in SpaceSeed.Description()["pictures"]!.AsObject())
        {
            Put(Path.Join(project.ResourceFolder, path + ".png"),
                Resources.LoadBytes("Contentful/views/thumbs/" + view.Text(), ".png")
                ?? new Texture(PlainPictureSide, PlainPictureSide).EncodePng());
        }

        // The lists of what the application ships. Only the IDs are read from them.
        JsonArray Shipped(string contentType) => EntryJson.ArrayOf(seededSpace["entries"].Elements()
            .Where(entry => entry.ContentType() == contentType)
            .Select(entry => new JsonObject { ["sys"] = new JsonObject { ["id"] = entry.SysID() } }));

        void PutList(string path, JsonNode list) =>
            Put(Path.Join(project.ResourceFolder, path + ".txt"), Encoding.UTF8.GetBytes(list.Compact()));

        PutList(ContentPaths.Quickviews, Shipped(Names.Quickview));
        PutList(ContentPaths.Structures(Languages.English), new JsonObject { ["structures"] = Shipped(Names.Structure) });
    }

    /// <summary>Sets the folders and the fixed IDs.</summary>
    public static void Configure(ToolSettings settings, AuthoringProject project)
    {
        foreach ((string name, JsonNode? value) in SpaceSeed.Description()["settings"]!.AsObject())
        {
            settings[name] = value.Text()!;
        }

        settings[ToolSettings.ProjectFolder] = settings[ToolSettings.MuscleIndexFolder] = project.Folder;
        settings[ToolSettings.AudioFolder] = Path.Join(project.DataFolder, "Audio");
    }

    private static void Put(string file, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, content);
    }
}
