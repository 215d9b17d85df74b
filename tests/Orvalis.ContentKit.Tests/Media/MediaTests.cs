/*
 * Covers what is heard and seen beside the models: how names are turned into speech, the clips
 * made from them, and the films with their scripts. The speech tests work on literal names and a
 * one-row lexicon. The others read the real pack or the real content, and check that each clip
 * exists, that scripts and motions select something, and that finished films agree with their cue
 * files.
 */
using Orvalis.ContentKit.Movies;
using Orvalis.ContentKit.Speech;
using Orvalis.ContentKit.Tests.Pack;
using Stage.Video;

namespace Orvalis.ContentKit.Tests.Media;

[Collection(Folders.Collection)]
public sealed class MediaTests
{
    /// <summary>
    /// Between them the cases cover brackets that are dropped, Roman numerals read as numbers even
    /// after a letter (BIV becomes b 4), a dash between vertebrae read as "to", hyphens turned into
    /// spaces and the curly apostrophe made straight.
    /// </summary>
    [Theory]
    [InlineData("Abducens nerve (CN VI)", "abducens nerve")]
    [InlineData("Ala of sacrum", "ala of sacrum")]
    [InlineData("Lung segment VII+VIII, anteromedial basal", "lung segment 7 and 8, anteromedial basal")]
    [InlineData("Segmental bronchus BIV", "segmental bronchus b 4")]
    [InlineData("Disc C7–T1", "disc c 7 to t 1")]
    [InlineData("Ilio-inguinal nerve", "ilio inguinal nerve")]
    [InlineData("Broca’s area", "broca's area")]
    public void A_name_is_put_as_it_is_said(string written, string spoken) => Assert.Equal(spoken, SpokenText.Of(written));

    [Fact]
    public void The_voice_follows_the_lexicon_and_a_changed_row_renews_only_its_clips()
    {
        using var folder = new ScratchFolder();
        // Two voices that differ in the single word ischium show which recipes depend on that row.
        Voice With(string phonemes) => new(Table.Parse("lexicon", ["word\tphonemes", "ischium\t" + phonemes]));
        (Voice right, Voice other) = (With("ih1 s k iy0 ax0 m"), With("ih1 sh iy0 ax0 m"));

        // The spoken phonemes end with the lexicon's own for the last word, without the stress
        // digits: ih1 becomes ih.
        Assert.EndsWith("ih s k iy ax m", right.Speak("body of ischium", folder["a.wav"]));
        // The recipe must change for a text that contains the changed word and stay equal for one
        // that doesn't, or unrelated clips would be made again.
        Assert.NotEqual(right.RecipeOf("body of ischium"), other.RecipeOf("body of ischium"));
        Assert.Equal(right.RecipeOf("femur"), other.RecipeOf("femur"));
        // A phoneme that isn't accepted, here q, must fail when the voice is made, before anything
        // is spoken.
        Assert.Throws<TableException>(() => With("ih1 s q iy0"));
    }

    [Fact]
    public void Every_name_in_the_real_pack_has_its_clip()
    {
        string Record(string path) => File.ReadAllText(Path.Combine(Folders.RealPack, path + ".json"));
        var structures = StructureListJSON.CreateFromJSON(Record(ContentPaths.Structures(Languages.English))).structures!;
        var landmarks = Directory.GetFiles(Path.Combine(Folders.RealPack, ContentPaths.Landmark("")))
            .Select(file => GenericLandmarkJSON.CreateFromJSON(File.ReadAllText(file)).fields.pronunciationFile).ToList();

        // Assert.All passes on an empty list, so the landmarks must be shown to exist first.
        Assert.NotEmpty(landmarks);
        Assert.All(structures.Select(structure => structure.fields.pronunciationFile).Concat(landmarks),
            clip => Assert.True(File.Exists(Path.Combine(Folders.RealPack, ContentPaths.Pronunciation(clip!.GetFileName())))));
    }

    /// <summary>No build reads these cells, so a renamed structure would be found only by whoever makes a film again.</summary>
    [Fact]
    public void The_scripts_and_motions_name_only_what_the_body_has()
    {
        var sources = new Sources(Folders.Content);
        foreach (TableRow line in sources.Movies.All.SelectMany(movie => movie.Script))
        {
            // An empty cell asks for nothing and is skipped; a filled one must select at least one
            // structure.
            Assert.All(((string[])["show", "fade", "frame"]).Where(column => line[column] != ""),
                column => Assert.NotEmpty(sources.Selections.In(line, column)));
            Assert.All(line.List("labels", ';'), label => Assert.NotEmpty(sources.Selections.Named(label, line)));
        }

        Assert.All(sources.Read("movies/motions.tsv").Rows, role => Assert.NotEmpty(sources.Selections.In(role, "selection")));
    }

    /// <summary>
    /// Films without a script are left out, since there is nothing to hold them to.
    /// </summary>
    [Fact]
    public void Our_films_are_short_small_narrated_and_in_step_with_their_scripts() =>
        Assert.All(new Sources(Folders.Content).Movies.All.Where(movie => movie.Script.Count > 0), movie =>
        {
            var film = VideoFile.Probe(movie.FilmPath);
            List<Cue> cues = Cue.Read(movie.CuesPath).ConvertAll(each => each.Cue);
            Assert.InRange(film.Seconds, 30, 60);
            Assert.InRange(new FileInfo(movie.FilmPath).Length, 1, FilmMaker.MostBytes);
            Assert.True(film.HasSound);
            // The last cue must end within 0.1 seconds of the film's end.
            Assert.Equal(film.Seconds, cues[^1].End, 0.1);
            // Only cues that begin with a digit stand for script rows, and there must be exactly
            // one for each row.
            Assert.Equal(movie.Script.Count, cues.Count(cue => char.IsDigit(cue.What[0])));
        });
}
