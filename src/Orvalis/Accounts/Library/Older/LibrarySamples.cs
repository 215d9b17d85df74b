using System.Text.Json.Nodes;

namespace Orvalis.Accounts;

/// <summary>What the library holds at the first start: two tours and a notecard, from the content pack.</summary>
public static class LibrarySamples
{
    /// <summary>An array of tours, each with its "name" key and its "stops", each with "gender" and "timeline".</summary>
    public const string ToursPath = "Contentful/asset_lists/sample_tours";

    /// <summary>Followed by the tour's number.</summary>
    public const string TourPicturePath = "universal_assets/sprites/sample_tour_";

    public const string NotecardPath = "universal_assets/sprites/sample_notecard";

    /// <summary>The number of the picture for an older tour that has none.</summary>
    public const int AnyTour = 3;

    private const string IDPrefix = "0_", NotecardNameKey = "sample_notecard";

    private static IEnumerable<JsonNode?> TourRecords => ContentPaths.ReadJson(ToursPath).Elements();

    public static bool IsFileID(string? id) => id?.StartsWith(IDPrefix, StringComparison.Ordinal) == true;

    /// <summary>Names the samples that nobody has changed in the language of the moment. Their files stay as they are.</summary>
    public static bool Translate(IEnumerable<ShareableContent> items)
    {
        List<ShareableContent> samples = [.. items.Where(item => item.IsUntouchedSample)];
        IEnumerable<string?> keys = samples.Count == 0 ? []
            : TourRecords.Select(tour => tour.Member("name").Text()).Prepend(NotecardNameKey);
        bool hasChanged = false;
        foreach ((int number, string? key) in keys.Index().Where(one => LocalizationManager.HasText(one.Item)))
        {
            string name = LocalizationManager.Text(key);
            foreach (ShareableContent sample in samples.Where(item => item.m_oldID == FileID(number) && item.GetName() != name))
            {
                sample.Rename(name);
                hasChanged = true;
            }
        }

        return hasChanged;
    }

    public static Texture? TourPicture(int number) =>
        Resources.LoadBytes(TourPicturePath + Numbers.Format(number), ".png") is { } file ? Texture.TryDecode(file) : null;

    public static IEnumerable<TourLibraryEntry> Tours()
    {
        foreach ((int index, JsonNode? tour) in TourRecords.Index())
        {
            var entry = new TourLibraryEntry(LocalizationManager.Text(tour.Member("name").Text() ?? ""))
            {
                sample = index + 1,
                fileID = FileID(index + 1),
            };
            foreach (JsonNode? stop in tour.Member("stops").Elements())
            {
                entry.timelineList.Add(stop.Member("timeline").Text() ?? "");
                entry.genderList.Add(stop.Member("gender").Text() ?? "");
                entry.sceneList.Add("");
            }

            // The name of a sex is also the key of its word. Where both are compared, each stop says which it shows.
            if (entry.genderList.Distinct().Count() > 1)
            {
                entry.infoTextList.AddRange(entry.genderList);
            }

            yield return entry;
        }
    }

    /// <summary>Writes its picture and thumbnail. None when the pack has no such picture or the disk refuses.</summary>
    public static NotecardLibraryEntry? Notecard()
    {
        if (Resources.LoadBytes(NotecardPath, ".png") is not { } file || Texture.TryDecode(file) is not { } picture)
        {
            return null;
        }

        var entry = new NotecardLibraryEntry(LocalizationManager.Text(NotecardNameKey))
        {
            fileID = FileID(0),
            fileWidth = picture.Width,
            fileHeight = picture.Height,
        };
        byte[] thumbnail = ShareableContent.ThumbnailOf(picture.GetPixel, picture.Width, picture.Height);
        return ShareableContent.CreateImageFileFromBytes(file, entry.GetTargetImgPath())
            && ShareableContent.CreateImageFileFromBytes(thumbnail, entry.GetThumbPath()) ? entry : null;
    }

    // The same on every device, so that a sync keeps one of each.
    private static string FileID(int number) => IDPrefix + Numbers.Format(number);
}
