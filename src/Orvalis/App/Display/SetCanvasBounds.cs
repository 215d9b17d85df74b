namespace Orvalis.App;

/// <summary>The strips at the screen's edges that the interface keeps clear of. On a desktop all four are 0.</summary>
public sealed class SetCanvasBounds : Manager<SetCanvasBounds>
{
    /// <summary>The safe area as it was when an inset was last read.</summary>
    public Rect lastSafeArea { get; private set; }

    /// <summary>In canvas units when <paramref name="scaled"/>, else in pixels. A cut-out on one side counts for both.</summary>
    public float Left(bool scaled = true) => Offsets(scaled).X;

    /// <inheritdoc cref="Left"/>
    public float Right(bool scaled = true) => Offsets(scaled).Width;

    public float Top(bool scaled = true) => Offsets(scaled).Height;

    public float Bottom(bool scaled = true) => Offsets(scaled).Y;

    /// <summary>In pixels, with the whole horizontal unsafe width in place of x.</summary>
    public Rect GetSafeArea()
    {
        Insets insets = Screen.SafeArea;
        float unsafeWidth = insets.Left + insets.Right;
        return new Rect(unsafeWidth, insets.Bottom, Screen.Width - unsafeWidth, Screen.Height - insets.Bottom - insets.Top);
    }

    /// <summary>The four insets in pixels: x is left, y bottom, width right, height top.</summary>
    [Promised]
    public Rect GetCurrentSafeAreaOffsets() => Offsets(scaled: false);

    /// <summary>As <see cref="GetCurrentSafeAreaOffsets"/>, in canvas units.</summary>
    public Rect GetScaledSafeAreaOffsets() => Offsets(scaled: true);

    private Rect Offsets(bool scaled)
    {
        Rect area = lastSafeArea = GetSafeArea();
        float unit = scaled ? ScalingManager.ScaleFactor : 1;
        return new Rect(area.X / unit, area.Y / unit, area.X / unit, (Screen.Height - area.Max.Y) / unit);
    }
}
