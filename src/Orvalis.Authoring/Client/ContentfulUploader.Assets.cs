namespace Orvalis.Authoring;

// The requests about uploads and assets, and the two chains that bring one file to the service.
public sealed partial class ContentfulUploader
{
    private const double ProcessingSeconds = 10;
    private const int JpegQuality = 75;

    public IEnumerator CreateUpload(byte[] bytes) => Ask("CreateUpload",
        new Request(HttpMethod.Post, uploadServerPath, bytes, [Authorization, ("Content-Type", "application/octet-stream")]));

    /// <summary>The new asset is neither processed nor published.</summary>
    public IEnumerator CreateAsset(JsonNode entry)
    {
        yield return Ask("CreateAsset", Write(HttpMethod.Post, "assets", entry));
        Run.Created += currentJSON is null ? 0 : 1;
        ShowIfFailed(entry);
    }

    /// <summary>Saves without publishing. The given object loses its "sys", whatever the outcome.</summary>
    public IEnumerator UpdateAsset(JsonNode entry)
    {
        if (entry.SysID() is not { } id)
        {
            Refuse("Update");
            yield break;
        }

        int version = entry.Version();
        entry.AsObject().Remove("sys");
        Request request = Write(HttpMethod.Put, "assets/" + Segment(id), entry, VersionHeader(version));
        yield return Ask("Update", request with { QuotesRefusal = false });
        Run.Saved += currentJSON is null ? 0 : 1;
        Log.Info(currentJSON is null ? "Asset:\n" + entry.Indented() : "Updated: " + currentJSON.Indented());
    }

    /// <summary>Has the service take in the file of one locale, and asks until that has its address.</summary>
    public IEnumerator ProcessAsset(JsonNode entry, string locale)
    {
        string id = RequireSysID(entry);
        Request request = Command($"assets/{Segment(id)}/files/{Segment(locale)}/process", entry.Version());
        yield return Ask("ProcessAsset", request with { Expects = null, QuotesRefusal = false });
        if (LastRequestFailed)
        {
            ShowIfFailed(entry);
            yield break;
        }

        double budget = ProcessingSeconds;
        do
        {
            yield return GetAsset(id);

            // Less a hair, so that frames which add up to the budget exactly do use it up.
            budget -= frameLength + 1e-9;
            if (budget <= 0)
            {
                Log.Error("ProcessAsset - Timeout");
                yield break;
            }
        }
        while (!IsProcessed(currentJSON, locale));
    }

    /// <param name="entry">As it was before processing, which has raised the version by one.</param>
    public IEnumerator PublishAsset(JsonNode entry)
    {
        Log.Info("About to publish an asset: " + entry.Indented());
        yield return Ask("PublishAsset", Command($"assets/{Segment(RequireSysID(entry))}/published", entry.Version() + 1));
        ShowIfFailed(entry);
        if (currentJSON is not null)
        {
            Log.Info("PublishAsset - Completed Successfully: " + currentJSON.Compact());
        }
    }

    public IEnumerator GetAsset(string assetID) => Ask("GetAsset", Get($"assets/{Segment(assetID)}{accessToken}"));

    /// <param name="selection">Not sent: whole assets come back.</param>
    /// <param name="locale">"*" for all.</param>
    public IEnumerator GetAllAssets(string selection, string locale) => GetPages("GetAllAssets", PageSize, skip =>
        Get($"assets?limit={PageSize}&skip={skip}&locale={(locale == "*" ? locale : Escape(locale))}", Authorization));

    /// <summary>Leaves the published asset in <see cref="currentJSON"/>, or nothing.</summary>
    /// <param name="thumbPath">In the project's resource folder, without extension.</param>
    public IEnumerator UploadImageFileToContentful(string thumbPath, string newFileName, string fileExtension)
    {
        currentJSON = null;
        string extension = "." + fileExtension.Replace(".", "");
        Log.Info("Loading picture: " + thumbPath);
        if (extension is not (".png" or ".jpg" or ".jpeg"))
        {
            Log.Error("Unknown file extension: " + extension);
        }
        else if (Project.LoadPicture(thumbPath) is not { } picture)
        {
            Log.Error("No thumbnail found at path " + thumbPath);
        }
        else
        {
            yield return extension == ".png"
                ? UploadAndPublish(picture.EncodePng(), newFileName, "image/png", newFileName + extension, "Help?")
                : UploadAndPublish(picture.EncodeJpeg(JpegQuality), newFileName, "image/jpeg", newFileName + extension, "Help?");
        }
    }

    /// <summary>Leaves the published asset in <see cref="currentJSON"/>, or nothing.</summary>
    public IEnumerator UploadPronunciation(string filePath, string fileName, string contentfulTitle) =>
        UploadAndPublish(File.ReadAllBytes(filePath), contentfulTitle, "audio/mp3", fileName, "Failed to create asset");

    private static bool IsProcessed(JsonNode? asset, string locale) => asset.Value("file", locale).Has("url");

    private static JsonNode NewAsset(string title) => new JsonObject().Set("title", title);

    private static JsonObject FileFrom(JsonNode upload, string mediaType, string fileName) => new()
    {
        ["contentType"] = mediaType,
        ["fileName"] = fileName,
        ["uploadFrom"] = EntryJson.Link("Upload", upload.SysID()),
    };

    private IEnumerator UploadAndPublish(byte[] bytes, string title, string mediaType, string fileName, string complaint)
    {
        yield return CreateUpload(bytes);
        if (currentJSON is not { } upload)
        {
            yield break;
        }

        yield return CreateAsset(NewAsset(title).Set("file", FileFrom(upload, mediaType, fileName)));
        if (currentJSON is not { } asset)
        {
            Log.Error(complaint);
            yield break;
        }

        yield return ProcessAsset(asset, Languages.English);
        if (!LastRequestFailed)
        {
            yield return PublishAsset(asset);
        }
    }

    private void ShowIfFailed(JsonNode entry)
    {
        if (LastRequestFailed)
        {
            Log.Info("Entry:\n" + entry.Compact());
        }
    }
}
