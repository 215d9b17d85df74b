/*
 * Builds the objects of the list screens in code and registers the building methods under the
 * paths by which they are requested. Screen makes the veil, the window and its parts, and hands
 * them to the screen component. The row methods start from the shared Row and fill its right area
 * with a switch, a check mark or a value. Small helpers place the bar's buttons, make plain text
 * and hide parts that start out unused.
 */
namespace Orvalis.Menus;

/// <summary>Builds list screens, their rows and buttons. A feature with a subclass of its own registers it likewise.</summary>
public static class ListTemplates
{
    public const string Folder = "universal_assets/prefabs/CanvasPrefabs/Shared/ContentDrivenList/";
    public const string ScreenPath = Folder + "ContentDrivenListScreen";
    public const string ButtonPath = Folder + "ContentDrivenButton";
    public const string RowPath = Folder + "ContentDrivenListElement";
    /// <summary>
    /// The row paths are built by appending to RowPath, so this one ends in
    /// "ContentDrivenListElementToggle". A change to RowPath moves them all.
    /// </summary>
    public const string ToggleRowPath = RowPath + "Toggle";
    public const string RadioRowPath = RowPath + "RadioToggle";
    public const string TextRowPath = RowPath + "WithText";

    internal static readonly Edges RowPadding = new(Space.Wide, Space.Small);

    private static readonly TextStyle RowStyle = TextStyle.Row;
    /// <summary>
    /// Static fields are set in the order of the text, so this must stay below RowStyle, from which
    /// it is copied.
    /// </summary>
    private static readonly TextStyle SubtitleStyle = RowStyle with { Size = 24 };
    private static readonly TextStyle ButtonStyle = TextStyle.PanelTitle.Centred;
    private static readonly ButtonLook BarButton = new(Tone.Clear, Tone.Line, Tone.Emphasis);

    public static void Register()
    {
        Templates.Register(ScreenPath, () => Screen<OrvalisContentDrivenListScreen>().Owner);
        Templates.Register(ButtonPath, BottomButton);
        Templates.Register(RowPath, () => Row<OrvalisContentDrivenListElement>().Owner);
        Templates.Register(ToggleRowPath, ToggleRow);
        Templates.Register(RadioRowPath, RadioRow);
        Templates.Register(TextRowPath, TextRow);
    }

    public static T Screen<T>()
        where T : ContentDrivenListScreen, new()
    {
        SceneObject root = new SceneObject("List Screen").Rect.Stretch().Owner;
        SceneObject backdrop = root.Box("Background").Rect.Stretch().Owner;
        backdrop.Fill(OrvalisPopupManager.VeilColorID);
        // The veil starts fully transparent and stays unseen until its alpha is raised.
        backdrop.Add(new CanvasGroup { Alpha = 0 });

        SceneObject window = root.Column("Window");
        // Only the iPad's window has rounded corners; elsewhere the radius is 0.
        window.Panel(UniversalAppMaster.IsIPad() ? Sizes.PopupRadius : 0, ListTones.Row);
        SceneObject topArea = window.Column("Top Area");
        topArea.Fill(ListTones.TitleBar);
        SceneObject bar = topArea.Box("Top Bar").Sized(height: Sizes.PopupButtonHeight);
        SceneObject instructions = window.Column("Instructions");
        instructions.Fill(ListTones.AlternateRow);
        // Starts hidden, since a list need not have instructions.
        instructions.SetActive(false);

        // The list asks for no height of its own and grows into what the top area, instructions
        // and buttons leave over.
        ScrollView list = window.ScrollList("Scroll View").Sized(height: 0).Grow(height: 1);
        SceneObject rows = list.Content.Owner.Column("Rows");
        // Both anchors lie on the content's edge at y = 0, from x = 0 to x = 1, while the pivot is
        // at y = 1. The column therefore spans the content's width but begins at that edge and
        // extends beyond it, outside the rows.
        CanvasRect stripes = list.Content.Owner.Column("Stripes").FitHeight().Free();
        (stripes.AnchorMin, stripes.AnchorMax, stripes.Pivot) = (Vector2.Zero, Vector2.UnitX, Vector2.UnitY);
        stripes.SizeOffset = stripes.AnchoredPosition = Vector2.Zero;

        // The initializer runs before Add, so the screen already has its parts when it joins the
        // root. It also creates children in the written order: the button row comes last and so
        // follows the list in the window's column.
        T screen = root.Add(new T
        {
            background = backdrop.Add<PopupBackdrop>(),
            windowObj = window,
            topBar = bar,
            title = Words(bar, "Title", TextStyle.Heading.Centred, ListTones.Text),
            backButton = AtEnd(0, bar.TextButton("Back", null, "back", BarButton, ButtonStyle)),
            closeButton = AtEnd(1, bar.TextButton("Close", null, null, BarButton, ButtonStyle)),
            topInstructionsText = Words(instructions, "Text", SubtitleStyle.Centred, Tone.Quiet),
            scrollView = list,
            displayBox = rows,
            buttonArea = window.FilledRow("Buttons"),
        });
        // Added after the screen, whose window and scroll view it uses.
        root.Add(new ListInput(screen));
        return screen;
    }

    /// <summary>A row with nothing in its <see cref="ContentDrivenListElement.rightArea"/> yet.</summary>
    public static T Row<T>()
        where T : ContentDrivenListElement, new() => Row<T>(new Button { Interactable = false });

