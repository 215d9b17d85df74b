/*
 * Draws a pulsing frame around the window from a top bar with a caption and two side strips.
 * Template builds the objects and hands them to the component, which stays hidden until
 * ShowBorderIndicator activates it, applies colour and screen insets, and starts the alpha
 * animation. HideBorderIndicator stops that animation and deactivates the object. Text and colour
 * may be set at either time, and a change of orientation moves the pieces through
 * UpdateFromRotation.
 */
namespace Orvalis.UI;

/// <summary>Frames the window with a pulsing border and a caption while a long task runs. It takes no clicks.</summary>
public sealed class BorderIndicator : ComponentSingleton<BorderIndicator>
{
    public const string TemplatePath = "universal_assets/prefabs/CanvasPrefabs/Shared/BorderIndicator";

    private const string UsualColorID = "alert_blue";
    private const float BarHeight = 32, EdgeWidth = 8, FaintestAlpha = 0.1f;

    /// <summary>Seconds for half a cycle.</summary>
    public float pulseSpeed { get; set; } = 0.75f;

    public string colorID { get; private set; } = UsualColorID;

    public required Text upperText { get; init; }

    /// <summary>Keeps the caption readable while the bar behind it is faint.</summary>
    public required KestruneImageCS captionPlate { get; init; }

    public required KestruneImageCS upperBar { get; init; }

    public required KestruneImageCS lowerLeft { get; init; }

    public required KestruneImageCS lowerRight { get; init; }

    /// <summary>
    /// The pieces that pulse and have their alpha animated. The caption plate is left out, so it
    /// keeps its full colour; SetColor adds it by hand.
    /// </summary>
    private KestruneImageCS[] Pieces => [upperBar, lowerLeft, lowerRight];

    private ClipPlayer animation => Owner.GetOrAdd<ClipPlayer>();

    public static SceneObject Template()
    {
        SceneObject frame = LayoutBlocks.Box(null, "Border Indicator").Rect.Stretch().Owner;
        frame.Add(new CanvasGroup { BlocksPointer = false });
        KestruneImageCS Side(string name, float x)
        {
            // The anchors end up spanning the full height, so the negative height is relative: in
            // a frame 800 high the strip is 800 - 32 = 768 high and leaves room for the bar.
            CanvasRect side = frame.Box(name).Rect.Place(new Vector2(x, 0), Vector2.Zero, new Vector2(EdgeWidth, -BarHeight));
            side.AnchorMax = new Vector2(x, 1);
            return side.Owner.Add(new KestruneImageCS { colorID = UsualColorID });
        }

        SceneObject bar = frame.Box("Upper Bar").AlongTop(BarHeight);
        SceneObject plate = bar.Row("Caption", padding: new Edges(Space.Large, 0), alignment: Alignment.MiddleCenter);
        plate.Rect.Place(new Vector2(0.5f, 0), Vector2.Zero, new Vector2(0, BarHeight));
        plate.Add(new ContentFitter { Horizontal = Fit.Preferred });
        return frame.Add(new BorderIndicator
        {
            upperBar = bar.Add(new KestruneImageCS { colorID = UsualColorID }),
            captionPlate = plate.Add(new KestruneImageCS { colorID = UsualColorID }),
            upperText = plate.Words("Text", TextStyle.Caption with { FollowsFontSize = false }, "white"),
            lowerLeft = Side("Lower Left", 0),
            lowerRight = Side("Lower Right", 1),
        }).Owner;
    }

    public bool IsShowing() => Owner.IsActive && animation.IsPlaying;

    public void SetText(string text) => upperText.Value = text;

    /// <summary>The pulse takes it up when it next starts.</summary>
    public void SetColor(string id) => Array.ForEach([.. Pieces, captionPlate], piece => piece.colorID = colorID = id);

    public void ShowBorderIndicator()
    {
        Owner.SetActive(true);
        SetColor(colorID);
        UpdateFromRotation(OrientationManager.IsLandscape);
        // Runs from the colour's own alpha down to 0.1. Played back and forth, 0.75 seconds each
        // way make a cycle of 1.5 seconds.
        var pulse = Curve.Ease(ColorManager.instance.GetColor(colorID).A, FaintestAlpha, pulseSpeed);
        animation.Clear();
        Array.ForEach(Pieces, piece => animation.SetCurve(piece, CanvasProperties.Alpha, pulse));
        animation.Wrap = WrapMode.PingPong;
        animation.Play();
    }

    public void HideBorderIndicator(bool fromStartup = false)
    {
        animation.Stop();
        Owner.SetActive(false);
    }

    public void UpdateFromRotation(bool isLandscape)
    {
        SetCanvasBounds insets = SetCanvasBounds.instance;
        // In portrait the top inset is added to the bar: with an inset of 44 it is 32 + 44 = 76
        // high. In landscape it keeps its 32, and the strips move inwards by the side insets
        // instead.
        upperBar.Rect.Height = BarHeight + (isLandscape ? 0 : insets.Top());
        lowerLeft.Rect.AnchoredPosition = isLandscape ? new Vector2(insets.Left(), 0) : new Vector2(0, insets.Bottom());
        lowerRight.Rect.AnchoredPosition = isLandscape ? new Vector2(-insets.Right(), 0) : new Vector2(0, insets.Bottom());
    }

    protected override void OnFirstFrame()
    {
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        // A call to ShowBorderIndicator may come before the first frame; the check keeps that
        // indicator from being hidden again.
        if (!IsShowing())
        {
            HideBorderIndicator(fromStartup: true);
        }
    }
}
