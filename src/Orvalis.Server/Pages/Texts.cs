namespace Orvalis.Server;

/// <summary>The words of pages and mails, in one of the application's seven languages.</summary>
internal sealed class Texts
{
    private static readonly Dictionary<string, string[]> Rows = Embedded.Text("texts.tsv")
        .Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split('\t')).ToDictionary(row => row[0]);

    private readonly int column;

    /// <param name="wishes">One language, or a browser's list of them. English when none is ours.</param>
    public Texts(string wishes) => column = wishes.Split(',', StringSplitOptions.TrimEntries)
        .Select(wish => Array.FindIndex(Rows["key"], 1, code => wish.StartsWith(code[..2], StringComparison.OrdinalIgnoreCase)))
        .FirstOrDefault(index => index > 0, 1);

    public string Language => this["key"];

    public string this[string key] => Rows[key][column];
}
