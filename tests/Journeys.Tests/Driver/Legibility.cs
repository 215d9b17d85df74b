namespace Journeys.Tests.Driver;

/// <summary>Checks a piece of interface as it stands: nothing is missing, cut off, broken badly or overlapping.</summary>
public static class Legibility
{
    private const float Slack = 1;
    private const float LeastFontSize = 20;
    private const float LeastPixels = 11;

    /// <param name="situation">Goes before each complaint.</param>
    /// <param name="tooLong">A text that is meant to be shortened or broken.</param>
    public static void AssertWhole(SceneObject panel, string situation = "", string? tooLong = null)
    {
        List<string> faults = [.. FaultsOf(panel, tooLong)];
        Assert.True(faults.Count == 0, $"{panel.Name} ({LocalizationManager.Language}) {situation}\n{string.Join('\n', faults)}");
    }

    public static IEnumerable<string> FaultsOf(SceneObject panel, string? tooLong = null)
    {
        var window = new Rect(0, 0, Screen.Width, Screen.Height);
        if (!IsInside(panel.Rect.ScreenRect, window, Sizes.Line * ScalingManager.ScaleFactor))
        {
            yield return "It leaves the window.";
        }

        List<Text> texts = panel.GetAllInChildren<Text>()
            .FindAll(text => text.IsRunning && text.Value != "" && !IsShutAway(text.Owner))

            // Related views scroll sideways out of the box; a journey of their own reads every name.
            .FindAll(text => text.Owner.GetInParents<Orvalis.InfoPanel.RelatedContentElement>() is null);
        foreach (Text text in texts)
        {
            if (FaultOf(text, text.Value == tooLong) is { } fault)
            {
                yield return $"\"{text.Value}\" at size {text.Layout.FontSize} {fault}.";
            }
        }

        List<SceneObject> parts =
        [
            .. texts.Select(text => text.Owner),
            .. panel.GetAllInChildren<AnimatedButton>().Select(button => button.Owner).Where(button => !IsShutAway(button)),
        ];
        foreach ((int index, SceneObject part) in parts.Index())
        {
            if (!IsInside(part.Rect.ScreenRect, FrameOf(part, panel).ScreenRect))
            {
                yield return $"{Describe(part)} sticks out.";
            }

            foreach (SceneObject other in parts.Skip(index + 1).Where(other => Collide(part, other)))
            {
                yield return $"{Describe(part)} overlaps {Describe(other)}.";
            }
        }
    }

    private static string? FaultOf(Text text, bool isTooLong) => text switch
    {
        { Value: GraphicBlocks.MissingText } => "is missing",
        { Layout.IsCut: true } when !isTooLong => "is cut",
        _ when text.Layout.FontSize < LeastFontSize && text.Layout.FontSize * ScalingManager.ScaleFactor < LeastPixels =>
            "is too small",
        _ when text.Layout.Width > text.Rect.Width + Slack || text.Layout.Height > text.Rect.Height + Slack => "spills",
        _ when !isTooLong && BreaksAWord(text) => "breaks within a word",
        _ => null,
    };

    private static bool BreaksAWord(Text text) => text.Layout.LineStarts.Any(start =>
        start > 0 && start < text.Value.Length && char.IsLower(text.Value[start - 1]) && char.IsLower(text.Value[start]));

    /// <summary>In a section or drawer that is closed.</summary>
    private static bool IsShutAway(SceneObject? part) =>
        part is not null && ((part.Get<Mask>() is not null && part.Rect.Height < Slack) || IsShutAway(part.Parent));

    /// <summary>What has to hold it: a text its button, else what scrolls with it, else the panel.</summary>
    private static CanvasRect FrameOf(SceneObject part, SceneObject panel) =>
        (part.Parent?.GetInParents<AnimatedButton>()?.Owner ?? ContentAround(part) ?? panel).Rect;

    /// <summary>None for a bar that belongs to a list but stands still above it.</summary>
    private static SceneObject? ContentAround(SceneObject part) =>
        part.GetInParents<ScrollView>()?.Content.Owner is { } content && part.IsWithin(content) ? content : null;

    // A button may lie on a larger one, as long as it keeps off the texts.
    private static bool Collide(SceneObject a, SceneObject b)
    {
        (Rect first, Rect second) = (a.Rect.ScreenRect, b.Rect.ScreenRect);
        SceneObject? button = a.GetInParents<AnimatedButton>()?.Owner;
        bool isLaidOn = a.Get<Text>() is null
            ? IsInside(first, second) || IsInside(second, first)
            : a.IsWithin(b) || (b.Get<Text>() is null && button is not null && IsInside(button.Rect.ScreenRect, second));
        return !isLaidOn && ContentAround(a) == ContentAround(b)
            && first.Grown(-Slack).Overlaps(second);
    }

    private static bool IsInside(Rect inner, Rect outer, float more = 0)
    {
        Vector2 beyond = Vector2.Max(outer.Min - inner.Min, inner.Max - outer.Max);
        return Math.Max(beyond.X, beyond.Y) <= Slack + more;
    }

    private static string Describe(SceneObject part) => part.Get<Text>() is { } text ? $"\"{text.Value}\"" : part.Name;
}
