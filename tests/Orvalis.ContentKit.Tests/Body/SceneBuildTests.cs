/*
 * Builds the scenes of a SmallBody, alters one text in its tables or files, and builds or reads
 * again to see what follows. Covered are the errors for wrong lines, equal bytes from any state of
 * the cache, how far a change spreads, and when SceneMemo may still recall earlier scenes. Tests
 * that compare two builds rely on both using the same cache folder, which is the default of
 * SmallBody.Build and MeshOf.
 */
namespace Orvalis.ContentKit.Tests.Body;

public sealed class SceneBuildTests : IDisposable
{
    private readonly SmallBody body = new();

    public void Dispose() => body.Dispose();

    /// <summary>
    /// The figures are chosen to break one rule at a time. With "20 30 30 30" the hollow of radius
    /// 30 swallows the ball of radius 20, so no surface is left. A cut at z -90 instead of 20 has
    /// the whole ball, from z 0 to 40, on the side that is taken away.
    /// </summary>
    [Theory]
    [InlineData("body.tsv", "20 20 20;", "20 2o 20;", "\"2o\" in \"data\" is not a number")]
    [InlineData("body.tsv", "0 850 0 5;", "0 850 5;", "has 3 numbers, not 4 or 8")]
    [InlineData("body.tsv", "|-20 950 -30 4;", "|0 0 0 1;-20 950 -30 4;", "same number of points")]
    [InlineData("body.tsv", "10 40 10 0", "10 0 10 0", "must be above 0")]
    [InlineData("body.tsv", "10 40 10 0", "1e4 4e4 1e4 0", "too large for its cell")]
    [InlineData("body.tsv", "20 10 10 10", "20 30 30 30", "has no surface")]
    [InlineData("body.tsv", "0 920 0;0 1000 0", "", "needs a line of pull")]
    [InlineData("body.tsv", "part\tlump", "part\tball", "\"ball\" is no mass")]
    [InlineData("body.tsv", "thorn\tThorn", "pipe\tThorn", "\"pipe\" stands twice")]
    [InlineData("body.tsv", "tube\t", "hose\t", "must be one of: solid")]
    [InlineData("body.tsv", "0 900 66 2", "0 900 66 2\tmore", "15 cells")]
    [InlineData("scene.tsv", "\tpipe\t", "\tpipes\t", "body.tsv has no shape \"pipes\"")]
    [InlineData("scene.tsv", "\tpipe\t", "\tpipe:mirror\t", "is no pair")]
    [InlineData("scene.tsv", "\tpipe\t", "\t\t", "a structure has a shape")]
    [InlineData("scene.tsv", "~000004\t000004", "~000003\t000003", "already used in line 5")]
    [InlineData("scene.tsv", "Pipe#~", "Pipe#male~", "gender disagree")]
    [InlineData("scene.tsv", "000001\tPlate", "000077\tPlate", "no parent")]
    [InlineData("scene.tsv", "transparent\tGlass", "transparent\tBones", "another look")]
    [InlineData("scene.tsv", "transparent", "see-through", "unknown flag")]
    [InlineData("scene.tsv", "seed=0 850 50", "seed=0 850 5000", "no surface lies nearest")]
    [InlineData("materials.tsv", "A9463B", "red", "is no colour")]
    [InlineData("sculpt.tsv", "skin\tpaint", "pipe\tcarve", "does not work on a tube")]
    [InlineData("extra-scenes.tsv", "000002", "000099", "has no object 000099")]
    [InlineData("extra-scenes.tsv", "0 0 20 0 0 1", "0 0 -90 0 0 1", "leaves nothing")]
    [InlineData("extra-scenes.tsv", "half", "../half", "small letters")]
    public void A_wrong_line_stops_the_build_with_file_line_and_reason(string file, string right, string wrong, string reason)
    {
        // Replace returns the line of the altered text, counted as the error message counts it,
        // with header and comment lines included.
        int line = body.Folder.Replace(file, right, wrong);

        TableException error = Assert.Throws<TableException>(() => body.Build());

        Assert.StartsWith($"{body.Folder[file]}({line}): error: ", error.Message);
        Assert.Contains(reason, error.Reason);
        // This holds for faults in extra-scenes.tsv as well: the tables must prove good before the
        // default scene is written.
        Assert.False(File.Exists(body.Folder["pack/scenes/default.glb"]));
    }

