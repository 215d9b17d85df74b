/*
 * Shows a single trouble screen above everything else, with a title, advice, the subject and a
 * quit button. Startup and SystemLoader call Show when something is missing, damaged or slow, and
 * Hide when the start moves on. Show replaces a screen about another trouble, and OnCreate then
 * builds the new one from code, with texts from StartTroubleTexts.
 */
namespace Orvalis.App;

/// <summary>
/// Stands in the loading screen's place while the start cannot go on: it says why and offers to quit. It has its own
/// canvas, colours and texts, because it must work without any content.
/// </summary>
public sealed class StartTrouble : Component
{
    private const float ColumnWidth = 1040;

    private static readonly Color Accent = Color.FromBytes(0, 111, 136);

    private CanvasRoot canvas = null!;

    /// <summary>None while nothing is wrong.</summary>
    public static StartTrouble? Shown
    {
        get => field.OrNull();
        private set;
    }

    public StartProblem Problem { get; private init; }

    /// <summary>The file, folder or ready flag in question.</summary>
    public string Subject { get; private init; } = "";

    public static void Show(StartProblem problem, string subject)
    {
        // Callers repeat the same trouble, Startup every quarter of a second, so an unchanged one
        // must neither rebuild the screen nor log again.
        if (Shown is { } shown && (shown.Problem, shown.Subject) == (problem, subject))
        {
            return;
        }

        Hide();
        // The log gets the English title whatever language the screen uses.
        Log.Error($"{StartTroubleTexts.In("en").Title(problem)}: {subject}");
        // Problem and Subject are set before the component is added, since OnCreate builds its
        // texts from them.
        Shown = new SceneObject("Start Trouble").Add(new StartTrouble { Problem = problem, Subject = subject });
    }

    public static void Hide() => Shown?.Owner.Destroy();

    protected override void OnCreate()
    {
        string language = LocalizationManager.LanguageAtStart;
        StartTroubleTexts texts = StartTroubleTexts.In(language);
        Font font = Font.Default with { Language = language };
        bool isDark = Theme.Current == Theme.Black;
        Color ink = isDark ? Color.FromBytes(220, 230, 234) : Color.FromBytes(22, 37, 44);

        canvas = Owner.Add<CanvasRoot>(root => root.SortOrder = int.MaxValue);
        var backdrop = new SceneObject("Backdrop", Owner);
        backdrop.Rect.Stretch();
        backdrop.Add<Image>().Color = Theme.Background(Theme.Current)!.Value;

        var column = new SceneObject("Column", Owner);
        // The height of zero is only a start: the content fitter sets it from the texts, which
        // differ in length by language.
        column.Rect.Place(new Vector2(0.5f), Vector2.Zero, new Vector2(ColumnWidth, 0));
        column.Add(new ColumnLayout { Spacing = 32, ChildAlignment = Alignment.MiddleCenter });
        column.Add(new ContentFitter { Vertical = Fit.Preferred });
        AddText(column, texts.Title(Problem), font with { Weight = 600 }, 48, ink);
        AddText(column, texts.Advice(Problem), font, 30, ink);
        AddText(column, Subject, font, 26, ink.WithAlpha(0.7f));

        var quit = new SceneObject("Quit", column);
        quit.Add(new LayoutElement { PreferredWidth = 320, PreferredHeight = 92 });
        quit.Add(new Image { Color = Accent, Radii = 14 });
        quit.Add<Button>().Clicked += () => Host.Quit(1);
        AddText(quit, texts.Quit, font with { Weight = 600 }, 30, Color.White).Rect.Stretch();
        // OnUpdate sets the scale, so calling it here gives the new canvas its scale without
        // waiting for the next update.
        OnUpdate();
    }

    /// <summary>
    /// The tighter side decides. At 1920 by 1080 the height gives 0.77 and the width 1.69, so 0.77
    /// is used; the added 96 leaves a margin of 48 units on either side of the column.
    /// </summary>
    protected override void OnUpdate() => canvas.ScaleFactor = Math.Min(Screen.Height / 1400f, Screen.Width / (ColumnWidth + 96));

    private static Text AddText(SceneObject parent, string text, Font font, float size, Color color) =>
        new SceneObject("Text", parent).Add(new Text
        {
            Value = text,
            Font = font,
            FontSize = size,
            Color = color,
            Alignment = Alignment.MiddleCenter,
            RichText = false,
        });
}
