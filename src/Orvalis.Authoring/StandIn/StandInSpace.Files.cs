namespace Orvalis.Authoring.StandIn;

// Uploads and their processing. The bytes are kept only until they are processed; an asset remembers their number.
public sealed partial class StandInSpace
{
    private readonly Dictionary<string, byte[]> uploads = [];
    private readonly Dictionary<JsonNode, int> pollsByFile = [];
    private readonly Dictionary<JsonNode, int> versionsBeforeProcessing = [];

    /// <summary>A file gets its address when its asset is read for this time after the order to process it.</summary>
    public int PollsUntilProcessed { get; set; } = 3;

    private static List<JsonNode> FilesOf(JsonNode asset) =>
        [.. (asset.Field("file") as JsonObject ?? []).Select(locale => locale.Value).OfType<JsonNode>()];

    private JsonObject Upload(ServiceRequest request)
    {
        string id = NewID();
        uploads[id] = request.Headers["Content-Type"] == "application/octet-stream"
            ? request.Body
            : throw new Refusal(415, "An upload must be of the type application/octet-stream.");
        return new JsonObject { ["sys"] = new JsonObject { ["id"] = id, ["type"] = "Upload" } };
    }

    // Each processed file raises the version, yet all files of an asset may be ordered with the one that it had before.
    private string? Process(JsonNode asset, string locale, ServiceRequest request)
    {
        RequireVersion(asset, request, alsoGood: versionsBeforeProcessing.GetValueOrDefault(asset, asset.Version()));
        if (asset.Value("file", locale) is not { } file || !uploads.ContainsKey(file.Member("uploadFrom").SysID() ?? ""))
        {
            throw new Refusal(422, $"The asset has no uploaded file for the locale {locale}.");
        }

        versionsBeforeProcessing.TryAdd(asset, asset.Version());
        pollsByFile[file] = 0;
        return null;
    }

    private JsonNode Poll(JsonNode asset)
    {
        foreach (JsonNode file in FilesOf(asset)
            .Where(file => pollsByFile.ContainsKey(file) && ++pollsByFile[file] >= PollsUntilProcessed))
        {
            uploads.Remove(file["uploadFrom"].SysID()!, out byte[]? bytes);
            pollsByFile.Remove(file);
            file.AsObject().Remove("uploadFrom");
            file["url"] = $"//assets.invalid/{asset.SysID()}/{Uri.EscapeDataString(file["fileName"].Text() ?? "")}";
            file["details"] = new JsonObject { ["size"] = bytes?.Length };
            asset["sys"]!["version"] = asset.Version() + 1;
            Revision++;
        }

        return asset;
    }
}
