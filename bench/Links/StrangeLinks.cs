using System.Reflection;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Orvalis.Accounts;

namespace Orvalis.Bench.Links;

/// <summary>
/// Makes links such as somebody sends who knows the program and means no good: older ones that carry a script, and records for the
/// server in which some members are as large as they may be, and name what there is. Each follows from its seed alone.
/// </summary>
internal sealed partial class StrangeLinks(int seed, KnownNames known)
{
    /// <summary>A link may be 64 KB long. The server refuses what takes 24 MB in its form, where every quote in a record is escaped.</summary>
    private const int LongestOlderLink = 60_000, LongestRecord = 14 << 20, LongestSetting = 60_000, MostGroups = 40, MostMissed = 1600, MostLabels = 200;

    private static readonly string[] Numbers =
        ["0", "-1", "0.00001", "7", "180", "65535", "-999999", "1000000", "2147483647", "1e9", "1e30", "-3.4e38", "NaN"];

    private static readonly string[] Letters =
        ["W", "i", "a ", " ", "骨格", "ほねの形、", "\u00ad", "العظم ", "\n", "é́", "𝄞", "<b>", "<size=900>", "{0||", "-", "\u200b", "word, "];

    // How the commands are written in older links; the last ones are written out, since no letter of theirs stands for anything.
    private static readonly string[] OlderCommands =
        ["$", "____", "___", "__", "((", "(", "))))", ")))", "))", ")", "(((", "_", "((((", "{0||zoom|", "{7||t|", "{0||select|"];

    private static readonly string[] Commands = [.. TimelineScript.Commands];

    private static readonly FieldInfo[] Members = typeof(QuickviewJSONFields).GetFields(BindingFlags.Public | BindingFlags.Instance);

    private static readonly string[] Settings =
    [
        .. typeof(ViewSettings).GetFields(BindingFlags.Public | BindingFlags.Static)
            .Where(member => member.IsLiteral && member.FieldType == typeof(string)).Select(member => (string)member.GetRawConstantValue()!),
    ];

    private readonly Random random = new(seed);

    private string[] RootNames => field ??= [.. KestruneSceneManager.instance.GetAllRootObjects().OfType<SceneObject>()
        .SelectMany(root => root.SelfAndDescendants()).Select(member => member.Name).Where(name => !name.Contains('~')).Distinct()];

    /// <summary>What was made of what, for whoever has to find the reason.</summary>
    public string Story { get; private set; } = "";

    public string MakeOlder()
    {
        string scene = random.Next(3) > 0 ? "s" : Any("ABCDEFHIJKLMNOPQRSTUVWXYZa".Select(letter => $"{letter}"));
        string info = scene == "s" && random.Next(2) > 0 ? "i005skull" : "";
        string script = Script(OlderCommands, ",", LongestOlderLink).TrimEnd(',');
        return $"orvalis://{random.Next(1, 4)}{scene}{info}{Any(["X", "Y"])}{script}";
    }

    /// <summary>The record of a view with all that a view can hold, some of it as much as a link may bring.</summary>
    public string MakeRecord()
    {
        QuickviewJSON[] stops = [.. Enumerable.Range(0, random.Next(3) == 0 ? 2 : 1).Select(_ => Filled())];
        JsonNode record = (stops is [var single] ? single : QuickviewJSON.CreateForShareableContentTour("Tour", stops))
            .ConvertToJSONObject();
        for (int changes = random.Next(1, 6); changes > 0; changes--)
        {
            // Each member and each setting has the same chance, however little there is in it.
            JsonObject fields = record["fields"]!.AsObject();
            (string field, JsonNode? value) = Any(fields.Where(member => random.Next(2) == 0 || member.Key == "customData").DefaultIfEmpty(fields.First()));
            HashSet<string> names = [field];
            CollectNames(value, names);
            names.Remove("sys");
            record = Enlarged(record, Any(names.Order()));
        }

        return record.ToText();
    }

    private static JsonObject SettingsOf(QuickviewJSON view) =>
        view.fields.customData is { Length: > 0 } text && Json.ParseObject(text) is { } settings ? settings : [];

    private static bool MayBeSent(JsonNode record) => RecordBounds.Admit(record)
        && Encoding.UTF8.GetByteCount(record.ToText()) < LongestRecord && RecordBounds.AdmitFromLink(record);

    /// <summary>As far as it can still be sent.</summary>
    private JsonNode Enlarged(JsonNode record, string name)
    {
        Func<int, Func<JsonNode?, JsonNode?>> swelling = Swelling(name);
        for (int part = 1; part < 2000; part *= 4)
        {
            JsonNode larger = Change(record, name, swelling(part))!;
            if (MayBeSent(larger))
            {
                Story += $"/{part}";
                return larger;
            }
        }

        return record;
    }

