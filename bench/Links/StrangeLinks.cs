using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Orvalis.Bench.Links;

/// <summary>
/// Makes links such as nobody sends who means well: older ones that carry a script, and records for the server in which some
/// numbers, texts and lists are as large as they can be. Each follows from its seed alone.
/// </summary>
internal sealed class StrangeLinks(int seed)
{
    /// <summary>A link may be 64 KB long. The server refuses what takes 24 MB in its form, where every quote in a record is escaped.</summary>
    private const int LongestOlderLink = 60_000, LongestRecord = 14 << 20, MostGroups = 40;

    private static readonly string[] Numbers =
        ["0", "-1", "0.00001", "7", "180", "65535", "-999999", "1000000", "2147483647", "1e9", "1e30", "-3.4e38", "NaN"];

    private static readonly string[] Letters =
        ["W", "i", "a ", "骨格", "ほねの形、", "\u00ad", "العظم ", "\n", "é́", "𝄞", "<b>", "<size=900>", "{0||", "-", "\u200b", "word, "];

    // How the commands are written in older links; the last ones are written out, since no letter of theirs stands for anything.
    private static readonly string[] OlderCommands =
        ["$", "____", "___", "__", "((", "(", "))))", ")))", "))", ")", "(((", "_", "((((", "{0||zoom|", "{7||t|", "{0||select|"];

    private static readonly string[] Commands = [.. TimelineScript.Commands];

    private readonly Random random = new(seed);

    // The groups, which reach most, come first in each scene's tree.
    private string[] IDs => field ??= [.. Members.Select(UtilityFunctions.getID).Where(id => id != "")];

    private string[] Names => field ??= [.. Members.Select(member => member.Name).Where(name => !name.Contains('~')).Distinct()];

    private static IEnumerable<SceneObject> Members => KestruneSceneManager.instance.GetAllRootObjects().OfType<SceneObject>()
        .SelectMany(root => root.SelfAndDescendants());

    /// <summary>What was made of what, for whoever has to find the reason.</summary>
    public string Story { get; private set; } = "";

    public string MakeOlder()
    {
        string scene = random.Next(3) > 0 ? "s" : Any("ABCDEFHIJKLMNOPQRSTUVWXYZa".Select(letter => $"{letter}"));
        string info = scene == "s" && random.Next(2) > 0 ? "i005skull" : "";
        string script = Script(OlderCommands, ",", LongestOlderLink).TrimEnd(',');
        return $"orvalis://{random.Next(1, 4)}{scene}{info}{Any(["X", "Y"])}{script}";
    }

    /// <summary>The record of a view with all that a view can hold, some of it beyond all measure.</summary>
    public string MakeRecord()
    {
        QuickviewJSON[] views = [.. ViewManager.instance.AllViews];
        QuickviewJSON[] stops = [.. Enumerable.Range(0, random.Next(1, 4)).Select(_ => Filled(Any(views)))];
        JsonNode record = (stops is [var single] ? single : QuickviewJSON.CreateForShareableContentTour("Tour", stops))
            .ConvertToJSONObject();
        Story = string.Join(" and ", stops.Select(stop => stop.GetViewID()));
        for (int changes = random.Next(1, 5); changes > 0; changes--)
        {
            // Each field has the same chance, however little there is in it.
            (string field, JsonNode? value) = Any(record["fields"]!.AsObject());
            HashSet<string> names = [field];
            CollectNames(value, names);
            string name = Any(names.Order());
            Func<JsonNode?, JsonNode?> swell = Swelling(name);
            JsonNode larger = Change(record, name, swell)!;
            record = Encoding.UTF8.GetByteCount(larger.ToText()) < LongestRecord ? larger : record;
        }

        return record.ToText();
    }

    /// <summary>With a stroke of each tool, a note and a label, so that there is something to enlarge.</summary>
    private QuickviewJSON Filled(QuickviewJSON view)
    {
        view = QuickviewJSON.CreateFromQuickviewJSON(view);
        view.EntryID ??= "customView";
        var drawing = new DrawingData { topRight = new Vector3(4, 3, 0), cameraPosition = new Vector3(0, 0, -9) };
        foreach (DrawingType tool in Enum.GetValues<DrawingType>())
        {
            var settings = new DrawSettingsData { drawType = tool.ToString() };
            drawing.AddPiece(new DrawingPiece(settings) { mousePoints = [new(300, 300), new(500, 350), new(400, 500)], scale = 0.003f });
        }

        view.fields.drawingData = new DrawManagerData(
            DrawingMode.Off, new DrawSettingsData(), [new ViewDrawingSeries { drawingDataList = [drawing] }]).ConvertToJSON();
        string text = CustomDisplayCharacterList.FromTaggedText("Rotator <b>cuff</b>").ConvertToJSON();
        view.fields.notepadData =
            new NotepadBoxData(new Vector2(300, 200), new Vector2(100, 300), false, text, CustomTextEditTags.Default).ConvertToJSON();
        var labels = new StructureTagDataList(1);
        labels.SetListData(0, new StructureTagData(AnyID(), "", 0.2f, 0.3f));
        view.fields.structureTagData = labels.ConvertToJSON();
        view.fields.name = "Shoulder";
        view.fields.infoLink = "A text about it.";
        view.AddCustomDataKeyVal(ViewSettings.LIMIT_ROTATION, "1|2|3|4");
        return view;
    }

