namespace Orvalis.App;

/// <summary>Scales the interface, which is laid out once for a reference screen of each device class, to the window.</summary>
public sealed class ScalingManager : Manager<ScalingManager>
{
    /// <summary>In pixels. Down to this size the tablet's interface keeps its smallest text eleven pixels high.</summary>
    public const int LeastTabletWidth = 768, LeastTabletHeight = 640;

    private const float TabletShortSide = 1536;
    private const float LeastLegibleFactor = 0.5f;

    private static readonly Vector2 SmallPhone = new(640, 1136);
    private static readonly Vector2 LargePhone = new(750, 1334);

    public static CanvasRoot? canvasScalerRef
    {
        get => field.OrNull();
        private set;
    }

    /// <summary>Pixels to one canvas unit.</summary>
    public static float ScaleFactor => canvasScalerRef?.ScaleFactor ?? 1;

    public static float ScaledScreenWidth => Screen.Width / ScaleFactor;

    public static float ScaledScreenHeight => Screen.Height / ScaleFactor;

    public static float ScaledBigDimension => Math.Max(ScaledScreenWidth, ScaledScreenHeight);

    public static float ScaledSmallDimension => Math.Min(ScaledScreenWidth, ScaledScreenHeight);

    public static float GetPixelsPerUnit() => canvasScalerRef?.ReferencePixelsPerUnit ?? 100;

    public static void UpdateScaling()
    {
        if (canvasScalerRef is { } canvas)
        {
            canvas.ScaleFactor = FactorFor(Screen.Width, Screen.Height, UniversalAppMaster.IsIPhone());
            canvas.ReferencePixelsPerUnit = canvas.ScaleFactor < 0.6f ? 200 : 100;
        }
    }

    protected override void OnCreate()
    {
        canvasScalerRef = Owner.Require<CanvasRoot>();
        UpdateScaling();
    }

    private static float FactorFor(int width, int height, bool isPhone)
    {
        (float shortSide, float longSide) = (Math.Min(width, height), Math.Max(width, height));

        // The long side has no say here, or the interface would jump while a window is pulled wider.
        if (!isPhone)
        {
            float room = Math.Min(1, Math.Min((float)width / LeastTabletWidth, (float)height / LeastTabletHeight));
            return Math.Clamp(shortSide / TabletShortSide, LeastLegibleFactor * room, 1);
        }

        if (shortSide < SmallPhone.X && longSide < SmallPhone.Y)
        {
            return shortSide / SmallPhone.X;
        }

        return shortSide > LargePhone.X && longSide > LargePhone.Y ? shortSide / LargePhone.X : 1;
    }
}
