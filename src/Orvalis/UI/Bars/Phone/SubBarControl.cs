/*
 * Rolls the strip by playing a clip on its anchored position, along X when upright and Y
 * otherwise. The roll methods pass an index to RollTo, which starts from the current coordinate
 * and multiplies by screenSize. That size is set in the first frame; an earlier roll would aim at
 * 0.
 */
namespace Orvalis.UI;

/// <summary>A strip three screens long that rolls from one of three sub-bars to another.</summary>
[Promised]
public sealed class SubBarControl : Component
{
    public bool isPortraitOrientation { get; set; }

    public float screenSize { get; private set; }

    private AnimatedProperty<CanvasRect> Coordinate =>
        isPortraitOrientation ? CanvasProperties.AnchoredX : CanvasProperties.AnchoredY;

    public void rollSubBarToHistory(float duration) => RollTo(0, duration);

    public void rollSubBarToNotes(float duration) => RollTo(1, duration);

    public void rollSubBarToMore(float duration) => RollTo(2, duration);

    /// <summary>Without a duration the strip is put at the end at once.</summary>
    public void doProceduralAnimation(float start, float stop, float duration)
    {
        ClipPlayer clip = Owner.GetOrAdd<ClipPlayer>();
        // Stopped first, or a running clip could overwrite the position written below.
        clip.Stop();
        if (duration == 0)
        {
            Coordinate.Write(Owner.Rect, stop);
            return;
        }

        clip.Clear();
        clip.SetCurve(Owner.Rect, Coordinate, new Curve(new CurveKey(0, start), new CurveKey(duration, stop, 6, 100)));
        clip.Play();
    }

    protected override void OnFirstFrame()
    {
        screenSize = ScalingManager.ScaledSmallDimension;
        Owner.Rect.SetSize(isPortraitOrientation ? Axis.Horizontal : Axis.Vertical, 3 * screenSize);
    }

    /// <summary>
    /// With a screenSize of 400, indexes 0, 1 and 2 stop at 0, -400 and -800 upright, otherwise at
    /// 400, 800 and 1200.
    /// </summary>
    private void RollTo(int index, float duration) =>
        doProceduralAnimation(Coordinate.Read(Owner.Rect), (isPortraitOrientation ? -index : index + 1) * screenSize, duration);
}
