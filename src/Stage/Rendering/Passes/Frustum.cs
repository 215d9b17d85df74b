namespace Stage.Rendering;

/// <summary>The space that a projection can see, for leaving out boxes that lie wholly outside it.</summary>
internal readonly struct Frustum
{
    private readonly Vector4[] planes;

    public Frustum(in Matrix4x4 toClip)
    {
        Matrix4x4 columns = Matrix4x4.Transpose(toClip);
        Vector4 w = columns.W;
        planes = [w + columns.X, w - columns.X, w + columns.Y, w - columns.Y, w + columns.Z, w - columns.Z];
    }

    public bool MaySee(in Bounds bounds)
    {
        var min = new Vector4(bounds.Min, 1);
        var max = new Vector4(bounds.Max, 1);
        foreach (Vector4 plane in planes)
        {
            if (Vector4.Sum(Vector4.MaxNative(plane * min, plane * max)) < 0)
            {
                return false;
            }
        }

        return true;
    }
}
