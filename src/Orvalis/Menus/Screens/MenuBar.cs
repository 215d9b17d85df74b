/*
 * Builds and moves the strip of buttons that MainMenuScreen shows at its foot. AddTo makes the
 * parts for both states, and only on a tablet those of the top bar as well. MainMenuScreen then
 * calls AddSlide to put the bar's changes into its own slide and Rest to set the end state
 * outright, so Rest must follow each slide. Both take the positions from rightEnd through
 * PlacesFor and swap the left side through ShowSide. The hide-menus button can be lent to the
 * window while the bar is away and taken back later.
 */
using Orvalis.Views;

namespace Orvalis.Menus;

/// <summary>
/// The look of the bar at the menu's foot, which on a tablet is also the top bar. What only a top bar needs, a phone's lacks.
/// </summary>
public sealed class MenuBar : Component
{
    /// <summary>The buttons at the right end stand this much further right while the menu is open.</summary>
    public const float bottomButtonsOffset = 100;

    /// <summary>
    /// These are the closed positions of the right edges, counted from the bar's right end. Help
    /// and settings are 90 apart and settings and link 100, which with buttons 88 wide leaves gaps
    /// of 2 and 12.
    /// </summary>
    public const float helpDesiredPos = -125;
    public const float settingsDesiredPos = -215;
    public const float sharelinkDesiredPos = -315;

    private const float IconSize = 46;
    private const float HistoryStep = 100;

    /// <summary>
    /// The height leaves Space.Tight free above and below, which is why AtRightEnd hangs its
    /// buttons at -Space.Tight.
    /// </summary>
    private static readonly Vector2 ButtonSize = new(88, Sizes.TopBarHeight - 2 * Space.Tight);

    /// <summary>
    /// What moves sideways when the menu opens or closes, with its closed position. A part that is
    /// missing here stays where it was placed.
    /// </summary>
    private readonly List<(CanvasRect Rect, float ClosedX)> rightEnd = [];
    private KestruneImageCS background = null!;
    private SceneObject line = null!;
    private SceneObject buttons = null!;
    private SceneObject openSide = null!;
    /// <summary>
    /// Null on a phone. PlacesFor and ShowSide read that as a bar that is never a top bar.
    /// </summary>
    private SceneObject? closedSide;

    /// <summary>Closes the menu.</summary>
    public AnimatedButton menuToggle { get; private set; } = null!;

    public AnimatedButton searchButton { get; private set; } = null!;

    public AnimatedButton sharelinkButton { get; private set; } = null!;

    public AnimatedButton settingsButton { get; private set; } = null!;

    public AnimatedButton helpToggle { get; private set; } = null!;

    /// <summary>Opens the menu.</summary>
    public AnimatedButton? menuButton { get; private set; }

    /// <summary>
    /// AddTopBar makes this and the other nullable buttons, so they are null unless the device is a
    /// tablet.
    /// </summary>
    public AnimatedButton? undoButton { get; private set; }

    public AnimatedButton? refreshButton { get; private set; }

    public AnimatedButton? redoButton { get; private set; }

    public AnimatedButton? hideMenusButton { get; private set; }

    /// <summary>The gap over which the back and forward buttons lie.</summary>
    public CanvasRect? NavigationGap { get; private set; }

    public Text? ViewName { get; private set; }

    public static MenuBar AddTo(SceneObject panel)
    {
        SceneObject strip = panel.Box("Menu Bar").AlongBottom(Sizes.TopBarHeight);
        var bar = new MenuBar { background = strip.Add(new KestruneImageCS { colorID = Tone.Bar.For(Theme.White) }) };
        bar.line = strip.Box("Line").AlongTop(Sizes.Line).Fill(Tone.Line).Owner;
        bar.buttons = strip.Box("Buttons").Rect.Stretch().Owner;
        // Needs buttons to be set, as do the calls of AtRightEnd below, because they hang their
        // parts on it.
        bar.AddOpenSide();
        bar.sharelinkButton = bar.AtRightEnd("Open Link", "share_link", sharelinkDesiredPos);
        bar.settingsButton = bar.AtRightEnd("Settings", "settings", settingsDesiredPos);
        bar.helpToggle = bar.AtRightEnd("Help", "help", helpDesiredPos);
        if (UniversalAppMaster.IsIPad())
        {
            bar.AddTopBar();
        }

        return strip.Add(bar);
    }

