using System.Runtime.CompilerServices;

namespace Stage.Rendering;

/// <summary>Takes a mesh's points to the pixels of the layer that it is drawn into; z is the distance along the sight.</summary>
internal readonly struct PixelSpace
{
    private readonly Matrix4x4 toPixels;
    private readonly float near;
    private readonly float front;

    /// <param name="size">Of the part of the layer that the lens fills.</param>
    public PixelSpace(DrawItem item, in Lens lens, Vector2 size)
    {
        Vector2 scale = size / lens.Area.Size;
        (Vector2 focus, Vector2 centre) = (lens.FocalLength * scale, (lens.Centre - lens.Area.Min) * scale);
        toPixels = item.World * lens.View * new Matrix4x4(focus.X, 0, 0, 0, 0, focus.Y, 0, 0, centre.X, centre.Y, 1, 0, 0, 0, 0, 1);
        near = lens.Near;
        front = item.Shader.ShowsBackFaces ? 0 : item.World.GetDeterminant() < 0 ? 1 : -1;
        Magnification = focus.Y;
        Stretch = MathF.Max(item.World.X.Length(), MathF.Max(item.World.Y.Length(), item.World.Z.Length()));
        Frustum = new Frustum(item.World * lens.View * lens.Projection);
    }

    /// <summary>The pixels that one unit of the world covers at a distance of one unit.</summary>
    public float Magnification { get; }

    /// <summary>The most units of the world that one of the mesh's becomes.</summary>
    public float Stretch { get; }

    /// <summary>In the mesh's own space.</summary>
    public Frustum Frustum { get; }

    /// <summary>A point that is too near to have a pixel gets a z of 0.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Vector3 Project(Vector3 point)
    {
        var seen = Vector3.Transform(point, toPixels);
        float share = 1 / seen.Z;
        return seen.Z < near ? default : seen * new Vector3(share, share, 1);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool FacesAway(Vector3 a, Vector3 b, Vector3 c) => front * ((b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X)) < 0;
}
