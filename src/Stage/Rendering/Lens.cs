namespace Stage.Rendering;

/// <summary>How a camera maps the world onto a picture of a given size, at one moment.</summary>
/// <param name="View">From the world to the camera's own space.</param>
/// <param name="Area">The whole pixels that the camera draws in.</param>
/// <param name="Centre">The pixel on the line of sight.</param>
/// <param name="FocalLength">The pixels that one unit covers at a distance of one unit.</param>
internal readonly record struct Lens(Matrix4x4 View, Rect Area, Vector2 Centre, float FocalLength, float Near, float Far)
{
    /// <summary>How much wider than high things are drawn.</summary>
    public float Stretch { get; init; } = 1;

    public Matrix4x4 Projection => ProjectionOnto(Area);

    private Vector2 Focus => new(FocalLength * Stretch, FocalLength);

    public static Lens Of(Camera camera, int width, int height)
    {
        var size = new Vector2(width, height);
        Vector2 min = Vector2.Round(Vector2.Clamp(camera.Viewport.Min, Vector2.Zero, Vector2.One) * size);
        Vector2 max = Vector2.Round(Vector2.Clamp(camera.Viewport.Max, Vector2.Zero, Vector2.One) * size);
        return Of(camera, Rect.Between(min, Vector2.Max(max, min + Vector2.One)), camera.LensShift);
    }

    public static Lens Of(Camera camera, Rect area, Vector2 shift)
    {
        Matrix4x4 view = Matrix4x4.CreateTranslation(-camera.Owner.Position)
            * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(camera.Owner.Rotation));
        if (camera.OwnProjection is { } own)
        {
            Vector2 focus = new Vector2(own.M11, own.M22) * area.Size / 2;
            Vector2 centre = area.Center - new Vector2(own.M13, own.M23) * area.Size / 2;
            return new Lens(view, area, centre, focus.Y, camera.Near, camera.Far) { Stretch = focus.X / focus.Y };
        }

        float focalLength = area.Height / 2 / MathF.Tan(float.DegreesToRadians(camera.FieldOfView) / 2);
        return new Lens(view, area, area.Center + shift, focalLength, camera.Near, camera.Far);
    }

    /// <summary>The square that a point stands for. Whole numbers name a pixel, which shows what lies at its middle.</summary>
    public static Rect PixelAround(Vector2 point)
    {
        Vector2 corner = point == Vector2.Round(point) ? point : point - new Vector2(0.5f);
        return new Rect(corner.X, corner.Y, 1, 1);
    }

    /// <summary>The projection under which just these pixels fill the viewport, with depths from -1 to 1.</summary>
    public Matrix4x4 ProjectionOnto(Rect pixels)
    {
        Vector2 scale = 2 * Focus / pixels.Size;
        Vector2 shift = 2 * (Centre - pixels.Center) / pixels.Size;
        return new Matrix4x4(
            scale.X, 0, 0, 0,
            0, scale.Y, 0, 0,
            shift.X, shift.Y, (Far + Near) / (Far - Near), 1,
            0, 0, -2 * Far * Near / (Far - Near), 0);
    }

    public Vector3 ToScreen(Vector3 point)
    {
        Vector3 seen = Vector3.Transform(point, View);
        Vector2 offset = seen.Z == 0 ? default : new Vector2(seen.X, seen.Y) * Focus / seen.Z;
        return new Vector3(Centre + offset, seen.Z);
    }

    public Vector3 ToWorld(Vector3 point)
    {
        var seen = new Vector3((new Vector2(point.X, point.Y) - Centre) * point.Z / Focus, point.Z);
        return Vector3.TransformNormal(seen - View.Translation, Matrix4x4.Transpose(View));
    }

    /// <summary>Around where a box shows; none unless all of it is in front of the camera.</summary>
    public Rect? Around(Bounds bounds)
    {
        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        for (int corner = 0; corner < 8; corner++)
        {
            Vector3 point = ToScreen(bounds.Min + bounds.Size * new Vector3(corner & 1, corner >> 1 & 1, corner >> 2));
            if (point.Z <= 0)
            {
                return null;
            }

            min = Vector2.Min(min, new Vector2(point.X, point.Y));
            max = Vector2.Max(max, new Vector2(point.X, point.Y));
        }

        return Rect.Between(min, max);
    }

    /// <summary>The whole pixels of the area that a box can cover.</summary>
    public Rect Covering(Bounds bounds)
    {
        if (Around(bounds) is not { } box)
        {
            return Area;
        }

        var margin = new Vector2(3);
        return Rect.Between(
            Vector2.Clamp(Vector2.Round(box.Min - margin), Area.Min, Area.Max),
            Vector2.Clamp(Vector2.Round(box.Max + margin), Area.Min, Area.Max));
    }
}