    /// <summary>A view with what other kinds of views have besides, and with all that a user can add.</summary>
    private QuickviewJSON Filled()
    {
        var view = QuickviewJSON.CreateFromQuickviewJSON(AnyView());
        view.EntryID ??= "customView";
        Story += $"; {view.GetViewID()}";
        JsonObject settings = SettingsOf(view);
        for (int more = random.Next(3); more > 0; more--)
        {
            QuickviewJSON other = AnyView();
            Story += $" with {other.GetViewID()}";
            foreach (FieldInfo member in Members.Where(member => member.GetValue(view.fields) is null or "" or System.Collections.ICollection { Count: 0 }))
            {
                member.SetValue(view.fields, member.GetValue(other.fields));
            }

            foreach ((string key, JsonNode? value) in SettingsOf(other))
            {
                settings.TryAdd(key, value?.DeepClone());
            }
        }

        foreach (string key in Settings.Where(_ => random.Next(2) == 0))
        {
            string value = Any(known.Settings[key].DefaultIfEmpty(ViewSettings.YES));
            settings.TryAdd(key, random.Next(10) > 0 ? value
                : key.Contains("imeline") ? Script(Commands, "}", LongestSetting)
                : Longer(value, Any(Letters), random.Next(LongestSetting), isSame: false, goesOn: true));
        }

        if (view.GetAllQuizQuestions() is { } questions && random.Next(2) == 0)
        {
            settings[ViewSettings.QUIZ_PROGRESS] = ProgressIn(questions.Count);
        }

        view.fields.customData = settings.ToText();
        Annotate(view.fields);
        return QuickviewJSON.GetQuickviewJSON(Json.Parse(RecordMap.Write(view).ToText()));
    }

    /// <summary>Views of each kind have the same chance. Of what kind a view is, the members tell that it has.</summary>
    private QuickviewJSON AnyView() => Any(Any(known.ViewsByKind));

    /// <summary>At the end, with all answers missed, or before the last question.</summary>
    private string ProgressIn(int questions)
    {
        bool isAtEnd = random.Next(2) == 0;
        return new JsonObject
        {
            ["Order"] = new JsonArray([.. Enumerable.Range(0, questions).Select(place => (JsonNode)place)]),
            ["Question"] = isAtEnd ? questions : questions - 1,
            ["Correct"] = 0,
            ["Tries"] = isAtEnd ? 0 : 2,
            ["State"] = (int)(isAtEnd ? QuizState.ShowingQuizResults : QuizState.AskingQuestion),
            ["SubmittedID"] = AnyID(),
            ["AnswerID"] = AnyID(),
            ["MissedIDs"] = new JsonArray([.. Enumerable.Range(0, Any([questions, MostMissed])).Select(_ => (JsonNode)AnyID())]),
            ["Script"] = Script(Commands, "}", 3000),
        }.ToText();
    }

    /// <summary>With a stroke of each tool, a note and a label, so that there is something to enlarge. Labels may be as many as a link can bring.</summary>
    private void Annotate(QuickviewJSONFields fields)
    {
        var drawing = new DrawingData { topRight = new Vector3(4, 3, 0), cameraPosition = new Vector3(0, 0, -9) };
        foreach (DrawingType tool in Enum.GetValues<DrawingType>())
        {
            var settings = new DrawSettingsData { drawType = tool.ToString() };
            drawing.AddPiece(new DrawingPiece(settings) { mousePoints = [new(300, 300), new(500, 350), new(400, 500)], scale = 0.003f });
        }

        fields.drawingData = new DrawManagerData(
            DrawingMode.Off, new DrawSettingsData(), [new ViewDrawingSeries { drawingDataList = [drawing] }]).ConvertToJSON();
        string text = CustomDisplayCharacterList.FromTaggedText("Rotator <b>cuff</b>").ConvertToJSON();
        fields.notepadData =
            new NotepadBoxData(new Vector2(300, 200), new Vector2(100, 300), false, text, CustomTextEditTags.Default).ConvertToJSON();
        int count = Any([1, 1, MostLabels]);
        var labels = new StructureTagDataList(count);
        for (int index = 0; index < count; index++)
        {
            labels.SetListData(index, new StructureTagData(AnyID(), "", random.NextSingle(), random.NextSingle()));
        }

        fields.structureTagData = labels.ConvertToJSON();
        fields.name ??= "Shoulder";
        fields.infoLink ??= "A text about it.";
    }

