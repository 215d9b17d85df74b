using Orvalis.Anatomy;
using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>Builds the index window and its rows.</summary>
public static class AnatomySearchTemplate
{
    public const string Path = "universal_assets/prefabs/CanvasPrefabs/Shared/Anatomy Search";

    private const float LeastRowHeight = 120;
    private const float LeastLatinHeight = 38;
    private const float MostLatinHeight = 46;

    private static readonly TextStyle LatinStyle = TextStyle.Latin.OneLine with { Size = 26 };

    /// <summary>It follows the text size, though less than the name above it.</summary>
    public static float LatinHeight => Math.Clamp(
        UniversalAppMaster.GetAppSettingScaledFontSize(LatinStyle.Size) * Font.LineHeight, LeastLatinHeight, MostLatinHeight);

    /// <summary>Both lines of a long name get as much more as the Latin one.</summary>
    public static float RowHeight => LeastRowHeight + 3 * (LatinHeight - LeastLatinHeight);

    public static SceneObject Build()
    {
        SceneObject root = new SceneObject("Anatomy Search").Rect.Stretch().Owner;
        SceneObject stage = root.Box("Stage").Rect.Stretch().Owner.Add<Mask>().Owner;
        SceneObject backdrop = stage.Box("Background").Rect.Stretch().Owner;
        backdrop.Fill("panel_shadow");
        backdrop.Add(new CanvasGroup { Alpha = 0 });

        SceneObject window = stage.Box("Window");
        window.Add(new RowLayout { ExpandsHeight = true });
        window.Rect.Place(Vector2.Zero, Vector2.Zero, new Vector2(Sizes.ListWindowWidth, 0)).AnchorMax = Vector2.UnitY;
        window.Panel(0, ListTones.Row);
        window.Add<FormGround>();
        SceneObject left = window.Column("Left");
        SceneObject right = window.Column("Right").ShareWidth();

        SceneObject top = right.Row("Top Area", Space.Tight, new Edges(Space.Large, Space.Medium, Space.Tight, Space.Medium));
        top.Fill(ListTones.TitleBar);
        SearchField field = SearchField.AddTo(top, "label_search_structures_hint");
        AnimatedButton cancel = SearchField.AddCancelButton(top);
        AnatomyFilter filter = AnatomyFilter.AddTo(right);
        filter.Owner.SetActive(false);
        SystemAndRegionManager.instance.onSystemsAndRegionsLoaded += filter.DestroyUnusedFilters;

        ScrollView scroll = right.ScrollList("Results").Sized(height: 0).Grow(1, 1);
        scroll.Content.Owner.Require<ColumnLayout>().Enabled = scroll.Content.Owner.Require<ContentFitter>().Enabled = false;
        AnatomySearchScreen screen = root.Add(new AnatomySearchScreen
        {
            stage = stage,
            background = backdrop.Add<PopupBackdrop>(),
            windowObj = window,
            inputField = field,
            filter = filter,
            list = scroll.Owner.Add(new AnatomySearchList { scroll = scroll, elementTemplate = Row, buffer = 2 }),
            nothingFound = SearchField.AddNothingFound(scroll.Owner),
            invitation = SearchField.AddNotice(scroll.Owner, "Invitation", "label_search_structures_invitation"),
            leftLayoutSection = left,
            rightLayoutSection = right,
        });
        screen.invitation.SetActive(true);
        cancel.OnClick(screen.CloseOnCancel);
        return root;
    }

    private static SceneObject Row()
    {
        SceneObject row = LayoutBlocks.Row(null, "Row", Space.Medium, new Edges(Space.Large, Space.Hair)).AlongTop(RowHeight);
        KestruneImageCS shade = row.Layer("Shade", ListTones.Row);
        Button button = row.MakePressable(new Button { SelectsOnPress = false });
        KestruneImageCS icon = row.Icon("skeletal", Sizes.Icon);
        SceneObject names = row.Column("Names").ShareWidth();
        var element = new AnatomySearchElement
        {
            background = shade,
            icon = icon,
            objectName = Name(names),
            latinName = names.Words("Latin", LatinStyle, Tone.Quiet),
            addFace = Face(row, "Add", "plus", "label_add"),
            showMeFace = Face(row, "Show Me", "search", "Show Me"),
        };
        button.Clicked += element.ButtonPressed;
        row.SetActive(false);
        return row.Add(element).Owner;
    }

    // A long name takes a second line, in smaller type if it must.
    private static Text Name(SceneObject names)
    {
        Text name = names.Words("Name", new TextStyle(28, TextStyle.SemiBold) { LineSpacing = 0.9f });
        name.Overflow = TextOverflow.Shrink;
        return name;
    }

    private static SceneObject Face(SceneObject row, string name, string icon, string textID)
    {
        SceneObject face = row.Box(name).Sized(width: Sizes.ToolButtonWidth - Space.Wide);
        face.Add(new ColumnLayout { ChildAlignment = Alignment.MiddleCenter });
        face.Icon(icon, Sizes.SmallIcon, Tone.Emphasis);
        face.Label(textID, TextStyle.Caption, Tone.Emphasis);
        return face;
    }
}
