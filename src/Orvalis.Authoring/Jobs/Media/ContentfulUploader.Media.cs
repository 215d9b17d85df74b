/*
 * Uploads pictures and subtitle files as assets, and corrects titles and file names of existing
 * ones. A picture or subtitle file goes through the same chain: CreateUpload sends the bytes,
 * CreateAsset makes an asset around the upload, and ProcessAsset handles one locale of it. Each
 * step leaves its result in the shared currentJSON, where null means failure, so the code tests it
 * after each step and before the next request. Thumbnails are linked to their view once all its
 * pictures are through; subtitle sets are only logged.
 */
using Orvalis.Views;

namespace Orvalis.Authoring;

// Quiz thumbnails, subtitle files and two repairs. The assets that these jobs make or change stay unpublished.
public sealed partial class ContentfulUploader
{
    /// <summary>
    /// FixOrvalis2020Names finds subtitle assets by this exact text, so assets uploaded under one
    /// value are no longer found after it is changed.
    /// </summary>
    private const string EnglishSubtitleType = "plainText/json";

    /// <summary>
    /// Paired by position with the collection IDs from the settings, so the order matters here and
    /// there.
    /// </summary>
    private static readonly string[] QuizPrefixes =
        ["quiz_muscular", "quiz_nervous", "quiz_urinary", "quiz_reproductive", "quiz_skeletal"];

    private static readonly string[] SubtitleLocales = ["en", "de", "it", "es", "fr", "ja", "zh-Hans"];

    public void UploadThumbnailsButton() => StartJob(UploadThumbnails);

    public void UploadsubtitleJsonAssetsButton() => StartJob(UploadsubtitleJsonAssets);

    /// <summary>Despite its name, it repairs file names.</summary>
    public void TestButtonNew() => StartJob(FixMyJpgs);

    public IEnumerator UploadThumbnails()
    {
        Log.Info("UploadThumbnails - Begin");
        string[] collectionIDs = settings.RequireList(ToolSettings.QuizCollectionIDs);
        yield return FetchAll(Names.Quiz);
        EntryMap quizzes = ListedBySysID();
        // Zip ends with the shorter list: with four IDs in the settings the fifth prefix is passed
        // over without a message.
        foreach ((string id, string prefix) in Each(collectionIDs.Zip(QuizPrefixes)))
        {
            yield return GetEntry(id, "");
            if (currentJSON is { } collection)
            {
                yield return UploadThumbnailsForArray(collection.ListIn("quizzes"), quizzes, prefix, "quiz", 1);
            }
        }

        Log.Info("UploadThumbnails - End");
    }

    /// <summary>The view at place i gets the picture, or the male and female pair, numbered startIndex + i.</summary>
    public IEnumerator UploadThumbnailsForArray(
        JsonArray array, EntryMap entryDict, string prefix, string folderName, int startIndex)
    {
        Log.Info($"UploadThumbnailsForArray: {prefix} - Begin");
        foreach ((int index, JsonNode? link) in array.Index())
        {
            // The number comes from the place in the array, so a missing view uses up its number
            // and the pictures of later views don't shift.
            if (entryDict.Find(link.SysID()) is not { } view)
            {
                Log.Error("Missing ID: " + link.SysID());
                continue;
            }

            // With the prefix quiz_nervous and startIndex 1, the view at place 2 gets
            // quiz_nervous_3. If there is no such picture, quiz_nervous_3_M and quiz_nervous_3_F
            // are both needed.
            string name = $"{prefix}_{startIndex + index}", path = $"universal_assets/thumbs/{folderName}/{name}";
            Texture?[] pictures = Project.LoadPicture(path) is { } single
                ? [single]
                : [Project.LoadPicture(path + "_M"), Project.LoadPicture(path + "_F")];
            // One half of a pair is not enough. The first missing picture ends this array, and
            // later views keep the thumbnails they have.
            if (pictures.Contains(null))
            {
                Log.Error("Missing thumbnail file: " + path);
                break;
            }

            yield return ReplaceThumbnails(view, name, pictures!);
        }

        Log.Info($"UploadThumbnailsForArray: {prefix} - End");
    }

    /// <summary>One asset for each set of files that differ only in their language suffix.</summary>
    public IEnumerator UploadsubtitleJsonAssets()
    {
        Log.Info("UploadsubtitleJsonAssets - Start");
        List<string> files = AuthoringProject.FilesIn(Project.SubtitleFolder, "*.json");
        Log.Info("# of json files: " + files.Count);
        ILookup<string, string> sets = files.ToLookup(file => SubtitleName(file).Set);
        Log.Info("Number of subtitle Asset Sets: " + sets.Count);
        foreach (IGrouping<string, string> set in Each(sets))
        {
            yield return UploadSubtitleSet(set.Key, [.. set]);
        }

        Log.Info("UploadsubtitleJsonAssets - End");
    }

    public IEnumerator FixOrvalis2020Names()
    {
        const string Marker = " " + Names.EditionMarker;
        Log.Info("FixOrvalis2020Names - Begin");
        yield return FetchAssets(announce: false);
        // Only a marker with a space before it counts, so a title that has it just at the start is
        // left alone. The content type is compared with case, which leaves out the spelling used
        // for other languages.
        List<JsonNode> found = Listed().FindAll(asset =>
            asset.TextOf("title")?.Contains(Marker) == true
                && asset.Value("file").Member("contentType").Text() == EnglishSubtitleType);
        foreach (JsonNode asset in Each(found))
        {
            Log.Info("Found Entry: " + asset.Indented());
            // Moves the marker to the front: "Lungs" followed by a space and the marker becomes
            // the marker, a space and "Lungs". Replace takes out each occurrence that follows a
            // space.
            asset.Set("title", $"{Names.EditionMarker} {asset.RequireText("title").Replace(Marker, "")}");
            Log.Info("Edited Entry: " + asset.Indented());
            yield return UpdateAsset(asset);
        }

        Log.Info($"{found.Count} # of assets found");
        Log.Info("FixOrvalis2020Names - End");
    }

