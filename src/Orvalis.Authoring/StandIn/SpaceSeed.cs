/*
 * Builds the JSON of a practice space from two sources, the content pack and the embedded seed
 * description. Build runs Assemble on a new instance, whose steps share three tables: the field
 * kinds by type, the entries by ID and the words by language. The order of the steps matters,
 * because structures fill the words that texts, practice entries and views look up, and views link
 * structures that must exist by then. Entries are changed in place by several steps and marked as
 * published only at the end.
 */
using System.Text.RegularExpressions;

namespace Orvalis.Authoring.StandIn;

/// <summary>
/// The first state of the stand-in's space: all structures of the content pack and a few of its other records, in the
/// service's form, and the practice entries of "Sample/seed.json", which give every job something to do.
/// </summary>
public sealed partial class SpaceSeed
{
    // Many jobs save every entry of a type, so only the structures come in full number.
    private const int Views = 12, Definitions = 12, Diseases = 4;

    private readonly JsonNode seed = Description();
    /// <summary>
    /// By content type: the kind of each field, which decides in AddPractice how a seed value is
    /// stored.
    /// </summary>
    private readonly JsonObject kinds = [];
    /// <summary>
    /// Keyed by ID, and in the order of adding, which is also the order in the result.
    /// </summary>
    private readonly OrderedDictionary<string, JsonNode> entries = [];

    /// <summary>By language: the pack's interface texts by key and its structure names by object ID.</summary>
    private readonly Dictionary<string, Dictionary<string, string>> words = [];

    private SpaceSeed() { }

    /// <summary>The content pack must be among the resources.</summary>
    public static JsonObject Build() => new SpaceSeed().Assemble();

    /// <summary>
    /// Parsed anew at each call, so every caller has a tree of its own. SampleProject reads its
    /// pictures and settings from the same text.
    /// </summary>
    internal static JsonNode Description() => Json.Parse(Embedded.Text("Sample/seed.json"), "seed.json")!;

    /// <summary>
    /// Assets are linked by title, so Asset and AddPractice must both form the ID here: "Left arm"
    /// gives "asset_Left_arm". Titles that differ only in a space and an underscore would share an
    /// ID.
    /// </summary>
    private static string AssetID(string? title) => "asset_" + title?.Replace(' ', '_');

    private static JsonNode Asset(string title, JsonNode? file)
    {
        // What the seed leaves out is made up from the title: "Left arm" without a file becomes
        // "Left_arm.png" of type image/png.
        string name = file.Member("fileName").Text() ?? title.Replace(' ', '_') + ".png";
        var asset = new JsonObject { ["sys"] = StandInSpace.NewSys(AssetID(title), null) };
        asset.Set("title", title).Set("file", new JsonObject
        {
            ["contentType"] = file.Member("contentType").Text() ?? "image/png",
            ["fileName"] = name,
            ["url"] = $"//assets.invalid/{AssetID(title)}/{name}",
        });
        StandInSpace.MarkPublished(asset);
        return asset;
    }

    /// <summary>
    /// Matches a key in double braces, made of word characters only. A key with a hyphen or a dot
    /// is not matched and stays in the text as written.
    /// </summary>
    [GeneratedRegex(@"\{\{(\w+)\}\}")]
    private static partial Regex Quotation();

    private JsonObject Assemble()
    {
        foreach ((string type, JsonNode? fields) in seed["contentTypes"]!.AsObject())
        {
            // Reads a line of fields parted by spaces, each with an optional kind: "title
            // image:Asset" gives title the kind Text and image the kind Asset.
            kinds[type] = new JsonObject(fields.Text()!.Split(' ').Select(field => field.Split(':'))
                .Select(field => KeyValuePair.Create(field[0], (JsonNode?)(field.ElementAtOrDefault(1) ?? "Text"))));
        }

        AddStructures();
        AddDiseases();
        foreach (string key in seed["texts"].Elements().Select(Json.Text).OfType<string>())
        {
            AddText(key);
        }

        foreach ((string type, JsonNode? group) in seed["entries"]!.AsObject())
        {
            group!.AsObject().ToList().ForEach(entry => AddPractice(type, entry.Key, entry.Value!.AsObject()));
        }

        AddViews();
        // Comes after every step that changes entries; AddViews still adds links to structures
        // that were made much earlier.
        entries.Values.ToList().ForEach(StandInSpace.MarkPublished);
        return new JsonObject
        {
            ["contentTypes"] = kinds,
            ["entries"] = EntryJson.ArrayOf(entries.Values),
            ["assets"] = EntryJson.ArrayOf(seed["assets"]!.AsObject().Select(asset => Asset(asset.Key, asset.Value))),
        };
    }

