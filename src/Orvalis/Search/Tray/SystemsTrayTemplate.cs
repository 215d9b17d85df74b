/*
 * Builds the tray's objects from the top down: header, region row, then a scrolling list with the
 * system grid, the two body choices and the extra rows. The SystemsTray component comes last,
 * because it requires the finished parts, and the tab's click is then joined to its Toggle.
 * Positions and sizes set here are starting values; SystemsTray.UpdateFromRotation adapts them to
 * the device.
 */
using Orvalis.Anatomy;
using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>Builds the systems tray: title, region, the systems, the two bodies, and what other features add.</summary>
public static class SystemsTrayTemplate
{
    public const string Path = "universal_assets/prefabs/CanvasPrefabs/Shared/Systems Tray";

    /// <summary>
    /// Without the screen's inset, which SystemsTray adds to the root's width.
    /// </summary>
    internal const float Width = 320;
    /// <summary>
    /// Must match what Build stacks above the list: header, region row and divider. SystemsTray
    /// subtracts it to find the room for the grid.
    /// </summary>
    internal const float HeightAboveGrid = Sizes.HeaderHeight + RegionHeight + Sizes.Line;

    private const float RegionHeight = 96;
    /// <summary>On a phone on its side the tab stands higher, clear of the AR button.</summary>
    internal const float TabTop = 300, HighTabTop = 220;

    private static readonly Vector2 TabSize = new(48, 200);
    private static readonly Tone Paper = "systems_bg_";

    private static float IconSize => UniversalAppMaster.IsIPad() ? 54 : 44;

    public static SceneObject Build()
    {
        var root = new SceneObject("Systems Tray");
        // Starts out of sight, tab included: -320 - 48 = -368.
        root.Rect.Place(Vector2.UnitY, new Vector2(-Width - TabSize.X, 0), new Vector2(Width, 0));
        (SceneObject tab, SceneObject arrow) = Tab(root);

        SceneObject panel = root.Column("Panel");
        panel.Rect.Place(Vector2.UnitY, Vector2.Zero, new Vector2(Width, 0));
        panel.Add<PopupSheetFitter>();
        panel.Panel(new CornerRadii(0, 0, Sizes.PanelRadius, 0), Paper);
        SceneObject header = panel.Row("Top Bar", padding: new Edges(Space.Large, 0)).Sized(height: Sizes.HeaderHeight);
        header.Fill(Tone.Header);
        header.Label("label_systems", TextStyle.PanelTitle, ListTones.Text);
        Region(panel);
        panel.Divider();

        SceneObject content = panel.ScrollList("Scroll").Content.Owner;
        SceneObject grid = content.Box("Systems");
        // Has to be there before SystemsTrayGridResizer.FitInto, which requires it and sets the
        // columns and cell size.
        grid.Add(new GridLayout { Padding = new Edges(0, Space.Tight) });
        List<SystemButton> buttons = [.. BodySystems.All.Select(system => Button(grid, system))];
        GenderSwitch genders = Genders(content);
        // These run before the SystemsTray below is attached, so a fill cannot yet reach this tray
        // through SystemsTray.instance.
        foreach (Action<SceneObject> fill in SystemsTray.Extras)
        {
            fill(content.FilledRow("Extra", Space.Tight, new Edges(Space.Tight, 0, Space.Tight, Space.Tight)));
        }

        SystemsTray tray = root.Add(new SystemsTray
        {
            panel = panel,
            tab = tab,
            tabArrow = arrow,
            buttonGrid = grid.Add<SystemsTrayGridResizer>(),
            genderSwitch = genders,
            buttons = buttons,
        });
        tab.GetInChildren<AnimatedButton>(includeInactive: true)!.OnClick(tray.Toggle);
        return root;
    }

