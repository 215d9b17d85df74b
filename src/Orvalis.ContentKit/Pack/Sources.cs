/*
 * Loads the tables that many records share, once, in the constructor, and keeps them for the
 * writers, which read further tables through Read. Files are found relative to Folder, and a table
 * that comes through Read has also passed the wording check. A wrong line ends construction with a
 * TableException, before a build has begun any record.
 */
namespace Orvalis.ContentKit.Pack;

/// <summary>The folder that authors edit, with the tables that many records draw on.</summary>
public sealed class Sources
{
    private readonly OrderedDictionary<string, TableRow> application;
    private readonly Wording wording;

    /// <exception cref="TableException">A line is wrong.</exception>
    public Sources(string folder)
    {
        // The order of these steps matters: PathOf needs Folder, Read needs the wording, and Names
        // and Selections need Body, which comes from BodyTables.
        Folder = folder;
        // Uses Table.Read directly, because this class's own Read needs the wording that is only
        // being made here.
        wording = new Wording(Table.Read(PathOf("text/given-up.tsv")));
        application = Read("app/application.tsv").By("key");
        Texts = new UiTexts(Read("text/ui-text.tsv"));
        Icons = new IconSheet(PathOf("look/icons.svg"));
        BodyTables = new BodyTables(PathOf("body"));
        var readings = new JapaneseReadings(Read("text/readings-ja.tsv"));
        Names = new StructureNames(Body, Read("text/names.tsv"), Read("text/sides.tsv"), readings);
        Selections = new Selections(Body, Read("views/sets.tsv"));
        Voice = new Voice(Read("speech/lexicon.tsv"));
        SpokenNames = new SpokenNames(Voice);
        // Gets this object itself, so it comes last, when the other properties are set.
        Movies = new MovieTable(this);
    }

    public string Folder { get; }

    public UiTexts Texts { get; }

    public IconSheet Icons { get; }

    internal BodyTables BodyTables { get; }

    public SceneTable Body => BodyTables.Scene;

    public StructureNames Names { get; }

    public Selections Selections { get; }

    public Voice Voice { get; }

    public SpokenNames SpokenNames { get; }

    public MovieTable Movies { get; }

    public string PathOf(string file) => Path.GetFullPath(Path.Combine(Folder, file));

    public Table Read(string file)
    {
        Table table = Table.Read(PathOf(file));
        wording.Check(table);
        return table;
    }

    /// <summary>A row of application.tsv; its column is "value".</summary>
    public TableRow Application(string key) => application.GetValueOrDefault(key)
        ?? throw new TableException(PathOf("app/application.tsv"), 1, $"the row \"{key}\" is missing");
}
