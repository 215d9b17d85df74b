using System.Text;
using System.Text.Json;

namespace Orvalis.Drawing;

/// <summary>
/// Reads and writes drawings and notes. They are stored after every stroke and key and hold tens of thousands of values,
/// so no tree of nodes is built. A member that is missing or of the wrong kind reads as zero, false or empty.
/// </summary>
internal static class DrawingJson
{
    /// <summary>No pixel and no place in the scene is further out; sums of such numbers stay finite.</summary>
    private const float Largest = 1e6f;

    /// <summary>None, with a line in the log, for a text that is no JSON object.</summary>
    public static T? Read<T>(string? text, Func<JsonElement, T> read, bool logsFailure = true)
        where T : class
    {
        try
        {
            using var document = JsonDocument.Parse(text ?? "");
            return document.RootElement.ValueKind == JsonValueKind.Object
                ? read(document.RootElement)
                : throw new JsonException("It is not a JSON object.");
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or ArgumentException)
        {
            if (logsFailure)
            {
                Log.Warning($"Cannot read {typeof(T).Name}: {error.Message}");
            }

            return null;
        }
    }

    /// <summary>The text of one object with these members.</summary>
    public static string Write(Action<Utf8JsonWriter> writeMembers) =>
        Json.Write(json => WriteWhole(json, writeMembers), Encoding.UTF8.GetString);

    /// <inheritdoc cref="Write"/>
    public static byte[] WriteBytes(Action<Utf8JsonWriter> writeMembers) =>
        Json.Write(json => WriteWhole(json, writeMembers), bytes => bytes.ToArray());

    public static JsonElement MemberOf(this JsonElement json, string name) =>
        json.ValueKind == JsonValueKind.Object && json.TryGetProperty(name, out JsonElement value) ? value : default;

    public static string TextOf(this JsonElement json, string name, string fallback = "") =>
        json.MemberOf(name) is { ValueKind: JsonValueKind.String } value ? value.GetString()! : fallback;

    public static bool FlagOf(this JsonElement json, string name) => json.MemberOf(name).ValueKind == JsonValueKind.True;

    public static float NumberOf(this JsonElement json, string name, float fallback = 0) =>
        json.MemberOf(name) is { ValueKind: JsonValueKind.Number } value && value.TryGetSingle(out float number)
            ? Math.Clamp(number, -Largest, Largest)
            : fallback;

    public static Vector3 VectorOf(this JsonElement json, string name) => json.MemberOf(name).AsVector();

    public static Vector3 AsVector(this JsonElement json) => new(json.NumberOf("x"), json.NumberOf("y"), json.NumberOf("z"));

    /// <summary>What lies beyond <paramref name="most"/> elements can only be meant to bring the program to a halt.</summary>
    public static List<T> ListOf<T>(this JsonElement json, string name, int most, Func<JsonElement, T> read) =>
        json.MemberOf(name) is { ValueKind: JsonValueKind.Array } list ? [.. list.EnumerateArray().Take(most).Select(read)] : [];

    public static void WriteVector(this Utf8JsonWriter json, string name, Vector3 value) => json.WriteObject(name, _ =>
    {
        json.WriteNumber("x", value.X);
        json.WriteNumber("y", value.Y);
        json.WriteNumber("z", value.Z);
    });

    public static void WriteObject(this Utf8JsonWriter json, string name, Action<Utf8JsonWriter> writeMembers)
    {
        json.WriteStartObject(name);
        writeMembers(json);
        json.WriteEndObject();
    }

    private static void WriteWhole(Utf8JsonWriter json, Action<Utf8JsonWriter> writeMembers)
    {
        json.WriteStartObject();
        writeMembers(json);
        json.WriteEndObject();
    }
}
