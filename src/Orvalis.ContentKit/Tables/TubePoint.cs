namespace Orvalis.ContentKit.Tables;

/// <summary>A point on the middle line of a tube.</summary>
/// <param name="Wide">The direction of the first radius; zero for a round tube.</param>
internal readonly record struct TubePoint(Vector3 Centre, Vector2 Radii, Vector3 Wide)
{
    public float Thinnest => MathF.Min(Radii.X, Radii.Y);

    /// <param name="n">"x y z r" or "x y z ra rb ux uy uz".</param>
    public static TubePoint From(float[] n) => n.Length == 4
        ? new TubePoint(new Vector3(n), new Vector2(n[3]), Vector3.Zero)
        : new TubePoint(new Vector3(n), new Vector2(n[3], n[4]), new Vector3(n.AsSpan(5)));

    public static TubePoint Lerp(TubePoint a, TubePoint b, float share) =>
        new(Vector3.Lerp(a.Centre, b.Centre, share), Vector2.Lerp(a.Radii, b.Radii, share), Vector3.Lerp(a.Wide, b.Wide, share));
}