    /// <summary>
    /// Returns the entry of this ID and makes it only if there is none. An existing one keeps its
    /// fields and its content type, so practice entries can add to a structure from the pack, and
    /// each language adds to the same entry.
    /// </summary>
    private JsonNode Entry(string contentType, string id)
    {
        entries.TryAdd(id, new JsonObject { ["sys"] = StandInSpace.NewSys(id, contentType) });
        return entries[id];
    }

    private void AddStructures()
    {
        // The lists are read in parallel, then used one language at a time below, because the
        // shared tables are not made for several threads.
        Dictionary<string, JsonNode?> lists = Languages.All.AsParallel()
            .ToDictionary(language => language, language => ContentPaths.ReadJson(ContentPaths.Structures(language)));
        foreach (string language in Languages.All)
        {
            Dictionary<string, string> known = words[language] = [];
            foreach (JsonNode? text in ContentPaths.ReadJson(ContentPaths.UIText(language)).Member("fields").Member("uiText").Elements())
            {
                known[text.Field("id").Text() ?? ""] = text.Field("text").Text() ?? "";
            }

            foreach (JsonNode? record in lists[language].Member("structures").Elements())
            {
                JsonNode structure = Entry(Names.Structure, record.SysID()!).Set("objectId", record.Field("objectId"));
                // Sets the name and also records it under the object ID, where it replaces an
                // interface text of the same key. That is how a pattern can quote a structure's
                // name.
                structure.Set("name", known[record.Field("objectId").Text()!] = record.Field("name").Text() ?? "", language);
                // These fields do not depend on the language, so they are taken once.
                if (language == Languages.English)
                {
                    Array.ForEach(["scene", "systems", "region"], field => structure.Set(field, record.Field(field)));
                }
            }
        }

        // Take counts structures, not definitions found, so there may be fewer than 12
        // definitions.
        foreach (JsonNode? record in lists[Languages.English].Member("structures").Elements().Take(Definitions))
        {
            if (record.Field("definition").SysID() is { } id && ContentPaths.ReadJson(ContentPaths.Definition(id)) is { } definition)
            {
                Entry(Names.Definition, id).Set("id", id).SetWhole("text", definition.Field("text"));
                entries[record.SysID()!].Set("definition", EntryJson.Link("Entry", id));
            }
        }
    }

    private void AddDiseases()
    {
        // Only the folder of the path is wanted, so the ID may be empty. On Windows
        // GetDirectoryName returns backslashes, which are turned back for the resource path.
        string folder = Path.GetDirectoryName(ContentPaths.Disease("", ""))!.Replace('\\', '/');
        // The English files stand for the diseases, so each is counted once. The loop below swaps
        // the language at the end of the path to reach the others.
        foreach (string path in Resources.List(folder).Where(path => path.EndsWith("_en", StringComparison.Ordinal))
            .Take(Diseases))
        {
            foreach (string language in Languages.All)
            {
                JsonNode? record = ContentPaths.ReadJson(path[..^Languages.English.Length] + language);
                Entry(Names.Disease, record.SysID()!).Set("id", record.Field("id"))
                    .Set("name", record.Field("name"), language).Set("text", record.Field("text"), language);
            }
        }
    }