    /// <summary>Adds to the menu's slide what changes in the bar meanwhile.</summary>
    public void AddSlide(ClipPlayer clip, bool opens, string theme, float seconds)
    {
        foreach ((CanvasRect rect, float x) in PlacesFor(opens))
        {
            // Starts from the present position and not from the other end state, so a slide that
            // is reversed halfway makes no jump.
            Curve way = ViewScreen.GenerateAnimationCurve(rect.AnchoredPosition.X, x, seconds);
            clip.SetCurve(rect, CanvasProperties.AnchoredX, way);
        }

        // The button has to be on during the slide in either direction to be seen moving. After
        // opening, Rest switches it off again.
        hideMenusButton?.Owner.SetActive(true);
        clip.EaseColorTo(background, Tone.Bar.ColorFor(theme), seconds);
        // The left side and the theme of the buttons can't be blended, so they change at once at
        // half time, while the background's colour is between its two values.
        clip.AddEvent(seconds / 2, () =>
        {
            ShowSide(opens);
            Themed.Apply(Owner, theme);
        });
    }

    public void Rest(bool isOpen, string theme)
    {
        // Writes the end values whatever the slide had reached, so this also serves when the menu
        // is set open or closed without one.
        foreach ((CanvasRect rect, float x) in PlacesFor(isOpen))
        {
            CanvasProperties.AnchoredX.Write(rect, x);
        }

        hideMenusButton?.Owner.SetActive(!isOpen);
        ShowSide(isOpen);
        Dress(theme);
    }

    public void Dress(string theme)
    {
        // The slide eases only the colour itself. The ID is brought into line here.
        background.colorID = Tone.Bar.For(theme);
        background.Color = Tone.Bar.ColorFor(theme);
        Themed.Apply(Owner, theme);
        // While lent, the button is no child of this bar, so the call above doesn't reach it.
        if (hideMenusButton is not null)
        {
            Themed.Apply(hideMenusButton.Owner, theme);
        }
    }

    public void UpdateSafeAreas()
    {
        if (UniversalAppMaster.IsIPhone())
        {
            SetCanvasBounds bounds = SetCanvasBounds.instance;
            // Only the buttons are inset. The background and the line belong to the strip itself
            // and keep its full width.
            buttons.Rect.Stretch(MathF.Floor(bounds.Left()), 0, MathF.Floor(bounds.Right()), 0);
        }
    }

    /// <summary>Leaves the button in the window's corner, just in front of the panel, while the bar is away.</summary>
    public void LendHideMenusButton(SceneObject panel)
    {
        PlaceHideMenusButton(panel.Parent!, "show_menus");
        // Runs on each call, even if the button is lent already and PlaceHideMenusButton had
        // nothing to do.
        hideMenusButton?.Owner.SiblingIndex = panel.SiblingIndex + 1;
    }

    public void TakeBackHideMenusButton() => PlaceHideMenusButton(buttons, "hide_menus");

    private static AnimatedButton Word(SceneObject side, string name, string textID, string icon)
    {
        AnimatedButton button = side.TextButton(name, textID, icon, style: TextStyle.PanelTitle).Sized(height: ButtonSize.Y);
        button.image!.Sized(IconSize, IconSize);
        return button;
    }

    private void PlaceHideMenusButton(SceneObject parent, string icon)
    {
        // With the parent unchanged nothing happens, so lending or taking back twice is harmless.
        // The icon changes only together with the parent. Without a top bar there is no button and
        // the call does nothing.
        if (hideMenusButton is { } button && button.Owner.Parent != parent)
        {
            button.Owner.SetParent(parent, keepWorldPlacement: false);
            button.image!.Sprite = Icons.Get(icon);
        }
    }

    /// <summary>
    /// Adds the offset while open, and at all times on a phone. Help, for example, stands at -125
    /// closed and -25 open, and the hide-menus button goes from 0 to 100, which is its whole width
    /// and so takes it past the edge.
    /// </summary>
    private IEnumerable<(CanvasRect Rect, float X)> PlacesFor(bool isOpen) => rightEnd.Select(part =>
        (part.Rect, part.ClosedX + (isOpen || closedSide is null ? bottomButtonsOffset : 0)));

