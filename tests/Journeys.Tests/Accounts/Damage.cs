/*
 * Makes broken variants of texts and JSON for tests. Inside walks down one random path and spoils
 * the place where it ends, through Text for strings and Any for the rest. The choices come from
 * the caller's Random, so an equal seed and input repeat the damage.
 */
using System.Text.Json.Nodes;

namespace Journeys.Tests.Accounts;

/// <summary>Spoils texts and records in the ways that accident and malice do.</summary>
internal static class Damage
{
    private static readonly string[] Values =
    [
        "null", "-1", "1e39", "2147483647", "true", "[]", "{}", "[null,[{}]]", "\"\"", "\"../../outside\"", "\"/etc/passwd\"",
        "\"{0||zoom|}{{\"", "\"<size=99999><b\"", "\"user not found\"", "\"NaN\"", $"\"{new string('W', 20_000)}\"",
    ];

    public static JsonNode? Any(Random random) => JsonNode.Parse(Values[random.Next(Values.Length)]);

    /// <summary>
    /// Cuts off, inserts or removes at a random place. For "abcdef" and place 4 that leaves "abcd",
    /// puts a value before "ef", or removes at most the last two characters, however many were
    /// drawn.
    /// </summary>
    public static string Text(string text, Random random)
    {
        int at = random.Next(text.Length + 1);
        return random.Next(3) switch
        {
            0 => text[..at],
            1 => text.Insert(at, Values[random.Next(Values.Length)].Trim('"')),
            _ => text.Remove(at, Math.Min(random.Next(1, 6), text.Length - at)),
        };
    }

    /// <summary>One place at any depth, also within texts that are JSON themselves.</summary>
    public static JsonNode? Inside(JsonNode? node, Random random)
    {
        // One time in twelve the walk stops here and the whole node is replaced, as are nulls,
        // numbers and empty containers.
        switch (random.Next(12) == 0 ? null : node)
        {
            case JsonObject { Count: > 0 } members:
                // The longer a member, the more there is in it to break.
                string name =
                    members.MaxBy(member => random.NextDouble() * Math.Log(2 + (member.Value?.ToJsonString().Length ?? 0))).Key;
                // Cloned because a JsonNode can have only one parent, and assigning one that is
                // still attached throws.
                members[name] = Inside(members[name]?.DeepClone(), random);
                return members;
            case JsonArray { Count: > 0 } elements:
                int index = random.Next(elements.Count);
                elements[index] = Inside(elements[index]?.DeepClone(), random);
                return elements;
            case JsonValue value when value.TryGetValue(out string? text) && text.Length > 0:
                return text.StartsWith("{\"", StringComparison.Ordinal) ? Inside(JsonNode.Parse(text), random)?.ToJsonString()
                    : Text(text, random);
            default:
                return Any(random);
        }
    }
}
