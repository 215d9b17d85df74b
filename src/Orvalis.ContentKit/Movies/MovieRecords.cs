/*
 * Turns the movie tables into records of the content pack. Write makes one record of animations
 * and one of packs. While it builds a movie's entry, RecordOf also adds the poster and the film to
 * the files and, for each language, a subtitle record made from the cues. A missing poster or cue
 * file leaves its field null, but a missing film is an error unless the row gives its size.
 */
using System.Text.Json.Nodes;
using Orvalis.Views;
using static System.FormattableString;

namespace Orvalis.ContentKit.Movies;

/// <summary>Writes the list of movies and their subtitle files, and copies the films. It draws nothing.</summary>
public sealed class MovieRecords(Sources sources, PackFiles files)
{
    private const string Folder = "Contentful/moviePlayer/";

    public void Write()
    {
        files.AddRecord(ContentPaths.Animations,
            new JsonArray([.. sources.Movies.All.Select(movie => RecordOf(movie).ConvertToJSONObject())]));
        files.AddRecord(ContentPaths.MoviePacks, new JsonArray([.. sources.Read("movies/packs.tsv").Rows.Select(PackOf)]));
    }

    /// <summary>
    /// Rounds before formatting, as fff cuts off what is below a millisecond. 75.25 seconds gives
    /// 00:01:15,250.
    /// </summary>
    private static string Stamp(float seconds) =>
        Invariant($"{TimeSpan.FromMilliseconds(MathF.Round(seconds * 1000)):hh\\:mm\\:ss\\,fff}");

    /// <summary>
    /// An ID that the store manager turns into null or an empty string throws, so no pack is
    /// recorded without a store key.
    /// </summary>
    private JsonObject PackOf(TableRow row) => new IAPAssetJSON
    {
        EntryID = "pack_" + row.Word("id"),
        fields =
        {
            id = row["id"],
            androidStoreId = StoreManager.ConvertIdentifierToIAPID(row["id"]) is { Length: > 0 } key
                ? key
                : throw row.Error("the application knows no pack of this ID"),
            nameTextLink = sources.Texts.KeyIn(row, "name"),
            descriptionTextLink = sources.Texts.KeyIn(row, "description"),
            downloadCompleteTextLink = sources.Texts.KeyIn(row, "complete"),
        },
    }.ConvertToJSONObject();

    private AnimationJSON RecordOf(Movie movie)
    {
        var cues = File.Exists(movie.CuesPath) ? Cue.Read(movie.CuesPath) : [];
        // The table's own length wins over the end mark of the cues. With neither, Find gives an
        // empty pair and the length stays null.
        float? seconds = movie.Row.Optional("seconds") is null
            ? cues.Find(each => each.Cue.What == Cue.TheEnd).Cue?.End
            : movie.Row.Number("seconds");
        string poster = $"{Folder}thumbs/{movie.Id}";
        // A length of 125.9 seconds is cut to 2:05. The poster is copied with its extension but
        // linked without it.
        return new AnimationJSON
        {
            EntryID = EntryIds.Animation(movie.Id),
            fields =
            {
                id = movie.Id,
                nameLink = TitleKeyOf(movie),
                fileName = movie.Id + ".mp4",
                isFree = movie.Row["pack"] == "",
                iapAssets = movie.Row.Optional("pack") is { } pack ? [pack] : null,
                associatedStructures = EntryIds.Links(
                    sources.Selections.Topmost(movie.About).Where(row => row.HasRecord)
                        .Select(row => EntryIds.Structure(row.Id))),
                thumbnails = Copy(movie.PosterPath, poster + ".jpg") is null ? null : [poster],
                subtitleData = cues.Count == 0 ? null : LocalizedString.From(language => WriteSubtitles(movie, cues, language)),
                videoLength = seconds is { } length ? Invariant($"{(int)length / 60}:{(int)length % 60:D2}") : null,
                videoSize =
                    Copy(movie.FilmPath, ContentPaths.FreeMovie(movie.Id) + ".mp4") ?? (movie.Row.Optional("bytes") is null
                    ? throw movie.Row.Error($"there is no film {movie.Id}.mp4; a movie to download needs its \"bytes\"")
                    : movie.Row.Number("bytes")),
            },
        };
    }

    private string TitleKeyOf(Movie movie) => sources.Texts.Key(movie.Row, "animation_" + movie.Id);

    /// <returns>The file's size; none if it does not exist.</returns>
    private float? Copy(string source, string path)
    {
        if (!File.Exists(source))
        {
            return null;
        }

        byte[] bytes = File.ReadAllBytes(source);
        files.Add(path, bytes);
        return bytes.Length;
    }

    private string WriteSubtitles(Movie movie, List<(Cue Cue, TableRow Row)> cues, string language)
    {
        // The end mark is dropped before numbering, so the entries count from 1 without a gap.
        var entries = cues.Where(each => each.Cue.What != Cue.TheEnd).Select((each, index) => (JsonNode)new JsonObject
        {
            ["index"] = index + 1,
            ["timestamp"] = $"{Stamp(each.Cue.Start)} --> {Stamp(each.Cue.End)}",
            ["text"] = TextOf(movie, each.Cue, each.Row, language),
        });
        string path = $"{Folder}subtitles/{movie.Id}_{language}";
        files.AddRecord(path, new JsonObject { ["subtitleData"] = new JsonObject { ["content"] = new JsonArray([.. entries]) } });
        return path + PackFiles.RecordExtension;
    }

    /// <summary>
    /// A cue is the title, else a label if it has a place, else a spoken sentence, whose row holds
    /// its line number in the script.
    /// </summary>
    private string TextOf(Movie movie, Cue cue, TableRow row, string language)
    {
        if (cue.What == Cue.Title)
        {
            return $"{{pos(0.07,0.28,0.86,0.28)|col(1,1,1,1)|{AdditionalTextObject.Title}}}"
                + sources.Texts.In(TitleKeyOf(movie), language);
        }

        if (cue.Place is { } place)
        {
            // The first structure of that name supplies the words, and an addition in brackets is
            // cut off: "Biceps (long head)" becomes "Biceps".
            string name = sources.Names.WithoutSide(sources.Names.Called(cue.What, row).First(), language).Split('(', '（')[0].Trim();
            // Invariant, since a decimal comma would run into the commas between the numbers.
            return Invariant($"{{pos({place.X},{place.Y},{Cue.LabelBox.X},{Cue.LabelBox.Y})|col(1,1,1,1)}}{name}");
        }

        // Lines count from 1. A number of 0 or past the end finds nothing and throws, as when the
        // script became shorter after filming.
        return movie.Script.ElementAtOrDefault((int)row.Number("what") - 1)?.Required(language)
            ?? throw row.Error("the script has no such line; make the film again");
    }
}
