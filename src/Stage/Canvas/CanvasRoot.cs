namespace Stage.Canvas;

/// <summary>The top of an interface tree. It fills the screen wherever its object hangs, even below another canvas.</summary>
public sealed class CanvasRoot : CanvasComponent
{
    private static readonly List<CanvasRoot> running = [];

    /// <summary>Pixels to one canvas unit.</summary>
    public float ScaleFactor
    {
        get;
        set => SetLayout(ref field, value > 0 ? value : field);
    } = 1;

    /// <summary>A sprite with this many <see cref="Sprite.PixelsPerUnit"/> shows one of its pixels to a canvas unit.</summary>
    public float ReferencePixelsPerUnit
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Owner?.GetAllInChildren<Image>(includeInactive: true).ForEach(image => image.Rect.MarkForLayout());
            }
        }
    } = Sprite.UsualPixelsPerUnit;

    /// <summary>A canvas of higher order lies on top and takes the pointer first.</summary>
    public int SortOrder
    {
        get;
        set => SetLook(ref field, value);
    }

    /// <summary>
    /// Puts edges and baselines on whole pixels. Switch it off for things that glide along with the 3D picture.
    /// </summary>
    public bool SnapsToPixels
    {
        get;
        set => SetLook(ref field, value);
    } = true;

    /// <summary>The screen in canvas units.</summary>
    public Vector2 Size => new Vector2(Screen.Width, Screen.Height) / ScaleFactor;

    /// <summary>The canvases that show, from back to front.</summary>
    internal static CanvasRoot[] InOrder() => [.. running.OrderBy(canvas => canvas.SortOrder)];

    protected override void OnAttached() => Rect.BecomeRootOf(this);

    protected override void OnEnable() => running.Add(this);

    protected override void OnDisable() => running.Remove(this);
}