    public IEnumerator FixMyJpgs()
    {
        Log.Info("Fixing your JPGs");
        yield return FetchAssets(announce: false);
        foreach (JsonNode asset in Each(Listed()))
        {
            if (asset.Value("file").Member("fileName").Text() is { } name && name.Contains("..jpg"))
            {
                // Changes the name inside the existing file node, so its other members are sent
                // back as they were. "a..jpg" becomes "a.jpg".
                asset.Value("file")!["fileName"] = name.Replace("..jpg", ".jpg");
                yield return UpdateAsset(asset);
            }
        }

        Log.Info("I fixed it.");
    }

    private static (string Set, string? Locale) SubtitleName(string file)
    {
        string name = Path.GetFileNameWithoutExtension(file);
        // "intro_zh-Hans" gives the set "intro" and the locale "zh-Hans", with the underscore cut
        // off too. The match is case-sensitive. A name without a known suffix is its own set and
        // has no locale.
        return Array.Find(SubtitleLocales, locale => name.EndsWith("_" + locale, StringComparison.Ordinal)) is { } suffix
            ? (name[..^(suffix.Length + 1)], suffix)
            : (name, null);
    }

    /// <summary>Read as the application will. What it stumbles over is logged.</summary>
    private static bool HasSubtitles(string file)
    {
        var reader = new SubtitlesManager();
        // A file passes if the reader accepts it and at least one of the two collections has
        // content.
        return reader.ReadSubtitles(File.ReadAllText(file))
            && reader is not { SubtitleData.Count: 0, AdditionalTextData.Count: 0 };
    }

    private IEnumerator ReplaceThumbnails(JsonNode view, string name, Texture[] pictures)
    {
        var links = new JsonArray();
        foreach (Texture picture in pictures)
        {
            // A failed upload leaves currentJSON null, which skips the next two steps and ends in
            // the error below. Without these tests a later step would work on a missing result.
            yield return CreateUpload(picture.EncodePng());
            if (currentJSON is { } upload)
            {
                yield return CreateAsset(NewAsset(name).Set("file", FileFrom(upload, "image/png", name + ".png")));
            }

            if (currentJSON is { } asset)
            {
                yield return ProcessAsset(asset, Languages.English);
            }

            // The view is not touched until all its pictures are through, so a failure at the
            // second of a pair keeps both old thumbnails. The asset made for the first one
            // remains.
            if (currentJSON is null)
            {
                Log.Error($"{view.ID()} keeps its thumbnails: {name} could not be uploaded.");
                yield break;
            }

            links.Add(MakeAssetLink(currentJSON));
        }

        // Thumbnails of other locales go, unless the English list was an explicit null.
        if (view.Value("thumbnails") is not null || !view.Field("thumbnails").Has(Languages.English))
        {
            view.SetWhole("thumbnails", new JsonObject());
        }

        yield return SaveAndKeep(view.Set("thumbnails", links));
    }

    private IEnumerator UploadSubtitleSet(string setName, List<string> files)
    {
        JsonNode asset = NewAsset(setName);
        // All files are read before the first upload, so one unusable file stops the set without
        // leaving anything on the server.
        if (files.Find(file => !HasSubtitles(file)) is { } useless)
        {
            Log.Error($"The subtitles {setName} were not made, since the application finds none in {Path.GetFileName(useless)}.");
            yield break;
        }

        foreach (string file in files)
        {
            yield return CreateUpload(File.ReadAllBytes(file));
            // The upload comes before the look at the suffix. A file without a known locale is
            // therefore sent but not put into the asset, and the set goes on without it.
            if (currentJSON is { } upload && SubtitleName(file).Locale is { } locale)
            {
                string mediaType = locale == Languages.English ? EnglishSubtitleType : "plainText/JSON";
                asset.Set("file", FileFrom(upload, mediaType, Path.GetFileName(file)), locale);
            }
            else if (currentJSON is not null)
            {
                Log.Error("No Localized string value found: " + Path.GetFileNameWithoutExtension(file));
            }
            else
            {
                Log.Error($"The subtitles {setName} were not made, since {Path.GetFileName(file)} could not be uploaded.");
                yield break;
            }
        }

        // True when no file had a known locale: there is nothing to make an asset of, and each
        // file has been logged already.
        if (!asset.HasField("file"))
        {
            yield break;
        }

        Log.Info("Asset Entry Object: " + asset.Indented());
        yield return CreateAsset(asset);
        if (currentJSON is not { } created)
        {
            Log.Error("JSON Reference is NULL");
            yield break;
        }

        int processed = 0;
        // Takes the locales from the asset built here, in the order of SubtitleLocales. The
        // created asset is held in a local because each ProcessAsset replaces currentJSON.
        foreach (string locale in SubtitleLocales.Where(asset.Field("file").Has))
        {
            yield return ProcessAsset(created, locale);
            processed += IsProcessed(currentJSON, locale) ? 1 : 0;
        }

        // Compared with the number of files and not of locales, so a file left out for its name
        // makes the set incomplete: three files with one unknown suffix reach 2 of 3.
        if (processed == files.Count)
        {
            Log.Info("Upload complete: " + setName);
        }
        else
        {
            Log.Error($"Upload incomplete: {setName} has {processed} of its {files.Count} files.");
        }
    }
}