    /// <summary>
    /// The control decides how the row answers a press: a radio row passes a Toggle, while the
    /// other rows get a Button that starts out not interactable.
    /// </summary>
    private static T Row<T>(Selectable control)
        where T : ContentDrivenListElement, new()
    {
        SceneObject row = LayoutBlocks.Row(null, "Row", Space.Large, RowPadding);
        row.Add(new LayoutElement { MinHeight = Sizes.RowHeight });
        KestruneImageCS stripe = row.Layer("Stripe", ListTones.Row);
        row.MakePressable(control);
        KestruneImageCS icon = Hidden(row.Icon("ellipse", Sizes.Icon, ListTones.Icon));
        SceneObject texts = row.Column("Texts").Grow();
        SceneObject right = row.Row("Right", Space.Small, alignment: Alignment.MiddleRight);
        // Made after the stripe, icon and texts so that it lies over them. At 65 % white the row
        // still shows through, faded, while the cover serves as the object that blocks taps.
        KestruneImageCS cover = Hidden(row.Layer("Cover", ListTones.Row));
        cover.Tint = Color.White.WithAlpha(0.65f);
        return row.Add(new T
        {
            stripe = stripe,
            leftIcon = icon,
            leftTextTitle = Words(texts, "Title", RowStyle, ListTones.Text),
            leftTextSubtitle = Hidden(Words(texts, "Subtitle", SubtitleStyle, Tone.Quiet)),
            rightArea = right,
            rightImage = Hidden(right.Icon("caret_right", Space.Wide, ListTones.Icon, "Arrow")),
            blockTapsObject = cover.Owner,
        });
    }

    private static SceneObject ToggleRow()
    {
        var row = Row<OrvalisContentDrivenListElementWithToggle>();
        // The icon is created with the "off" picture, which is then reused as the toggle's up
        // sprite; "on" is the down sprite.
        Image picture = row.rightArea.Icon<Image>("switch_off", Sizes.RowHeight, "Switch").Sized(height: Sizes.Icon);
        row.imageToggle = picture.Owner.Add(new ToggleCS { upSprite = picture.Sprite, downSprite = Icons.Get("switch_on") });
        return row.Owner;
    }

    private static SceneObject RadioRow()
    {
        var row = Row<OrvalisContentDrivenListElementWithRadioToggle>(new Toggle());
        SceneObject place = row.rightArea.Row("Mark").Sized(Sizes.SmallIcon, Sizes.SmallIcon);
        // The check is the toggle's Mark, so the toggle governs it and no code here shows or hides
        // it.
        row.toggle.Mark = place.Icon("check", Sizes.SmallIcon, Tone.Emphasis).Owner;
        return row.Owner;
    }

    private static SceneObject TextRow()
    {
        var row = Row<OrvalisContentDrivenListElementWithText>();
        if (UniversalAppMaster.IsIPhone())
        {
            // Beside the title it would leave neither of them room for a long word.
            row.rightText = Words(row.leftTextTitle.Owner.Parent!, "Value", SubtitleStyle, Tone.Emphasis);
            return row.Owner;
        }

        row.rightText = Words(row.rightArea, "Value", RowStyle with { Alignment = Alignment.MiddleRight }, Tone.Emphasis);
        // Row has already put the arrow into the right area, so a value added now would come after
        // it. Moving it to the front keeps the arrow at the outer end.
        row.rightText.Owner.MoveToFirst();
        return row.Owner;
    }

    /// <summary>
    /// Sets no height, because OrvalisContentDrivenButton does that in UpdateButton. The shade is
    /// made before the label so that it lies behind it.
    /// </summary>
    private static SceneObject BottomButton()
    {
        SceneObject button = LayoutBlocks.Row(null, "Button", alignment: Alignment.MiddleCenter).ShareWidth();
        KestruneImageCS background = button.Layer("Shade", ListTones.TitleBar);
        button.MakePressable(new Button());
        KestruneTextCS label = button.Words("Text", ButtonStyle, Tone.Emphasis);
        return button.Add(new OrvalisContentDrivenButton { imageBG = background, buttonText = label }).Owner;
    }

    private static AnimatedButton AtEnd(float side, AnimatedButton button)
    {
        button.Owner.Add(new ContentFitter { Horizontal = Fit.Preferred, Vertical = Fit.Preferred });
        // The side is 0 for the left end and 1 for the right. The factor 1 - 2 * side gives +1 or
        // -1, so the offset is +Space.Tight or -Space.Tight and both buttons move inwards from
        // their edge.
        button.Owner.Rect.Place(new Vector2(side, 0.5f), new Vector2(Space.Tight * (1 - (2 * side)), 0), Vector2.Zero);
        return button;
    }

    // Names that a user typed stand in these too.
    private static UITextCS Words(SceneObject parent, string name, TextStyle style, Tone tone)
    {
        // With rich text off, formatting tags within a name appear as typed characters and change
        // nothing.
        Text text = parent.Words(name, style, tone);
        text.RichText = false;
        return text.Owner.Require<UITextCS>();
    }

    /// <summary>
    /// Switches off the part's whole object, not just the component, and returns the part so that
    /// the call fits inside an initializer.
    /// </summary>
    private static T Hidden<T>(T part)
        where T : Component
    {
        part.Owner.SetActive(false);
        return part;
    }
}