    private void ShowSide(bool isOpen)
    {
        bool isTopBar = !isOpen && closedSide is not null;
        openSide.SetActive(!isTopBar);
        closedSide?.SetActive(isTopBar);
        // The line lies on the edge that faces the content: below a top bar, above a bar at the
        // foot.
        line = isTopBar ? line.AlongBottom(Sizes.Line) : line.AlongTop(Sizes.Line);
    }

    private SceneObject Side(string name, float reach, float margin)
    {
        SceneObject side = buttons.Row(name, Space.Tight, new Edges(Space.Medium, 0, 0, 0)).Rect.Stretch(right: margin).Owner;
        // Reach is a fraction of the bar's width, and the margin counts back from there. It is set
        // after Stretch, which would otherwise span the full width.
        side.Rect.AnchorMax = new Vector2(reach, 1);
        return side;
    }

    private void AddOpenSide()
    {
        // Ends the side where the link button begins when open: 88 + 315 - 100 = 303 from the
        // right end.
        openSide = Side("While Open", reach: 1, margin: ButtonSize.X - sharelinkDesiredPos - bottomButtonsOffset);
        menuToggle = Word(openSide, "Close Menu", "label_close", "close");
        openSide.Divider().Sized(height: Sizes.Icon);
        searchButton = Word(openSide, "Search", "label_search", "search");

        // A phone has no room for the second word.
        searchButton.text!.Owner.SetActive(UniversalAppMaster.IsIPad());
    }

    private void AddTopBar()
    {
        // Ends left of the middle by 150 and a space. The undo button, centred at -100 and 88
        // wide, reaches only to -144.
        closedSide = Side("While Closed", reach: 0.5f, margin: 1.5f * HistoryStep + Space.Medium);
        menuButton = Word(closedSide, "Menu", "label_menu", "menu");
        closedSide.Divider().Sized(height: Sizes.Icon);
        NavigationGap = closedSide.Box("Navigation Gap").Sized(ViewNavigationTemplate.TabletWidth, Sizes.TopBarHeight).Rect;
        // Takes the width that is left over. Rich text is switched off below, so that a name with
        // tags in it is shown as it is written.
        ViewName = closedSide.Words("View Name", TextStyle.Row.OneLine).ShareWidth();
        ViewName.RichText = false;

        undoButton = InMiddle("Undo", "undo", -1);
        refreshButton = InMiddle("Refresh", "refresh", 0);
        redoButton = InMiddle("Redo", "redo", 1);
        hideMenusButton = AtRightEnd("Hide Menus", "hide_menus", 0);
        // As wide as the offset, so that opening moves it out completely.
        hideMenusButton.Rect.Width = bottomButtonsOffset;

        Image divider = buttons.Box("Divider").Fill(Tone.Line);
        divider.Rect.Place(new Vector2(1, 0.5f), Vector2.Zero, new Vector2(Sizes.Line, Sizes.Icon));
        // Closed, it stands at the left edge of the hide-menus button. It is no button, so it has
        // to be entered here by hand to move along.
        rightEnd.Add((divider.Rect, Sizes.Line - bottomButtonsOffset));
    }

    private AnimatedButton InMiddle(string name, string icon, int place)
    {
        AnimatedButton button = buttons.IconButton(name, icon, IconSize);
        // Places -1, 0 and 1 give centres at -100, 0 and 100, leaving 12 between the buttons.
        button.Rect.Place(new Vector2(0.5f), new Vector2(place * HistoryStep, 0), ButtonSize);
        return button;
    }

    // Hung from the upper corner, which is the same place in the bar and, for the one that is lent, in the window.
    private AnimatedButton AtRightEnd(string name, string icon, float closedX)
    {
        AnimatedButton button = buttons.IconButton(name, icon, IconSize);
        rightEnd.Add((button.Rect.Place(Vector2.One, new Vector2(closedX, -Space.Tight), ButtonSize), closedX));
        return button;
    }
}
