/*
 * Turns the settings into JSON and back, and copes with a file that is missing or damaged. Write
 * builds the whole text in memory before SafeFile gets it; Read tries the file, then its backup,
 * and puts a damaged file aside. A value's type follows from the section it stands in, so
 * WriteSection and TryRead have to agree on names and forms. Nothing here locks: Settings calls
 * Read and Write while it holds its disk lock.
 */
using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Stage.Storage;

/// <summary>The settings on disk: one JSON object for each type of value, and beside it the version before.</summary>
internal sealed class SettingsFile(string path)
{
    /// <summary>
    /// These names are the file format: after a change, TryRead misses the section in files already
    /// written and rejects them whole.
    /// </summary>
    private const string Integers = "integers";
    private const string Floats = "floats";
    private const string Texts = "texts";

    /// <summary>
    /// The writer borrows room for six times as many characters as it is given at once, and each thread that has saved keeps it.
    /// Texts may have a million.
    /// </summary>
    private const int LongestPiece = 4096;

    private string BackupPath => path + ".bak";

    public Dictionary<string, object> Read()
    {
        if (TryRead(path, out string? fault) is { } values)
        {
            return values;
        }

        // The backup is also tried when the file is merely missing, which leaves the fault null
        // and so logs and moves nothing.
        Dictionary<string, object>? earlier = TryRead(BackupPath, out _);
        if (fault is not null)
        {
            string instead = earlier is null ? "the defaults are used" : "the version before it is used";
            // KeepAside moves the file while this message is put together, so without the line the
            // file would stay where it is.
            Log.Error($"The settings in {path} cannot be read ({fault}); {KeepAside()} and {instead}.");
        }

        return earlier ?? [];
    }

    public bool Write(IEnumerable<KeyValuePair<string, object>> values)
    {
        var bytes = new MemoryStream();
        var style = new JsonWriterOptions { Indented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
        // Disposing the writer flushes its last bytes into the stream, so the block has to end
        // before ToArray.
        using (var json = new Utf8JsonWriter(bytes, style))
        {
            KeyValuePair<string, object>[] sorted = [.. values.OrderBy(entry => entry.Key, StringComparer.Ordinal)];
            json.WriteStartObject();
            WriteSection<int>(json, Integers, sorted, json.WriteNumber);
            WriteSection<float>(json, Floats, sorted, (key, value) => WriteFloat(json, key, value));
            WriteSection<string>(json, Texts, sorted, (key, value) => WriteText(json, key, value));
            json.WriteEndObject();
        }

        try
        {
            SafeFile.Write(path, bytes.ToArray(), BackupPath);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Once(LogLevel.Error, $"The settings cannot be written to {path}: {error.Message}");
            return false;
        }
    }

    private static void WriteSection<T>(
        Utf8JsonWriter json, string name, KeyValuePair<string, object>[] all, Action<string, T> write)
    {
        json.WriteStartObject(name);
        foreach ((string key, object value) in all)
        {
            if (value is T typed)
            {
                write(key, typed);
            }
        }

        json.WriteEndObject();
    }

    private static void WriteText(Utf8JsonWriter json, string key, string value)
    {
        json.WritePropertyName(key);
        int written = 0;
        // The loop leaves 1 to 4096 characters for the final segment: 10000 go as 4096, 4096 and
        // 1808. An empty text skips it and still gets its closing segment.
        for (; value.Length - written > LongestPiece; written += LongestPiece)
        {
            json.WriteStringValueSegment(value.AsSpan(written, LongestPiece), isFinalSegment: false);
        }

        json.WriteStringValueSegment(value.AsSpan(written), isFinalSegment: true);
    }

    private static void WriteFloat(Utf8JsonWriter json, string key, float value)
    {
        if (float.IsFinite(value))
        {
            json.WriteNumber(key, value);
            return;
        }

        // JSON has no number for NaN or the infinities and WriteNumber throws on them, so they go
        // as strings, which TryRead parses in the same culture.
        json.WriteString(key, value.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>
    /// Null without a fault means no file, null with one a file that cannot be used. One bad entry
    /// or absent section rejects it all, so half-filled values never get out.
    /// </summary>
    private static Dictionary<string, object>? TryRead(string file, out string? fault)
    {
        fault = null;
        if (!File.Exists(file))
        {
            return null;
        }

        try
        {
            using var document = JsonDocument.Parse(File.ReadAllText(file));
            Dictionary<string, object> values = [];
            ReadSection(Integers, value => value.GetInt32());
            // ToString gives the digits of a number and the content of a string, so 1.5 and "NaN"
            // take the same way.
            ReadSection(Floats, value => float.Parse(value.ToString(), CultureInfo.InvariantCulture));
            ReadSection(Texts, value => value.GetString() ?? "");
            return values;

            void ReadSection(string name, Func<JsonElement, object> read)
            {
                foreach (JsonProperty entry in document.RootElement.GetProperty(name).EnumerateObject())
                {
                    values[entry.Name] = read(entry.Value);
                }
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException
            or InvalidOperationException or FormatException or KeyNotFoundException)
        {
            fault = error.Message;
            return null;
        }
    }

    private string KeepAside()
    {
        string aside = path + ".broken";
        try
        {
            // An earlier file of that name is overwritten. A failed move only changes the wording,
            // and Read goes on.
            File.Move(path, aside, overwrite: true);
            return $"the file is kept as {Path.GetFileName(aside)}";
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return "the file could not be put aside";
        }
    }
}
