/*
 * Splits the command line between the authoring tool and the application. Parse takes the tool's
 * own options out of a working list, and whatever remains goes to CommandLine.Parse, whose result
 * is kept in Shared. Combinations are checked only after everything has been read, and mistakes
 * leave as a FormatException.
 */
using Orvalis.Desktop;

namespace Orvalis.Authoring;

/// <summary>What the tool's command line asks for. The options that it shares with the application mean the same.</summary>
public sealed record AuthoringOptions
{
    public const string Usage = """
        Orvalis authoring: batch jobs on the content service. With no service set, they work on a stand-in and a sample.

          --settings FILE      the service and the project; authoring.json in the data folder unless named
          --test-scene VIEWS   open the application in place of the tool; "q" photographs these views (IDs between commas)
          --widen FACTOR       in the test scene, draw through the off-centre projection with this factor
          --matcap             in the test scene, swap the body's materials for matcap copies
          --language, --theme, --size, --log, --content, --data    as for the application
        """;

    public CommandLine Shared { get; private init; } = new();

    /// <summary>
    /// Null when not named; the caller then looks for authoring.json in DataFolder.
    /// </summary>
    public string? SettingsFile { get; private init; }

    /// <summary>None unless the test scene is asked for.</summary>
    public string[]? Views { get; private init; }

    /// <summary>
    /// Null leaves the factor unset; otherwise finite and above 0, as FactorOf sees to.
    /// </summary>
    public float? Widening { get; private init; }

    public bool SwapsMaterials { get; private init; }

    /// <summary>The tool keeps apart from the application, so that it never touches a user's work or settings.</summary>
    public string DataFolder =>
        Path.GetFullPath(Shared.Start.DataFolder ?? Stage.Storage.DataFolder.StandardFor("Orvalis Authoring"));

    /// <exception cref="FormatException">With a sentence for the user.</exception>
    public static AuthoringOptions Parse(IEnumerable<string> arguments)
    {
        // A copy, because Take and Remove shorten it. The word --authoring is dropped wherever it
        // stands.
        List<string> rest = [.. arguments.Where(argument => argument != "--authoring")];
        string? Take(string name)
        {
            int at = rest.IndexOf(name);
            if (at < 0)
            {
                return null;
            }

            string value = rest.ElementAtOrDefault(at + 1) ?? throw new FormatException($"{name} needs a value.");
            // Name and value go together, so that CommandLine.Parse meets neither. Only the first
            // occurrence is taken; a second one stays in the list.
            rest.RemoveRange(at, 2);
            return value;
        }

        // The order matters: initializers run from top to bottom, and Shared must come last to get
        // only the leftovers. From "--widen 2 --matcap --theme X", it is given "--theme X".
        var options = new AuthoringOptions
        {
            SettingsFile = Take("--settings"),
            Views = Take("--test-scene")?.Split(','),
            Widening = Take("--widen") is { } text ? FactorOf(text) : null,
            SwapsMaterials = rest.Remove("--matcap"),
            Shared = CommandLine.Parse(rest),
        };
        // The first matching arm wins, so a missing test scene is reported before a missing
        // settings file.
        return options switch
        {
            { Views: null } and ({ Widening: not null } or { SwapsMaterials: true } or { Shared.Start.Phone: true }) =>
                throw new FormatException("--widen, --matcap and --phone need a --test-scene."),
            { SettingsFile: { } file } when !File.Exists(file) => throw new FormatException($"There is no file {file}."),
            _ => options,
        };
    }

    /// <summary>
    /// Infinity parses as a number and is above 0, hence the extra test; NaN already fails the
    /// comparison.
    /// </summary>
    private static float FactorOf(string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out float factor) && factor > 0 && float.IsFinite(factor)
            ? factor
            : throw new FormatException("--widen takes a number above 0.");
}
