using System.Globalization;
using Orvalis.Accounts;
using Orvalis.App;
using Orvalis.Content;
using Stage.Web;

namespace Orvalis.Desktop;

/// <summary>What the command line asks for.</summary>
public sealed record CommandLine
{
    public const string Usage = """
        Orvalis: the human body in 3D.

          --view ID            open this prepared view
          --link LINK          open this share link
          --server URL         the account server, or "own" for the one on this computer; kept for later starts
          --credential TEXT    that server's client credential; ORVALIS_SERVER_CREDENTIAL will do too
          --register-links     have the system open orvalis:// links with this program and data folder, and end
          --gender NAME        male or female
          --language NAME      en, de, es, fr, it, ja or zh-Hans
          --theme NAME         white, gray or black
          --phone              the layout of a phone
          --camera room        try augmented reality in a simulated room, without a camera
          --log                print the whole log, not only warnings and errors
          --content FOLDER     the content pack, when it lies elsewhere
          --data FOLDER        where settings and your work are kept
          --size WIDTHxHEIGHT  of the window or the picture, such as 1280x800
          --scene FILE         show any .glb file in place of the application
          --picture OUT.png    draw that file once without a window, write the picture and end
          --version            which version this is
          --help               this text

        Body, language and theme are kept for later starts, as if chosen in the window. While a window is open on the
        same data folder, a second start only brings it to the front and has it open the view or link.
        """;

    private const int LongestSide = 8192;

    public StartOptions Start { get; private init; } = new();

    public (int Width, int Height)? Size { get; private init; }

    public string? Scene { get; private init; }

    public string? Picture { get; private init; }

    public bool RegistersLinks { get; private init; }

    public bool WantsHelp { get; private init; }

    public bool WantsVersion { get; private init; }

    /// <exception cref="FormatException">With a sentence for the user.</exception>
    public static CommandLine Parse(IEnumerable<string> arguments)
    {
        var options = new CommandLine();
        var rest = new Queue<string>(arguments);
        while (rest.TryDequeue(out string? name))
        {
            StartOptions start = options.Start;
            options = name switch
            {
                "--view" => options with { Start = start with { View = ValueOf(name, rest) } },
                "--link" => options with { Start = start with { Link = ValueOf(name, rest) } },
                LinkRegistration.Option => options with { Start = start with { Link = LastValue(rest) } },
                "--server" => options with { Start = start with { Server = ServerOf(name, rest) } },
                "--credential" => options with { Start = start with { Credential = ValueOf(name, rest) } },
                "--register-links" => options with { RegistersLinks = true },
                "--gender" => options with { Start = start with { Gender = ChoiceOf(name, rest, "male", "female") } },
                "--language" => options with { Start = start with { Language = ChoiceOf(name, rest, Languages.All) } },
                "--theme" => options with { Start = start with { Theme = ThemeOf(name, rest) } },
                "--phone" => options with { Start = start with { Phone = true } },
                "--camera" =>
                    options with { Start = start with { SimulatesRoom = ChoiceOf(name, rest, "room", "real") == "room" } },
                "--log" => options with { Start = start with { KeepsLog = true } },
                "--content" => options with { Start = start with { ContentFolder = ValueOf(name, rest) } },
                "--data" => options with { Start = start with { DataFolder = ValueOf(name, rest) } },
                "--size" => options with { Size = SizeOf(ValueOf(name, rest)), Start = start with { HasOwnSize = true } },
                "--scene" => options with { Scene = ValueOf(name, rest) },
                "--picture" => options with { Picture = ValueOf(name, rest) },
                "--version" => options with { WantsVersion = true },
                "--help" or "-h" => options with { WantsHelp = true },
                _ => throw new FormatException($"There is no option \"{name}\"."),
            };
        }

        if (options.Start is { Server: not null, Credential: null })
        {
            options = options with
            {
                Start = options.Start with { Credential = Environment.GetEnvironmentVariable("ORVALIS_SERVER_CREDENTIAL") },
            };
        }

        return options is { Picture: not null, Scene: null } ? throw new FormatException("--picture needs a --scene.") : options;
    }

    private static string ValueOf(string name, Queue<string> rest) =>
        rest.TryDequeue(out string? value) && value.Length > 0 && !value.StartsWith("--", StringComparison.Ordinal)
            ? value
            : throw new FormatException($"{name} needs a value.");

    private static string? LastValue(Queue<string> rest)
    {
        rest.TryDequeue(out string? value);
        rest.Clear();
        return value;
    }

    private static string ServerOf(string name, Queue<string> rest) =>
        ValueOf(name, rest) is var root && (root == ServerAddress.Own || WebExchange.IsAllowed(root))
            ? root
            : throw new FormatException($"{name} takes an https address, an http address on this computer, or \"own\".");

    private static string ChoiceOf(string name, Queue<string> rest, params IReadOnlyList<string> choices)
    {
        string value = ValueOf(name, rest);
        return choices.FirstOrDefault(choice => choice.Equals(value, StringComparison.OrdinalIgnoreCase))
            ?? throw new FormatException($"{name} takes one of: {string.Join(", ", choices)}.");
    }

    private static string ThemeOf(string name, Queue<string> rest) =>
        ChoiceOf(name, rest, [.. Theme.All, "gray"]) is var theme && theme == "gray" ? Theme.Grey : theme;

    private static (int, int) SizeOf(string text) =>
        text.Split('x', 'X') is [var width, var height] && SideOf(width) is int across && SideOf(height) is int down
            ? (across, down)
            : throw new FormatException($"--size takes a width and a height from 1 to {LongestSide}, such as 1280x800.");

    private static int? SideOf(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int side) && side is > 0 and <= LongestSide
            ? side
            : null;
}
