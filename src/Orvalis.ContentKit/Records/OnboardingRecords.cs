/*
 * Turns screens/onboarding.tsv, in which each row is one bullet, into slideshow records and one
 * list that links to them. Write groups the rows by slideshow and then by slide; SlideOf and
 * BulletOf build the nested parts. Building the records also writes the pictures and icons they
 * name, so the files are added as the slides are put together.
 */
namespace Orvalis.ContentKit.Records;

/// <summary>Writes the introductions and their list.</summary>
public sealed class OnboardingRecords(Sources sources, PackFiles files)
{
    /// <summary>
    /// Names already copied, so a picture shared by several slides is read and added once.
    /// </summary>
    private readonly HashSet<string> pictures = [];

    /// <returns>The IDs of the slideshows.</returns>
    public IReadOnlyList<string> Write()
    {
        // Groups keep the order in which their names first appear, even when their rows are not
        // adjacent. The list is made at once because the groups are gone through again for the
        // IDs.
        var slideshows = sources.Read("screens/onboarding.tsv").Rows.GroupBy(row => row.Word("slideshow")).ToList();
        foreach (var rows in slideshows)
        {
            // Only the first row of a slideshow has its help title read.
            string title = sources.Texts.KeyIn(rows.First(), "help title");
            var record = new OnboardingSlideshowJSON
            {
                EntryID = EntryIds.Slideshow(rows.Key),
                fields =
                {
                    id = rows.Key,
                    helpTitle = sources.Texts.English(title),
                    helpTitleLink = title,
                    slides = [.. rows.GroupBy(row => sources.Texts.KeyIn(row, "slide")).Select(SlideOf)],
                },
            };
            files.AddRecord(ContentPaths.Slideshow(record.EntryID), record);
        }

        string[] ids = [.. slideshows.Select(rows => rows.Key)];
        var list = new OnboardingListJSON { EntryID = "onboarding_list", fields = { id = "onboarding_list" } };
        list.fields.slideshows = EntryIds.Links(ids.Select(EntryIds.Slideshow));
        files.AddRecord(ContentPaths.OnboardingList, list);
        // These are the plain IDs from the table; callers turn them into entry IDs with
        // EntryIds.Slideshow.
        return ids;
    }

    /// <summary>
    /// Three rows with the same slide title give one slide with three bullets. Its picture and its
    /// "then" are taken from the first of them. An empty "then" stays empty; otherwise it must be
    /// one of the listed words.
    /// </summary>
    private OnboardingSlideJSON SlideOf(IGrouping<string, TableRow> rows) => new()
    {
        fields =
        {
            id = rows.Key,
            title = sources.Texts.English(rows.Key),
            titleLink = rows.Key,
            continueCallback = rows.First()["then"] == "" ? "" : rows.First().OneOf("then", "newsletter_popup", "end", "end_if_not_startup"),
            icon = WritePictures(rows.First()),
            bullets = [.. rows.Select(BulletOf)],
        },
    };

    /// <summary>A language without a picture of its own shows the English one.</summary>
    private string WritePictures(TableRow row)
    {
        string name = row["picture"];
        // An empty name copies nothing, and Add is false for a repeat. The name is returned in
        // either case, so every slide still refers to its picture.
        if (name != "" && pictures.Add(name))
        {
            CopyPictures(name);
            CopyPictures(ContentPaths.OnPhone(name));
        }

        return name;
    }

    private void CopyPictures(string name)
    {
        foreach (string language in Languages.All)
        {
            string file = sources.PathOf($"screens/introduction/{name}_{language}.jpg");
            // A missing file is passed over without an error, in English as in other languages.
            if (File.Exists(file))
            {
                files.Add(ContentPaths.OnboardingPicture(name, language) + ".jpg", File.ReadAllBytes(file));
            }
        }
    }

    private OnboardingBulletJSON BulletOf(TableRow row)
    {
        string title = sources.Texts.KeyIn(row, "title"), text = sources.Texts.KeyIn(row, "text"), icon = row.Required("icon");
        sources.Icons.WritePicture(files, ContentPaths.OnboardingIcon(icon), icon, row);
        return new OnboardingBulletJSON
        {
            fields =
            {
                id = title,
                title = sources.Texts.English(title),
                titleLink = title,
                description = sources.Texts.English(text),
                descriptionLink = text,
                icon = icon,
                relatedVersion = row["version"],
            },
        };
    }
}
