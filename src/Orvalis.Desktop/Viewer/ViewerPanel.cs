using Stage.Canvas;
using Stage.Hosting;
using Stage.Input;

namespace Orvalis.Desktop.Viewer;

/// <summary>
/// Lights up the mesh under the pointer and names it. It needs no content pack, so it brings its own words and colours.
/// </summary>
public sealed class ViewerPanel(Turntable turntable, string fileName, string language = "en") : Component
{
    private const float Width = 600;
    private const float Gap = 40;
    private const float ShortSideInUnits = 1536;
    private const int LongestName = 120;

    private static readonly Color highlight = Color.FromBytes(0, 224, 255);

    private static readonly Words[] words =
    [
        new("en", "Point at a mesh", "Meshes", "Triangles", "Drag to turn, scroll to come closer.",
            "Broken meshes are shown as boxes."),
        new("de", "Auf ein Netz zeigen", "Netze", "Dreiecke", "Ziehen dreht, Scrollen vergrößert.",
            "Beschädigte Netze erscheinen als Quader."),
        new("fr", "Pointez un maillage", "Maillages", "Triangles", "Glissez pour tourner, défilez pour zoomer.",
            "Les maillages abîmés sont affichés comme des boîtes."),
        new("es", "Señale una malla", "Mallas", "Triángulos", "Arrastre para girar, desplácese para acercar.",
            "Las mallas dañadas se muestran como cajas."),
        new("it", "Indica una mesh", "Mesh", "Triangoli", "Trascina per ruotare, scorri per avvicinare.",
            "Le mesh danneggiate appaiono come scatole."),
        new("ja", "メッシュをポイント", "メッシュ", "三角形", "ドラッグで回転、スクロールで拡大。",
            "破損したメッシュは箱で表示されます。"),
        new("zh-Hans", "请指向一个网格", "网格", "三角形", "拖动以旋转，滚动以放大。",
            "损坏的网格显示为方块。"),
    ];

    private readonly Words said = Array.Find(words, each => language.StartsWith(each.Language[..2], StringComparison.Ordinal)) ?? words[0];
    private readonly Palette palette = turntable.Camera.Background == Color.Black ? Palette.Dark : Palette.Light;
    private readonly long triangleCount = turntable.Renderers.Sum(renderer => (long)renderer.Mesh!.TriangleCount);
    private CanvasRoot canvas = null!;
    private SceneObject card = null!;
    private Text title = null!;
    private Text facts = null!;
    private (Vector2 Pointer, Matrix4x4 Camera, bool IsLooking) lastAsked;
    private MeshRenderer? pointedAt;

    public bool HasBrokenMeshes { get; init; }

    protected override void OnCreate()
    {
        canvas = Owner.Add<CanvasRoot>();
        card = new SceneObject("Card", Owner);
        card.Rect.Place(Vector2.One, new Vector2(-Gap), new Vector2(Width, 0));
        card.Add(new Image { Color = palette.Paper, Radii = 20, BorderWidth = 2, BorderColor = palette.Line })
            .Shadow = palette.Shadow;
        card.Add(new ColumnLayout { Padding = new Edges(32), Spacing = 8, ExpandsWidth = true });
        card.Add(new ContentFitter { Vertical = Fit.Preferred });

        AddText(fileName, 24, palette.Accent, new Font { Weight = 600 });
        title = AddText("", 40, palette.Ink, new Font { Weight = 600 });
        facts = AddText("", 26, palette.Faint, Font.Default);
        AddDivider();
        AddText(said.Hint, 24, palette.Ink, Font.Default);
        if (HasBrokenMeshes)
        {
            AddText(said.Damage, 24, palette.Ink, new Font { Weight = 600 });
        }

        Describe();
    }

    protected override void OnAfterUpdate()
    {
        canvas.ScaleFactor = MathF.Max(Math.Min(Screen.Width, Screen.Height), 700) / ShortSideInUnits;
        bool isWide = Screen.Width > Screen.Height;
        turntable.Camera.LensShift = new Vector2(isWide ? -MathF.Round((Width + Gap) * canvas.ScaleFactor / 2) : 0, 0);

        Vector2 pointer = InputState.PointerPosition;
        bool isLooking = InputState.IsPointerInside && !turntable.IsHeld && !card.Rect.ContainsScreenPoint(pointer);
        var question = (pointer, turntable.Owner.LocalToWorld, isLooking);
        if (question != lastAsked)
        {
            lastAsked = question;
            PointAt(isLooking ? Picking.At(turntable.Camera, pointer) : null);
        }
    }

    private static string Shortened(string name) => name.Length > LongestName ? $"{name[..LongestName]}…" : name;

    private void PointAt(MeshRenderer? renderer)
    {
        pointedAt?.Tint = Color.White;
        pointedAt = renderer;
        pointedAt?.Tint = highlight;
        Describe();
    }

    private void Describe()
    {
        title.Value = pointedAt is null ? said.Invitation : Shortened(pointedAt.Owner.Name);
        title.Color = pointedAt is null ? palette.Faint : palette.Ink;
        facts.Value = pointedAt is null
            ? $"{said.Meshes}: {turntable.Renderers.Count:N0} · {said.Triangles}: {triangleCount:N0}"
            : $"{said.Triangles}: {pointedAt.Mesh!.TriangleCount:N0} · {Shortened(pointedAt.SharedMaterial.Name)}";
    }

    private Text AddText(string value, float size, Color color, Font font) => new SceneObject("Text", card)
        .Add(new Text { Value = value, FontSize = size, Color = color, Font = font with { Language = said.Language }, RichText = false });

    private void AddDivider()
    {
        var divider = new SceneObject("Divider", card);
        divider.Add(new LayoutElement { PreferredHeight = 34 });
        new SceneObject("Line", divider).Add(new Image { Color = palette.Line }).Rect.Stretch(top: 16, bottom: 16);
    }

    private sealed record Words(string Language, string Invitation, string Meshes, string Triangles, string Hint, string Damage);

    private sealed record Palette(Color Paper, Color Line, Color Ink, Color Accent, Shadow Shadow)
    {
        public static readonly Palette Light = new(
            Color.FromBytes(248, 250, 251),
            Color.FromBytes(201, 213, 218),
            Color.FromBytes(22, 37, 44),
            Color.FromBytes(0, 100, 121),
            new Shadow(Color.FromBytes(11, 26, 32, 41), Drop: 10, Blur: 40));

        public static readonly Palette Dark = new(
            Color.FromBytes(14, 18, 20),
            Color.FromBytes(51, 61, 66),
            Color.FromBytes(220, 230, 234),
            Color.FromBytes(47, 180, 203),
            default);

        public Color Faint => Ink.WithAlpha(0.7f);
    }
}
