namespace Orvalis.UI;

/// <summary>The few kinds of type that the interface is set in. Vary one with <c>with</c>.</summary>
/// <param name="Size">In canvas units.</param>
public sealed record TextStyle(int Size, int Weight = Font.Regular)
{
    public const int Medium = 500;
    public const int SemiBold = 600;

    /// <summary>Under an icon; nothing is smaller.</summary>
    public static readonly TextStyle Caption = new(22, Medium) { Alignment = Alignment.MiddleCenter, Wraps = false };

    /// <summary>Running text.</summary>
    public static readonly TextStyle Body = new(26)
    {
        Alignment = Alignment.UpperLeft,
        LineSpacing = 1.5f / Font.LineHeight,
    };

    public static readonly TextStyle Row = new(28);
    public static readonly TextStyle PanelTitle = new(28, SemiBold) { Wraps = false };
    public static readonly TextStyle Heading = new(34, SemiBold);
    public static readonly TextStyle StructureName = new(40, SemiBold);
    public static readonly TextStyle Latin = new(28) { IsSerifItalic = true };
    public static readonly TextStyle QuizPrompt = new(42, Font.Bold);

    private const float GreatestTitleGrowth = 1.2f;

    public Alignment Alignment { get; init; } = Alignment.MiddleLeft;

    public float LineSpacing { get; init; } = 1;

    /// <summary>Text that does not wrap shrinks a little for lack of room, and then ends in "…".</summary>
    public bool Wraps { get; init; } = true;

    /// <summary>A line that lacks the room for the user's size shrinks back towards its own.</summary>
    public bool FollowsFontSize { get; init; } = true;

    /// <summary>For Latin names, which are the same in every language.</summary>
    public bool IsSerifItalic { get; init; }

    public TextStyle Centred => this with { Alignment = Alignment.MiddleCenter };

    public TextStyle OneLine => this with { Wraps = false };

    /// <summary>What is large already follows the user's text size only some way, or it would dwarf the rest.</summary>
    public static float TitleSize(int size) =>
        Math.Min(UniversalAppMaster.GetAppSettingScaledFontSize(size), size * GreatestTitleGrowth);
}
