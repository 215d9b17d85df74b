using Stage;

namespace Orvalis.ContentKit.Maps;

/// <summary>
/// What lies nearest in each pixel, seen from afar in one direction. Points are in the application's coordinates.
/// </summary>
internal sealed class DepthPicture
{
    private readonly Quaternion toCamera;
    private readonly Bounds frame;
    private readonly int width, height;
    private readonly float[] depths;

    /// <param name="framed">The picture holds just these points, in about so many pixels.</param>
    public DepthPicture(float yaw, float pitch, IEnumerable<Vector3> framed, int pixels)
    {
        toCamera = Quaternion.Inverse(Rotations.FromEuler(pitch, yaw, 0));
        frame = framed.Aggregate(Bounds.Empty, (all, point) => all.With(toCamera.Turn(point)));
        PixelSide = MathF.Sqrt(frame.Size.X * frame.Size.Y / pixels);
        (width, height) = ((int)(frame.Size.X / PixelSide) + 1, (int)(frame.Size.Y / PixelSide) + 1);
        depths = [.. Enumerable.Repeat(float.PositiveInfinity, width * height)];
    }

    /// <param name="corner">Of the triangle that covers the pixel: its first place in the list of corners.</param>
    public delegate void Nearer(int pixel, int corner, Vector3 weights);

    public float PixelSide { get; }

    /// <summary>Infinite where nothing was drawn.</summary>
    public IReadOnlyList<float> Depths => depths;

    /// <param name="found">Told of each pixel in which the mesh lies before all that was drawn so far.</param>
    public void Draw(Vector3[] positions, int[] corners, Nearer? found = null)
    {
        Vector3[] points = Array.ConvertAll(positions, point => (toCamera.Turn(point) - frame.Min) / PixelSide);
        for (int corner = 0; corner < corners.Length; corner += 3)
        {
            (Vector3 a, Vector3 b, Vector3 c) =
                (points[corners[corner]], points[corners[corner + 1]], points[corners[corner + 2]]);
            Vector3 low = Vector3.Min(a, Vector3.Min(b, c)), high = Vector3.Max(a, Vector3.Max(b, c));
            if (high.X < 0 || high.Y < 0 || low.X > width || low.Y > height)
            {
                continue;
            }

            Raster.Cover(a.AsVector2(), b.AsVector2(), c.AsVector2(), 0, (x, y, _, weights) =>
            {
                float depth = Raster.Blend(weights, a, b, c).Z;
                if ((uint)x < width && (uint)y < height && depth < depths[y * width + x])
                {
                    depths[y * width + x] = depth;
                    found?.Invoke(y * width + x, corner, weights);
                }
            });
        }
    }
}
