namespace Orvalis.ContentKit.Movies;

/// <summary>A row of movies.tsv with its lines of the script.</summary>
/// <param name="Stem">The path of its files without their extension; none of them needs to exist.</param>
/// <param name="About">The meshes whose info boxes offer it.</param>
public sealed record Movie(TableRow Row, IReadOnlyList<TableRow> Script, string Stem, IReadOnlySet<SceneRow> About)
{
    public string Id => Row["id"];

    public string FilmPath => Stem + ".mp4";

    public string PosterPath => Stem + ".jpg";

    /// <summary>When each sentence and label stands, as it was when the film was made.</summary>
    public string CuesPath => Stem + ".tsv";
}

/// <summary>The list of movies.</summary>
public sealed class MovieTable
{
    private readonly Selections selections;

    public MovieTable(Sources sources)
    {
        selections = sources.Selections;
        var rows = sources.Read("movies/movies.tsv").By("id");
        var scripts = sources.Read("movies/script.tsv").Rows.ToLookup(line => line.OneOf("movie", [.. rows.Keys]));
        All =
        [
            .. rows.Values.Select(row => new Movie(
                row, [.. scripts[row["id"]]], sources.PathOf("movies/films/" + row.Word("id")), selections.In(row, "about"))),
        ];
    }

    public IReadOnlyList<Movie> All { get; }

    /// <summary>The movies that are about most of the structure.</summary>
    public IEnumerable<Movie> RelatedTo(SceneRow structure) =>
        All.Where(movie => selections.MeshesOf(structure).Count(movie.About.Contains) * 2 > selections.MeshesOf(structure).Count);
}
