/*
 * Gathers problems in one list while other checks run, and offers them tests that report a failure
 * instead of throwing. The constructor loads the texts of all languages and the colour table
 * first, since Texts and Colour look names up in the sets made from them. Nearly all tests end in
 * Require, which adds a problem when its condition does not hold. Present and Linked also hand
 * back what they loaded, or null once the failure is reported, so callers must be ready for null.
 */
using Orvalis.App;
using Stage.Canvas;
using Stage.Storage;

namespace Orvalis.ContentKit.Checking;

/// <summary>
/// Collects the problems of a pack, and answers the questions that every kind of record raises: texts, colours, pictures.
/// </summary>
internal sealed class Findings
{
    private readonly List<Problem> problems = [];
    private readonly HashSet<string> textKeys = [];
    private readonly HashSet<string> colours = [];

    public Findings()
    {
        ReadTexts();
        string table = Present(ColorManager.TablePath, path => Resources.LoadText(path)) ?? "";
        // Must be set before the next line, which looks the error colour up in it.
        colours = Unique(ColorManager.TablePath, "colour", ColorManager.ParseTable(table).Select(colour => colour.id));
        Colour(ColorManager.TablePath, ColorManager.ErrorID);
    }

    /// <summary>
    /// Evaluated anew at each enumeration. Adding a problem while it is being enumerated would make
    /// the list throw.
    /// </summary>
    public IEnumerable<Problem> Problems => problems.Distinct();

    public void Require(bool holds, ProblemKind kind, string resource, string otherwise)
    {
        if (!holds)
        {
            problems.Add(new Problem(kind, resource, otherwise));
        }
    }

    /// <summary>Loads what the application loads by a fixed path.</summary>
    public T? Present<T>(string resource, Func<string, T?> load)
        where T : class
    {
        T? loaded = load(resource);
        Require(loaded is not null, ProblemKind.Unreadable, resource, "is missing or cannot be read");
        return loaded;
    }

    /// <summary>Loads what a link in <paramref name="resource"/> leads to.</summary>
    public T? Linked<T>(string resource, string target, Func<string, T?> load)
        where T : class
    {
        T? loaded = load(target);
        Require(loaded is not null, ProblemKind.DeadLink, resource, $"links to {target}, which is missing or cannot be read");
        return loaded;
    }

    public void Links(
        string resource, string owner, IEnumerable<ContentfulReferenceLinkJSON?>? links, IReadOnlySet<string> targets)
    {
        foreach (string entryId in ContentfulReferenceLinkJSON.EntryIDs(links).Where(entryId => !targets.Contains(entryId)))
        {
            Require(false, ProblemKind.DeadLink, resource, $"{owner} links to \"{entryId}\", which does not exist");
        }
    }

    public HashSet<string> Unique(string resource, string what, IEnumerable<string?> ids)
    {
        var seen = new HashSet<string>();
        // Add returns false from the second time on, so "a", "b", "a" gives one problem and the
        // set of "a" and "b". Null IDs are passed over.
        foreach (string id in ids.OfType<string>().Where(id => !seen.Add(id)))
        {
            Require(false, ProblemKind.UsedTwice, resource, $"the {what} \"{id}\" stands twice");
        }

        return seen;
    }

    public void Written(string resource, string what, string? text) =>
        Require(!string.IsNullOrWhiteSpace(text), ProblemKind.MissingText, resource, $"{what} has no text");

    /// <summary>Absent and empty keys name nothing.</summary>
    public void Texts(string resource, params string?[] keys) =>
        Named(ProblemKind.MissingText, resource, "text", keys, textKeys.Contains);

    public void Colour(string resource, params string?[] ids) =>
        Named(ProblemKind.MissingColour, resource, "colour", ids, colours.Contains);

    /// <summary>
    /// A picture that loads but is not a vector image counts as missing too.
    /// </summary>
    public void Icons(string resource, params string?[] paths) =>
        Named(ProblemKind.MissingIcon, resource, "icon", paths, path => Sprite.Load(path) is { IsVector: true });

    public void Thumbnails(string resource, params string?[] paths) =>
        Named(ProblemKind.MissingThumbnail, resource, "thumbnail", paths, path => Resources.Exists(path, ".png", ".svg", ".jpg"));

    private void Named(ProblemKind kind, string resource, string what, string?[] names, Func<string, bool> exists)
    {
        foreach (string name in names.OfType<string>().Where(name => name.Length > 0 && !exists(name)))
        {
            Require(false, kind, resource, $"the {what} \"{name}\" does not exist");
        }
    }

    private void ReadTexts()
    {
        // A table that cannot be loaded is reported by Present and stays in the dictionary as
        // null.
        var tables = Languages.All.Select(ContentPaths.UIText)
            .ToDictionary(path => path, path => Present(path, UITextListJSON.Load)?.fields.uiText);
        // The union over all languages must be complete before the loop, which holds each language
        // against it. A key that only one language has is thus reported for each of the other
        // tables that loaded.
        textKeys.UnionWith(tables.Values.SelectMany(table => table ?? []).Select(entry => entry.fields.id).OfType<string>());
        // Tables that failed to load are skipped, or every single key would be reported for them
        // as well.
        foreach ((string path, UITextJSON[]? table) in tables.Where(table => table.Value is not null))
        {
            Unique(path, "key", table!.Select(entry => entry.fields.id));
            // An entry with an empty text does not count as written, so its key is reported like
            // one that is absent.
            var written = table!.Where(entry => !string.IsNullOrEmpty(entry.fields.text)).Select(entry => entry.fields.id);
            foreach (string? key in textKeys.Except(written))
            {
                Written(path, $"\"{key}\"", null);
            }
        }
    }
}
