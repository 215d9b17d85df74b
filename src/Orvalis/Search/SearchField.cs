using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>The round field of a search, with a magnifier before the words and a button that clears them.</summary>
public sealed class SearchField : InputField
{
    public const float Height = 84;

    /// <summary>Longer than any name; a whole page pasted by mistake is cut.</summary>
    private const int MostCharacters = 160;

    private static readonly TextStyle Style = TextStyle.Row with { Size = 32 };

    public AnimatedButton clearButton { get; private set; } = null!;

    /// <summary>As the last frame ended. This frame's Escape was then meant for the half-composed word, and is spent.</summary>
    public bool WasComposing { get; private set; }

    public static SearchField AddTo(SceneObject parent, string hintID)
    {
        const float Side = 80;
        SceneObject frame = parent.Box("Search Field").Sized(height: Height).Grow();
        frame.Fill(ListTones.Row, CornerRadii.Full);
        frame.Add(new KestruneImageCS { IsOutline = true, BorderWidth = Sizes.Line, Radii = CornerRadii.Full }).Toned(Tone.Quiet);
        CanvasRect glass = frame.Icon("search", Sizes.SmallIcon, ListTones.Icon).Rect;
        glass.Place(new Vector2(0, 0.5f), new Vector2(Space.Large, 0), glass.Size);

        SceneObject area = frame.Box("Text Area").Rect.Stretch(Side, Space.Tight, Side, Space.Tight).Owner.Add<Mask>().Owner;
        Text hint = area.Label(hintID, Style.OneLine, Tone.Quiet, "Placeholder");
        Text words = area.Words("Text", Style);
        hint.Rect.Stretch();
        words.Rect.Stretch();
        words.RichText = false;

        SearchField field =
            frame.Add(new SearchField { TextComponent = words, Placeholder = hint, CharacterLimit = MostCharacters });
        field.Colors = ColorBlock.Untinted;
        field.ColorCaret();
        frame.Add<FocusRing>();

        AnimatedButton clear = field.clearButton = frame.IconButton("Clear", "close", Space.Wide).Rounded(CornerRadii.Full);
        clear.Owner.Rect.Place(new Vector2(1, 0.5f), new Vector2(-Space.Small, 0), new Vector2(Sizes.Pressable));
        clear.Owner.SetActive(false);

        // Tab leads on to the results at once: to type over the words is as short a way.
        clear.button.TakesFocus = false;
        return field;
    }

    /// <summary>The button that leaves a search, to stand beside its field.</summary>
    public static AnimatedButton AddCancelButton(SceneObject parent) =>
        parent.TextButton("Cancel", "cancel", null, ButtonLook.Plain with { Ink = Tone.Emphasis }, TextStyle.PanelTitle);

    /// <summary>The words for a search without results, at the top of the list's place. They start switched off.</summary>
    public static SceneObject AddNothingFound(SceneObject parent) => AddNotice(parent, "Nothing Found", "label_no_results");

    public static SceneObject AddNotice(SceneObject parent, string name, string textID)
    {
        SceneObject notice = parent.Row(name, padding: new Edges(Space.Large, 0)).AlongTop(3 * Sizes.RowHeight);
        notice.Label(textID, TextStyle.Body.Centred, Tone.Quiet).Grow();
        notice.SetActive(false);
        return notice;
    }

    public void TakeCaret()
    {
        Select();
        BeginEditing();
    }

    protected override void OnAfterUpdate()
    {
        base.OnAfterUpdate();
        WasComposing = IsComposing;
        clearButton.Owner.SetActive(Text != "");
    }
}
