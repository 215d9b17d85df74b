/*
 * Tests the list of movies and the folder of downloaded films. Each test ships its content and
 * texts first and then calls StartList, which starts localization, the store and the
 * AnimationsLoader in that order and runs a few frames until the content is read. The checks then
 * go to the loader that StartList returns, to MoviePlayer or to the folder on disk.
 */
using Orvalis.Views;

namespace Orvalis.Tests.Movies;

public sealed class MovieListTests : LogicTest
{
    [Fact]
    public void A_movie_has_the_key_of_its_first_known_pack_and_is_ranked_by_its_title()
    {
        // The pack is listed twice on purpose: a repeated id must not disturb the loading.
        Ship(ContentPaths.MoviePacks, """[{"fields":{"id":"advanced_animations"}},{"fields":{"id":"advanced_animations"}}]""");
        Ship(ContentPaths.Animations, """
            [{"sys":{"id":"e1"},"fields":{"id":"a","nameLink":"a",
              "iapAssets":["patient_education_animations","advanced_animations"]}},
             {"sys":{"id":"e2"},"fields":{"id":"b","nameLink":"b",
              "iapAssets":["patient_education_animations"],"videoSize":21495808}},
             {"sys":{"id":"e3"},"fields":{"id":"c","nameLink":"c"}}, {"sys":{"id":"e4"},"fields":{"id":"d","nameLink":"d"}}]
            """);
        ShipTexts(Languages.English, ("a", "Heart"), ("b", "Heart valves"), ("c", "How the HEART beats"), ("d", "Lungs"));
        AnimationsLoader movies = StartList();

        // Movie a names two packs, but only the second was shipped, so it gets that one's key.
        // Movie b names only a pack that was not shipped and counts as free, like c and d, which
        // name none.
        Assert.Equal([("animations2", false), ("", true)], movies.animationsList.Take(2)
            .Select(movie => (movie.iap, movie.free)));
        Assert.Equal(["b", "c", "d"], movies.GetAnimationsByIAPID("free_movies")!.Select(movie => movie.name));
        // The whole title gives 1024, a beginning 512 and an inside 64, whatever the case; "Lungs"
        // is no hit.
        Assert.Equal([("a", 1024), ("b", 512), ("c", 64)], movies.Search("Heart").Select(hit => (hit.id, hit.priority)));
        // 21495808 bytes / 1048576 = 20.5.
        Assert.Equal(20.5f, movies.GetAnimationsObjectByContentfulID("e2")!.GetAnimationFileSizeInMB());
    }

    [Theory]
    [InlineData("Knee Film.mp4", "knee film")]
    [InlineData("../settings.json", null)]
    [InlineData("a/b.mp4", null)]
    [InlineData("a\\b.mp4", null)]
    [InlineData("..mp4", null)]
    [InlineData(".mp4", null)]
    public void A_download_lies_in_the_movie_folder_or_nowhere(string file, string? stored)
    {
        ShipTexts(Languages.English, ("a", "A"));
        StartList();

        // A stored film has a lower-case name without its extension. Names with a separator, or
        // with nothing but dots before "mp4", give null.
        Assert.Equal(stored is null ? null : DataFolder.Location + "/movies/" + stored, MoviePlayer.DownloadPathOf(file));
    }

    [Fact]
    public void What_an_ended_program_left_of_a_download_goes_at_the_next_start()
    {
        // The files must lie there before StartList, because the start does the clearing: the
        // finished "knee" stays, the partial .tmp goes.
        string folder = Directory.CreateDirectory(Path.Combine(DataFolder.Location, "movies")).FullName;
        Array.ForEach(["knee", "gait.0123.tmp"], name => File.WriteAllText(Path.Combine(folder, name), "film"));
        ShipTexts(Languages.English, ("a", "A"));
        StartList();

        Assert.Equal(["knee"], Directory.GetFiles(folder).Select(Path.GetFileName));
    }

    private static AnimationsLoader StartList()
    {
        // The order matters: texts first, then the flag that stands in for loaded structures, then
        // the store before the movies.
        StartLocalization();
        StructureManager.doneLoading = true;
        StoreManager store = Start<StoreManager>();
        AnimationsLoader movies = Start<AnimationsLoader>();
        RunFrames(5);
        Assert.True(store.m_IsDoneLoading);
        return movies;
    }
}
