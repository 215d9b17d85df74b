namespace Orvalis.UI;

/// <summary>The busy sign in the middle of the window: a ring of dots that turns. It starts hidden and takes no clicks.</summary>
public sealed class Spinner : ComponentSingleton<Spinner>
{
    public const string TemplatePath = "universal_assets/prefabs/CanvasPrefabs/Shared/Spinner";

    /// <summary>The setting by which anyone asks for the spinner: 1 shows it, -1 lets it go.</summary>
    public const string MailboxKey = "_zq_showSpinner";

    private const int Dots = 8;
    private const float ChipSize = 128, RingRadius = 32, DotSize = 14;

    public required SceneObject Ring { get; init; }

    public static SceneObject Template()
    {
        var middle = new Vector2(0.5f);
        SceneObject chip = LayoutBlocks.Box(null, "Spinner").Rect.Place(middle, Vector2.Zero, new Vector2(ChipSize)).Owner;
        chip.Fill("info_box_dark_grey", CornerRadii.Full).CatchesPointer = false;
        SceneObject ring = chip.Box("Ring").Rect.Place(middle, Vector2.Zero, Vector2.Zero).Owner;
        for (int index = 1; index <= Dots; index++)
        {
            (float x, float y) = MathF.SinCos(MathF.Tau * index / Dots);
            Image dot = ring.Box("Dot").Rect.Place(middle, new Vector2(x, y) * RingRadius, new Vector2(DotSize)).Owner
                .Fill("white", CornerRadii.Full);
            (dot.Tint, dot.CatchesPointer) = (Color.White.WithAlpha((float)index / Dots), false);
        }

        return chip.Add(new Spinner { Ring = ring }).Owner;
    }

    public void SpinnerOn(bool isOn) => Owner.SetActive(isOn);

    protected override void OnFirstFrame() => SpinnerOn(false);

    // One turn a second, from dot to dot.
    protected override void OnUpdate() =>
        Ring.LocalEulerAngles = new Vector3(0, 0, -360f / Dots * MathF.Floor(Clock.Time % 1 * Dots));
}