    [Fact]
    public void The_same_tables_give_the_same_bytes_from_nothing_from_the_cache_and_from_a_damaged_cache()
    {
        byte[][] Bytes(string cache) => [.. body.Build(cache).Scenes.Select(scene => File.ReadAllBytes(scene.Path))];

        // The first call fills "cache", so the third one reads it back, while "another cache"
        // starts empty.
        byte[][] first = Bytes("cache");
        Assert.Equal(first, Bytes("another cache"));
        Assert.Equal(first, Bytes("cache"));
        foreach (string entry in Directory.GetFiles(body.Folder["cache"]))
        {
            // Cutting to 100 bytes leaves a file that exists but is incomplete. The range throws
            // if an entry is shorter than that.
            File.WriteAllBytes(entry, File.ReadAllBytes(entry)[..100]);
        }

        Assert.Equal(first, Bytes("cache"));
    }

    /// <summary>
    /// A changed object costs two cache entries here: Pipe gives 2. Moving the seed of Bottom
    /// shifts its border with Top, so both are made again, which gives 4. A colour makes no mesh,
    /// yet alters the hash of the objects that wear it.
    /// </summary>
    [Theory]
    [InlineData("body.tsv", "0 850 0 5", "0 850 3 5", 2, "Pipe")]
    [InlineData("body.tsv", "-50 880 0", "-50 870 0", 4, "Top", "Bottom")]
    [InlineData("materials.tsv", "A9463B", "B9463B", 0, "Flesh", "Plate")]
    public void A_changed_row_is_made_again_with_what_depends_on_it_and_nothing_else(string file, string from, string to, int made,
        params string[] changed)
    {
        IReadOnlyList<BuiltObject> before = body.Build().Scenes[0].Objects;
        body.Folder.Replace(file, from, to);

        (IReadOnlyList<BuiltScene> scenes, int madeAgain) = body.Build();

        Assert.Equal(made, madeAgain);
        // Objects are paired by index, which works because the edits leave the rows and their
        // order alone.
        Assert.Equal(changed, scenes[0].Objects.Where((built, i) => built.Row.HasShape && built.Hash != before[i].Hash)
            .Select(built => built.Row.DisplayName));
    }

    [Fact]
    public void A_smaller_skin_presses_the_shapes_under_it_again()
    {
        // Fills the cache with a Thorn fitted under the skin at z 60. If that were recalled after
        // the change, its tip would lie above 58 and miss the range.
        body.Build();
        body.Folder.Replace("body.tsv", "100 150 60", "100 150 56");

        Assert.InRange(body.MeshOf("Thorn").MeasureBounds().Max.Z, 54.5, 55.6);
    }

    [Fact]
    public void Scenes_are_recalled_until_a_table_or_a_scene_file_changes()
    {
        SceneTable table = SceneTable.Read(body.Folder.Path);
        // A new memo for each call shows that the facts come from disk and not from the instance.
        SceneMemo Memo() => new(body.Folder.Path, body.Folder["pack"]);
        static object[] Facts(IEnumerable<BuiltScene> scenes) => [.. scenes.SelectMany(scene => scene.Objects,
            (scene, each) => (scene.Path, each.Name, each.Bounds, each.Triangles, each.CoarseTriangles, each.Hash))];

        Assert.Null(Memo().Recall(table));
        IReadOnlyList<BuiltScene> built = Memo().Keep(body.Build().Scenes);
        Assert.Equal(Facts(built), Facts(Memo().Recall(table)!));

        File.Delete(built[^1].Path);
        Assert.Null(Memo().Recall(table));

        // Restores the deleted scene, so that the null below can only come from the changed
        // colour. The table passed in was read before that change, hence the memo must look at the
        // files themselves.
        Memo().Keep(body.Build().Scenes);
        body.Folder.Replace("materials.tsv", "A9463B", "A9463C");
        Assert.Null(Memo().Recall(table));
    }
}
