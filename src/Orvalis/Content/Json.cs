using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Orvalis.Content;

/// <summary>Reads and writes JSON documents. Nothing here throws: the text may come from a share link.</summary>
public static class Json
{
    /// <summary>Deep enough for twenty levels of subviews, shallow enough for code that walks them by recursion.</summary>
    public const int MaxDepth = 64;

    private const int LargestSpareBuffer = 16_000_000;

    /// <summary>Left by the last text. A view with a long note takes megabytes, and is written again at every key.</summary>
    [ThreadStatic]
    private static ArrayBufferWriter<byte>? spareBuffer;

    /// <summary>
    /// The document, or null with a log line when the text is not JSON. A byte-order mark is skipped,
    /// and of two members with one name the later value counts.
    /// </summary>
    public static JsonNode? Parse(string? text, string source = "JSON text")
    {
        try
        {
            var options = new JsonReaderOptions { MaxDepth = MaxDepth, AllowTrailingCommas = true };
            var reader = new Utf8JsonReader(Encoding.UTF8.GetBytes((text ?? "").TrimStart('\uFEFF')), options);
            reader.Read();
            JsonNode? document = ReadValue(ref reader);

            // Reading on refuses anything that follows the value.
            reader.Read();
            return document;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            Log.Error($"Cannot read {source}: {error.Message}");
            return null;
        }
    }

    /// <summary>As <see cref="Parse"/>, for a text that has to be an object.</summary>
    public static JsonObject? ParseObject(string? text, string source = "JSON text")
    {
        JsonNode? document = Parse(text, source);
        if (document is JsonArray or JsonValue)
        {
            Log.Error($"Cannot read {source}: it is not a JSON object.");
        }

        return document as JsonObject;
    }

    /// <summary>Compact text, members in their order, letters of all scripts as they are.</summary>
    public static string ToText(this JsonNode node) => Write(json => node.WriteTo(json), Encoding.UTF8.GetString);

    /// <param name="use">Makes the result from the bytes, which are lent to it.</param>
    public static T Write<T>(Action<Utf8JsonWriter> write, Func<ReadOnlySpan<byte>, T> use)
    {
        // Part of a text may be written as a text of its own meanwhile.
        ArrayBufferWriter<byte> buffer = spareBuffer ?? new();
        spareBuffer = null;
        buffer.ResetWrittenCount();
        using (var writer = new Utf8JsonWriter(buffer, new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
        {
            write(writer);
        }

        T result = use(buffer.WrittenSpan);
        spareBuffer = buffer.Capacity <= LargestSpareBuffer ? buffer : null;
        return result;
    }

    /// <summary>The member's value; null when it is absent, is null, or the node is no object.</summary>
    public static JsonNode? Member(this JsonNode? node, string name) => (node as JsonObject)?[name];

    public static void WriteObjects<T>(this Utf8JsonWriter json, string name, IEnumerable<T> items, Action<T> writeMembers)
    {
        json.WriteStartArray(name);
        foreach (T item in items)
        {
            json.WriteStartObject();
            writeMembers(item);
            json.WriteEndObject();
        }

        json.WriteEndArray();
    }

    /// <summary>True also for a member whose value is null.</summary>
    public static bool Has(this JsonNode? node, string name) => node is JsonObject members && members.ContainsKey(name);

    /// <summary>The elements of an array; none for anything else.</summary>
    public static IEnumerable<JsonNode?> Elements(this JsonNode? node) => node as JsonArray ?? [];

    /// <summary>A string's content, a number's digits, "True" or "False"; empty for an object or array; null for null.</summary>
    public static string? Text(this JsonNode? node) => node?.GetValueKind() switch
    {
        null or JsonValueKind.Null => null,
        JsonValueKind.String => node.AsValue().TryGetValue(out string? text) ? text : node.ToString(),
        JsonValueKind.Number => node.ToText(),
        JsonValueKind.True => bool.TrueString,
        JsonValueKind.False => bool.FalseString,
        _ => "",
    };

    /// <summary>"true" in any letter case, blanks around it ignored. Anything else is false.</summary>
    public static bool IsTrue(string? text) => bool.TryParse(text, out bool value) && value;

    // The library's own tree is built lazily and throws at a repeated name only when someone looks, long after parsing.
    private static JsonNode? ReadValue(ref Utf8JsonReader reader) => reader.TokenType switch
    {
        JsonTokenType.StartObject => ReadObject(ref reader),
        JsonTokenType.StartArray => ReadArray(ref reader),
        JsonTokenType.String => JsonValue.Create(reader.GetString()),
        JsonTokenType.Number => JsonValue.Create(JsonElement.ParseValue(ref reader)),
        JsonTokenType.True or JsonTokenType.False => JsonValue.Create(reader.GetBoolean()),
        _ => null,
    };

    private static JsonObject ReadObject(ref Utf8JsonReader reader)
    {
        var members = new JsonObject();
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            string name = reader.GetString()!;
            reader.Read();
            members[name] = ReadValue(ref reader);
        }

        return members;
    }

    private static JsonArray ReadArray(ref Utf8JsonReader reader)
    {
        var elements = new JsonArray();
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
        {
            elements.Add(ReadValue(ref reader));
        }

        return elements;
    }
}