    // Each structure already links the views that name it, as it would on a service that is kept up.
    private void AddViews()
    {
        HashSet<string?> taken =
            [.. entries.Values.Where(entry => entry.ContentType() == Names.UIText).Select(text => text.TextOf("text"))];
        // The conditions run from left to right, and taken.Add comes last because it changes the
        // set: only a view that passes all else claims its name. A name that a text entry already
        // has, or that an earlier view claimed, is refused, so names stay unique.
        foreach (JsonNode? record in ContentPaths.ReadJson(ContentPaths.Quickviews).Elements()
            .Where(view => !view.HasField("quizQuestions") && view.HasField("timeline"))
            .Where(view =>
                words[Languages.English].TryGetValue(view.Field("nameLink").Text() ?? "", out string? name) && taken.Add(name))
            .Take(Views))
        {
            JsonNode text = AddText(record.Field("nameLink").Text()!);
            // Links to structures that are not among the entries are dropped, so no view points at
            // nothing.
            List<JsonNode> structures =
                [.. record.Field("associatedStructures").Elements().Select(link => entries.GetValueOrDefault(link.SysID()!))
                    .OfType<JsonNode>()];
            JsonNode view = Entry(Names.Quickview, record.SysID()!).Set("id", record.Field("id"))
                .SetWhole("name", text.Field("text")).Set("nameLink", ContentfulUploader.MakeEntryLink(text))
                .Set("scene", record.Field("scene").Text() is { } scene and not "default" ? scene : "none")
                .Set("system", record.Field("system")).Set("timeline", record.Field("timeline"))
                .Set("associatedStructures", EntryJson.ArrayOf(structures.Select(ContentfulUploader.MakeEntryLink)));
            // Adds the link in the other direction, so the view and its structures refer to each
            // other.
            structures.ForEach(structure => structure.ListIn("relatedContent").Add(ContentfulUploader.MakeEntryLink(view)));
        }
    }

    /// <summary>
    /// The key "heart" gives the entry "text_heart" with the pattern "{{heart}}", which Localised
    /// turns into the word of each language. A second call for the same key sets the same entry
    /// again.
    /// </summary>
    private JsonNode AddText(string key) =>
        Entry(Names.UIText, "text_" + key).Set("id", key).SetWhole("text", Localised("{{" + key + "}}"));

    private void AddPractice(string type, string id, JsonObject fields)
    {
        JsonNode entry = Entry(type, id);
        // A structure from the pack keeps its object ID. A new one takes the last part of its ID,
        // so "practice_arm_42" gets "42".
        entry = type == Names.Structure
            ? entry.Set("objectId", entry.TextOf("objectId") ?? id.Split('_')[^1])
            : entry.Set("id", id);
        foreach ((string field, JsonNode? value) in fields)
        {
            string kind = kinds[type]![field].Text()!;
            JsonNode LinkTo(JsonNode? target) => kind.StartsWith("Asset", StringComparison.Ordinal)
                ? EntryJson.Link("Asset", AssetID(target.Text()))
                : EntryJson.Link("Entry", target.Text());

            // Links go by kind. A text with a pattern for each language or with a quotation is
            // worked out for all languages; other values are set as they are.
            _ = kind switch
            {
                "Link" or "Asset" => entry.Set(field, LinkTo(value)),
                "Links" or "Assets" => entry.Set(field, EntryJson.ArrayOf(value.Elements().Select(LinkTo))),
                "Text" when value is JsonObject || Quotation().IsMatch(value.Text()!) => entry.SetWhole(field, Localised(value!)),
                _ => entry.Set(field, value),
            };
        }
    }

    /// <summary>
    /// From one pattern for all languages, or from one for each, where "*" stands for those that are not named.
    /// </summary>
    private JsonObject Localised(JsonNode patterns)
    {
        var texts = new JsonObject();
        foreach (string language in Languages.All)
        {
            // With patterns for English and "*", English takes its own and the other languages
            // take "*". A language with neither is left out of the result.
            if ((patterns is JsonObject ? patterns[language] ?? patterns["*"] : patterns).Text() is { } pattern)
            {
                // A key without a word in this language is replaced by the key itself, without its
                // braces.
                texts[language] = Quotation()
                    .Replace(pattern, key => words[language].GetValueOrDefault(key.Groups[1].Value, key.Groups[1].Value));
            }
        }

        return texts;
    }
}