    private static (SceneObject Tab, SceneObject Arrow) Tab(SceneObject root)
    {
        const float Arrow = Space.Wide;
        SceneObject tab = root.Box("Systems Tab");
        // Reaches 48 beyond the root's right edge, so the tab begins where the tray ends and moves
        // along with it.
        tab.Rect.Place(Vector2.One, new Vector2(TabSize.X, -TabTop), TabSize);
        tab.Panel(new CornerRadii(0, Sizes.PanelRadius, Sizes.PanelRadius, 0), Paper);
        SceneObject face = tab.Box("Button").Rect.Stretch().Owner;
        SceneObject arrow = face.Icon("caret_right", Arrow, name: "Arrow").Owner;
        // Half the tab is 100, so the arrow's centre lies one Arrow above the lower end and its
        // top one and a half.
        arrow.Rect.Place(new Vector2(0.5f), new Vector2(0, Arrow - (TabSize.Y / 2)), new Vector2(Arrow));
        Text label = face.Label("systems_tab", TextStyle.Caption, Tone.Ink);
        // Starts where the arrow stops: the centre is Arrow / 2 up and half the length is 100 -
        // Arrow, which puts the lower end at one and a half Arrows and leaves half an Arrow free
        // at the top. The box is square because the text is turned by 90 degrees.
        label.Rect.Place(new Vector2(0.5f), new Vector2(0, Arrow / 2), new Vector2(TabSize.Y - (2 * Arrow)));
        label.Owner.EulerAngles = new Vector3(0, 0, 90);

        // Japanese and Chinese characters stand upright, one below the other.
        UITextCS words = label.Owner.Require<UITextCS>();
        words.newLineString = "[br]";
        words.localizedData =
            [new(Languages.Japanese, fontSize: 0, rotation: 0), new(Languages.Chinese, fontSize: 0, rotation: 0)];
        face.MakeButton().Rounded(0);
        return (tab, arrow);
    }

    private static void Region(SceneObject panel)
    {
        SceneObject row = panel.Row("Region", Space.Tight, new Edges(Space.Small, Space.Hair)).Sized(height: RegionHeight);
        // Icon and name start with the full body; RegionSelector replaces both when a region is
        // selected.
        Image icon = row.Icon(RegionPicker.FullBodyRow, Sizes.Pressable - Space.Tight);
        Text name = row.Label("region_full_body", TextStyle.Row with { Size = 26 }).Sized(height: RegionHeight - Space.Tight);
        name.Grow().Overflow = TextOverflow.Shrink;
        row.Icon("caret_down", Space.Wide, name: "Caret");
        var selector = row.Add(new RegionSelector { title = name.Owner.Require<UITextCS>(), selectedRegionIcon = icon });
        row.MakeButton().Rounded(0).OnClick(selector.UI_OpenRegionPicker);
    }

    private static SystemButton Button(SceneObject grid, string system)
    {
        // The one system here whose icon depends on the sex, so its button picks the icon anew at
        // each update.
        SystemButton button = system == BodySystems.Urogenital ? new GenderedSystemButton() : new SystemButton();
        button.AddTo(grid, system, IconSize, hasLabel: true);
        return button;
    }

    private static GenderSwitch Genders(SceneObject content)
    {
        SceneObject section = content.Column("Body");
        section.Divider();
        SceneObject row = section.FilledRow("Choices", Space.Tight, new Edges(Space.Small));
        // The initialisers run in this order and each adds its button to the row, so the male
        // choice comes first.
        return section.Add(new GenderSwitch { Male = Choice(GenderController.Male), Female = Choice(GenderController.Female) });

        AnimatedButton Choice(string gender)
        {
            AnimatedButton choice = row.TextButton(gender, gender, null, ButtonLook.Special, TextStyle.Caption).ShareWidth();
            choice.Owner.Require<RowLayout>().Padding = new Edges(Space.Hair);
            // One of the two bodies is shown at any time, so a click on the lit choice must not
            // put it out.
            choice.AsSwitch().onceOnStaysOn = true;
            return choice;
        }
    }
}
