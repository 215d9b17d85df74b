namespace Stage.Widgets;

/// <summary>Shows which part of a scroll view's content is in sight, and scrolls it. It hides while everything fits.</summary>
public sealed class Scrollbar : CanvasComponent, IPointerDownHandler, IDragPrepareHandler, IDragHandler
{
    private float grip;

    public ScrollView View { get; set; } = null!;

    /// <summary>A child. The bar's own rectangle is the track that it runs in.</summary>
    public CanvasRect Handle { get; set; } = null!;

    public Axis Axis { get; set; } = Axis.Vertical;

    /// <summary>In canvas units.</summary>
    public float ShortestHandle { get; set; } = 48;

    /// <summary>The handle's share of the track.</summary>
    public float Size
    {
        get
        {
            float seen = View.Viewport.SizeAlong(Axis) / Math.Max(View.Content.SizeAlong(Axis), 1);
            return Maths.Clamp01(Math.Max(seen, ShortestHandle / Math.Max(Rect.SizeAlong(Axis), 1)));
        }
    }

    private int Index => (int)Axis;

    private float HandleStart => Maths.Clamp01(View.NormalizedPosition[Index]) * (1 - Size);

    /// <summary>A press on the handle takes hold of it there; one beside it fetches its middle.</summary>
    public void OnPointerDown(PointerEvent pointer)
    {
        grip = ShareAt(pointer) - HandleStart;
        if (grip < 0 || grip > Size)
        {
            grip = Size / 2;
            OnDrag(pointer);
        }
    }

    public void OnDragPrepare(PointerEvent pointer) => pointer.UsesDragThreshold = false;

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer.IsPrimary)
        {
            float progress = Maths.InverseLerp(0, 1 - Size, ShareAt(pointer) - grip);
            View.NormalizedPosition = View.NormalizedPosition.WithElement(Index, progress);
        }
    }

    protected override void OnEnable() => CanvasLayout.Finished += Follow;

    protected override void OnDisable() => CanvasLayout.Finished -= Follow;

    private float ShareAt(PointerEvent pointer) =>
        (Rect.ScreenToLocal(pointer.Position) - Rect.LocalRect.Min)[Index] / Math.Max(Rect.SizeAlong(Axis), 1);

    private void Follow()
    {
        bool isNeeded = View.Range[Index] > 0.5f && (Axis == Axis.Vertical ? View.Vertical : View.Horizontal);
        Handle.Owner.SetActive(isNeeded);
        if (Owner.Get<Graphic>() is { } track)
        {
            track.Enabled = isNeeded;
        }

        Handle.AnchorMin = Handle.AnchorMin.WithElement(Index, HandleStart);
        Handle.AnchorMax = Handle.AnchorMax.WithElement(Index, HandleStart + Size);
    }
}