    private string Script(string[] commands, string end, int longest)
    {
        // One or two items over and over, or all kinds in turn.
        string[] chosen = random.Next(3) == 0 ? commands : random.GetItems(commands, random.Next(1, 3));
        bool isSameStructure = random.Next(3) == 0;
        string target = AnyTarget();
        var script = new StringBuilder();
        int count = Any([3, 50, 1000, 19_000, 40_000]);
        string[] numbers = random.GetItems(Numbers, 3);
        for (int i = 0; i < count && script.Length < longest - 100; i++)
        {
            string command = chosen[i % chosen.Length];
            target = isSameStructure ? target : AnyTarget();
            bool takesNumbers = command is "_" or "((((" or "(((" or ")" or "cameraMove" or "rotate" or "limitcamera" or "arconfig";

            // The short forms of older links stand for a command with its "~".
            bool isWrittenOut = commands == Commands || command.StartsWith('{');
            string arguments = takesNumbers ? string.Join('|', random.GetItems(numbers, 7)) : isWrittenOut ? target : target.TrimStart('~');
            script.Append(commands == Commands ? $"{{0|{(takesNumbers ? "1" : "")}|{command}|" : command).Append(arguments).Append(end);
        }

        Story += $" {count} times {string.Join(", ", chosen.Take(3))} {target}";
        return script.ToString();
    }

    private string AnyID() => Any(IDs);

    /// <summary>By its ID or, like the root of a scene, by a name that has none.</summary>
    private string AnyTarget() => random.Next(6) == 0 && Names is { Length: > 0 } names ? Any(names)
        : "~" + (random.Next(3) == 0 ? Any(IDs.Take(MostGroups)) : AnyID());

    /// <summary>What is done to every member of that name.</summary>
    private Func<JsonNode?, JsonNode?> Swelling(string name)
    {
        (string number, string letters) = (Any(Numbers), Any(Letters));
        int length = Any([40, 200, 3000, 10_000, 30_000, 30_000, 300_000]), count = Any([20, 60, 150, 600, 1900, 1900, 9000, 90_000]);
        string? script = name.Contains("imeline") ? Script(Commands, "}", Any([30_000, 500_000])) : null;
        Story += $"; {name}: {number}, {letters.Trim()} * {length}, [{count}]";
        string text = script ?? string.Concat(Enumerable.Repeat(letters, length / letters.Length));
        int room = LongestRecord;
        return value => value switch
        {
            JsonArray { Count: > 0 } elements => Repeated(elements, (int)Math.Clamp((long)room * elements.Count / elements.ToText().Length, 0, count)),
            JsonObject => value.DeepClone(),
            _ when value?.GetValueKind() is JsonValueKind.Number => Json.Parse(number) ?? number,
            _ when value?.GetValueKind() is JsonValueKind.True => false,
            _ => room > text.Length && (room -= text.Length) > 0 ? text : value?.DeepClone(),
        };

        JsonArray Repeated(JsonArray elements, int times)
        {
            room -= (int)((long)times * elements.ToText().Length / elements.Count);
            return [.. Enumerable.Range(0, times).Select(index => elements[index % elements.Count]?.DeepClone())];
        }
    }

    /// <summary>At any depth, also within texts that are JSON themselves.</summary>
    private static JsonNode? Change(JsonNode? node, string name, Func<JsonNode?, JsonNode?> swell) => node switch
    {
        JsonObject members => new JsonObject(members.Select(member =>
            KeyValuePair.Create(member.Key, member.Key == name ? swell(member.Value) : Change(member.Value, name, swell)))),
        JsonArray elements => new JsonArray([.. elements.Select(element => Change(element, name, swell))]),
        _ => Inner(node) is { } inner ? Change(inner, name, swell)!.ToText() : node?.DeepClone(),
    };

    private static void CollectNames(JsonNode? node, HashSet<string> names)
    {
        foreach ((string name, JsonNode? value) in node as JsonObject ?? [])
        {
            names.Add(name);
            CollectNames(value, names);
        }

        foreach (JsonNode? value in node.Elements().Take(3).Append(Inner(node)).OfType<JsonNode>())
        {
            CollectNames(value, names);
        }
    }

    private static JsonObject? Inner(JsonNode? node) =>
        node is JsonValue && node.Text() is ['{', '"', ..] text ? Json.ParseObject(text) : null;

    private T Any<T>(IEnumerable<T> choices)
    {
        T[] all = [.. choices];
        return all[random.Next(all.Length)];
    }
}
