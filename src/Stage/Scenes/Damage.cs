using System.Text.Json;

namespace Stage.Scenes;

/// <summary>Tells the failures that come from what a scene file holds, and puts them into words for its author.</summary>
internal static class Damage
{
    public static bool Is(Exception error) => error is InvalidDataException or JsonException or IOException
        or UnauthorizedAccessException or ArgumentException or InvalidOperationException or KeyNotFoundException
        or IndexOutOfRangeException or FormatException or OverflowException;

    public static string Describe(Exception error) => error switch
    {
        IndexOutOfRangeException or ArgumentOutOfRangeException => "it points to something that is not in the file",
        InvalidOperationException or KeyNotFoundException or FormatException or OverflowException =>
            "a value in its description is missing or of the wrong kind",
        JsonException => "its description is not valid JSON",
        OutOfMemoryException => "it needs more memory than this machine has",
        _ => error.Message,
    };
}