    private string Script(string[] commands, string end, int longest)
    {
        // One or two items over and over, or all kinds in turn; for the same structure, for any, or for all in their order.
        string[] chosen = random.Next(3) == 0 ? commands : random.GetItems(commands, random.Next(1, 3));
        int way = random.Next(3);
        string target = AnyTarget();
        var script = new StringBuilder();
        int count = Any([3, 50, 1000, 19_000, 40_000]);
        string[] numbers = random.GetItems(Numbers, 3);
        for (int i = 0; i < count && script.Length < longest - 100; i++)
        {
            string command = chosen[i % chosen.Length];
            target = way == 0 ? target : way == 1 ? AnyTarget() : "~" + known.Structures[i / chosen.Length % known.Structures.Length];
            bool takesNumbers = command is "_" or "((((" or "(((" or ")" or "cameraMove" or "rotate" or "limitcamera" or "arconfig";

            // The short forms of older links stand for a command with its "~".
            bool isWrittenOut = commands == Commands || command.StartsWith('{');
            string arguments = takesNumbers ? string.Join('|', random.GetItems(numbers, 7)) : isWrittenOut ? target : target.TrimStart('~');
            script.Append(commands == Commands ? $"{{0|{(takesNumbers ? "1" : "")}|{command}|" : command).Append(arguments).Append(end);
        }

        Story += $" {count} times {string.Join(", ", chosen.Take(3))} {(way == 2 ? "all" : target)}";
        return script.ToString();
    }

    private string AnyID() => Any(known.Structures);

    /// <summary>By its ID or, like the root of a scene, by a name that has none.</summary>
    private string AnyTarget() => random.Next(6) == 0 && RootNames is { Length: > 0 } names ? Any(names)
        : "~" + (random.Next(3) == 0 ? Any(known.Structures.Take(MostGroups)) : AnyID());

    /// <summary>What is done to every member of that name, as far as the given part of the whole.</summary>
    private Func<int, Func<JsonNode?, JsonNode?>> Swelling(string name)
    {
        (string number, string letters) = (Any(Numbers), Any(Letters));
        int length = Any([200, 30_000, 30_000, 500_000]), count = Any([60, 2000, 2000, 20_000]);
        (bool isSame, bool goesOn) = (random.Next(3) == 0, random.Next(3) == 0);
        string? script = name.Contains("imeline") ? Script(Commands, "}", 500_000) : null;
        Story += $"; {name}: {number}, {letters.Trim()} * {length}, [{count}{(isSame ? " same" : "")}]";
        return part =>
        {
            int room = LongestRecord;
            return value => value switch
            {
                JsonArray { Count: > 0 } elements => Repeated(elements, part, ref room),
                JsonObject => Renamed(value, 0),
                _ when value?.GetValueKind() is JsonValueKind.Number => Json.Parse(number) ?? number,
                _ when value?.GetValueKind() is JsonValueKind.True => false,
                _ when room < length => value?.DeepClone(),
                _ when script is not null => Counted(script[..(script.LastIndexOf('}', (script.Length - 1) / part) + 1)], ref room),
                _ => Counted(Longer(value.Text() ?? "", letters, length / part, isSame, goesOn), ref room),
            };
        };

        JsonArray Repeated(JsonArray elements, int part, ref int room)
        {
            int size = elements.ToText().Length / elements.Count;
            int times = Math.Clamp(count / part, 1, Math.Max(1, room / size));
            room -= times * size;
            return [.. Enumerable.Range(0, times).Select(index =>
                isSame ? elements[index % elements.Count]?.DeepClone() : Renamed(elements[index % elements.Count], index))];
        }

        static string Counted(string text, ref int room)
        {
            room -= text.Length;
            return text;
        }
    }

    /// <summary>A text that names a structure names many, and one that is to be read as something still can be.</summary>
    private string Longer(string text, string letters, int length, bool isSame, bool goesOn)
    {
        string words = string.Concat(Enumerable.Repeat(letters, Math.Max(1, length / letters.Length)));
        if (StructureID().Match(text) is not { Success: true, Value: var id } || known.KindOf(id) is not { } kind)
        {
            return goesOn ? text + words : words;
        }

        int count = Math.Max(1, length / (id.Length + 1));
        string many = string.Join('|', Enumerable.Range(0, count).Select(index => kind[isSame ? 0 : index % kind.Length]));
        return StructureID().Replace(text, many, count: 1);
    }

    /// <summary>With each name that the pack knows replaced by one of its kind.</summary>
    private JsonNode? Renamed(JsonNode? node, int place) => node switch
    {
        JsonObject members => new JsonObject(members.Select(member => KeyValuePair.Create(member.Key, Renamed(member.Value, place)))),
        JsonArray elements => new JsonArray([.. elements.Select(element => Renamed(element, place))]),
        _ => known.KindOf(node.Text()) is { } kind ? kind[place % kind.Length] : node?.DeepClone(),
    };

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

    [GeneratedRegex(@"\d{6,}")]
    private static partial Regex StructureID();

    private T Any<T>(IEnumerable<T> choices)
    {
        T[] all = [.. choices];
        return all[random.Next(all.Length)];
    }
}
