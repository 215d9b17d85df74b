namespace Orvalis.Views;

/// <summary>The back and forward buttons: on the top bar of a tablet, in the upper left corner of a phone.</summary>
public static class ViewNavigationTemplate
{
    public const string TabletPath = "universal_assets/prefabs/CanvasPrefabs/iPadCanvas/ViewNavigation";
    public const string PhonePath = "universal_assets/prefabs/CanvasPrefabs/iPhoneCanvas/ViewNavigation";

    public const float TabletWidth = 2 * (TabletButtonWidth + Space.Tight);

    private const float TabletButtonWidth = 92;
    private const float TabletIcon = 46;
    private const float PhoneIcon = 40;

    /// <summary>What the two arrows leave between them.</summary>
    private const float PhoneTitleWidth = 132;

    private static readonly CornerRadii FreeCorner = new(0, 0, Sizes.PanelRadius, 0);
    private static readonly Tone PhoneInk = new("settings_text", "infobox_icons");

    public static SceneObject Tablet()
    {
        SceneObject bar = InCorner(TabletWidth, Sizes.TopBarHeight);
        SceneObject panel = bar.Row("Panel", padding: new Edges(Space.Tight)).Rect.Stretch().Owner;
        AnimatedButton Arrow(string name, string icon) =>
            Disabled(panel.IconButton(name, icon, TabletIcon).Sized(TabletButtonWidth, Sizes.TopBarHeight - 2 * Space.Tight));

        bar.Add(new ViewNavigationControllerIPad
        {
            uiPanel = panel,
            backButton = Arrow("Back Button", "back"),
            forwardButton = Arrow("Forward Button", "forward"),
            animation = bar.Add<ClipPlayer>(),
        });
        return bar;
    }

    public static SceneObject Phone()
    {
        SceneObject bar = InCorner(PhoneViewNavigationController.m_largeWidth, Sizes.HeaderHeight);
        SceneObject panel = bar.FilledRow("Panel").Rect.Stretch().Owner;
        panel.Panel(FreeCorner, "systems_bg_");
        AnimatedButton back = Half(panel, "Back Button", "back", Alignment.MiddleLeft);
        AnimatedButton forward = Half(panel, "Forward Button", "forward", Alignment.MiddleRight);

        Text title = panel.Label("views", TextStyle.PanelTitle.Centred with { Size = 26 }, PhoneInk, "Title");
        title.Owner.Free().Place(new Vector2(0.5f), Vector2.Zero, new Vector2(PhoneTitleWidth, Sizes.HeaderHeight));
        SceneObject line = panel.Box("Line");
        line.Free().Place(new Vector2(0.5f), Vector2.Zero, new Vector2(Sizes.Line, Sizes.HeaderHeight - 2 * Space.Medium));
        Image stroke = line.Fill(PhoneInk);
        (stroke.Tint, stroke.CatchesPointer) = (Color.White.WithAlpha(0.2f), false);

        bar.Add(new PhoneViewNavigationController
        {
            backButton = back,
            forwardButton = forward,
            titleText = title.Owner.Add<CanvasGroup>(),
            verticalLine = line.Add<CanvasGroup>(),
            animation = bar.Add<ClipPlayer>(),
            sizeChange = bar.Add<ClipPlayer>(),
        });
        return bar;
    }

    private static SceneObject InCorner(float width, float height)
    {
        SceneObject bar = LayoutBlocks.Box(null, "View Navigation");
        bar.Rect.Place(Vector2.UnitY, Vector2.Zero, new Vector2(width, height));
        return bar;
    }

    /// <summary>A finger gets half the bar. A press does not shade it: the shade would end within the title.</summary>
    private static AnimatedButton Half(SceneObject panel, string name, string icon, Alignment side)
    {
        SceneObject half = panel.Row(name, padding: new Edges(Space.Medium, 0), alignment: side).ShareWidth();
        return Disabled(half.MakeButton(ButtonLook.Plain with { PressedFill = Tone.Clear }, half.Icon<Image>(icon, PhoneIcon)));
    }

    private static AnimatedButton Disabled(AnimatedButton button)
    {
        button.Disable();
        return button;
    }
}
