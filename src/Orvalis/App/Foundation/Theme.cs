namespace Orvalis.App;

/// <summary>The three background themes, by the names under which the choice is stored.</summary>
public static class Theme
{
    public const string White = "white";
    public const string Grey = "grey";
    public const string Black = "black";
    public const string SettingKey = "switchBackground";

    static Theme() => World.Cleared += () => Changed = null;

    /// <summary>Where a panel hangs its <c>UpdateColors</c>. One that can be destroyed takes it off again.</summary>
    public static event Action<string>? Changed;

    public static IReadOnlyList<string> All { get; } = [White, Grey, Black];

    /// <summary>The stored choice; white when it is missing or unknown.</summary>
    public static string Current => Settings.GetText(SettingKey, White) is var stored && All.Contains(stored) ? stored : White;

    /// <summary>Has the panels take a theme.</summary>
    public static void Announce(string theme) => Changed?.Invoke(theme);

    /// <summary>What completes a colour stem such as "systems_bg_"; nothing for an unknown theme.</summary>
    public static string Digit(string theme) => theme switch
    {
        White => "1",
        Black => "2",
        Grey => "3",
        _ => "",
    };

    /// <summary>The colour behind the body; none for an unknown theme.</summary>
    public static Color? Background(string theme) => theme switch
    {
        White => Color.White,
        Grey => Color.FromBytes(222, 222, 222),
        Black => Color.Black,
        _ => null,
    };
}
