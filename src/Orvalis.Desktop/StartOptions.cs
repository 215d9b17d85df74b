using System.Globalization;

namespace Orvalis.Desktop;

/// <summary>What the command line asks for.</summary>
public sealed record StartOptions
{
    public const string Usage = """
        Orvalis: the human body in 3D.

          --view ID            open this prepared view
          --gender NAME        male or female
          --language NAME      the language of the interface
          --theme NAME         white, grey or black
          --phone              the layout of a phone
          --log                keep the log on
          --size WIDTHxHEIGHT  of the window or the picture, such as 1280x800
          --scene FILE         show any .glb file in place of the application
          --picture OUT.png    draw once without a window, write the picture and end
          --help               this text
        """;

    private const int LongestSide = 8192;

    public string? View { get; private init; }

    public string? Gender { get; private init; }

    public string? Language { get; private init; }

    public string? Theme { get; private init; }

    public bool IsPhone { get; private init; }

    public bool KeepsLog { get; private init; }

    public (int Width, int Height)? Size { get; private init; }

    public string? Scene { get; private init; }

    public string? Picture { get; private init; }

    public bool WantsHelp { get; private init; }

    /// <exception cref="FormatException">With a sentence for the user.</exception>
    public static StartOptions Parse(IEnumerable<string> arguments)
    {
        var options = new StartOptions();
        var rest = new Queue<string>(arguments);
        while (rest.TryDequeue(out string? name))
        {
            options = name switch
            {
                "--view" => options with { View = ValueOf(name, rest) },
                "--gender" => options with { Gender = ChoiceOf(name, rest, "male", "female") },
                "--language" => options with { Language = ValueOf(name, rest) },
                "--theme" => options with { Theme = ChoiceOf(name, rest, "white", "grey", "black") },
                "--phone" => options with { IsPhone = true },
                "--log" => options with { KeepsLog = true },
                "--size" => options with { Size = SizeOf(ValueOf(name, rest)) },
                "--scene" => options with { Scene = ValueOf(name, rest) },
                "--picture" => options with { Picture = ValueOf(name, rest) },
                "--help" or "-h" => options with { WantsHelp = true },
                _ => throw new FormatException($"There is no option \"{name}\"."),
            };
        }

        return options;
    }

    private static string ValueOf(string name, Queue<string> rest) =>
        rest.TryDequeue(out string? value) && value.Length > 0 && !value.StartsWith("--", StringComparison.Ordinal)
            ? value
            : throw new FormatException($"{name} needs a value.");

    private static string ChoiceOf(string name, Queue<string> rest, params string[] choices)
    {
        string value = ValueOf(name, rest).ToLowerInvariant();
        return choices.Contains(value) ? value : throw new FormatException($"{name} takes one of: {string.Join(", ", choices)}.");
    }

    private static (int, int) SizeOf(string text) =>
        text.Split('x', 'X') is [var width, var height] && SideOf(width) is int across && SideOf(height) is int down
            ? (across, down)
            : throw new FormatException($"--size takes a width and a height from 1 to {LongestSide}, such as 1280x800.");

    private static int? SideOf(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int side) && side is > 0 and <= LongestSide ? side : null;
}
