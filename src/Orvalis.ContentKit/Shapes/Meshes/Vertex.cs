namespace Orvalis.ContentKit.Shapes;

/// <summary>A point of a mesh with all that is known about it, in the millimetres of the tables.</summary>
internal struct Vertex
{
    public Vector3 Position;
    public Vector3 Normal;

    /// <summary>Which fibre the point lies on: the same all along one fibre, and in millimetres from one to the next.</summary>
    public Vector2 Across;

    /// <summary>0 at a muscle's origin, 1 at its insertion.</summary>
    public float Along;

    /// <summary>0 on flesh, 1 on tendon.</summary>
    public float Tendon;

    /// <summary>Linear colour laid over the material's, multiplied by its cover, which stands in W.</summary>
    public Vector4 Paint;

    public static Vertex Lerp(in Vertex a, in Vertex b, float share) => new()
    {
        Position = Vector3.Lerp(a.Position, b.Position, share),
        Normal = Vector3.Lerp(a.Normal, b.Normal, share).Unit(),
        Across = Vector2.Lerp(a.Across, b.Across, share),
        Along = float.Lerp(a.Along, b.Along, share),
        Tendon = float.Lerp(a.Tendon, b.Tendon, share),
        Paint = Vector4.Lerp(a.Paint, b.Paint, share),
    };
}
