namespace Orvalis.Input;

/// <summary>The ring that opens under a finger. It never takes the pointer itself.</summary>
public sealed class TapDot : Component
{
    public const string TabletPath = "universal_assets/prefabs/iPad/TapDot";
    public const string PhonePath = "universal_assets/prefabs/iPhone/TapDot";

    private const float OpeningSeconds = 0.25f;

    public static void RegisterTemplates()
    {
        Templates.Register(TabletPath, () => Template(diameter: 112));
        Templates.Register(PhonePath, () => Template(diameter: 88));
    }

    protected override void OnCreate()
    {
        ClipPlayer clip = Owner.Require<ClipPlayer>();
        Curve opening = Curve.Ease(0.5f, 1, OpeningSeconds);
        clip.SetCurve(Owner, Placement.ScaleX, opening);
        clip.SetCurve(Owner, Placement.ScaleY, opening);
        clip.Play();
    }

    private static SceneObject Template(float diameter)
    {
        Color accent = ColorManager.instance.GetColor("button_active");
        var dot = new SceneObject("TapDot");
        dot.Rect.Place(new Vector2(0.5f), Vector2.Zero, new Vector2(diameter));
        dot.Add(new Image
        {
            Color = accent.WithAlpha(0.25f),
            Radii = CornerRadii.Full,
            BorderWidth = 4,
            BorderColor = accent,
            CatchesPointer = false,
        });
        dot.Add<ClipPlayer>();
        dot.Add<TapDot>();
        return dot;
    }
}
