using Orvalis.Input;
using Stage;

namespace Orvalis.ContentKit.Views;

/// <summary>Where a view's camera stands: it looks at the pivot from a distance, turned by yaw and pitch in degrees.</summary>
public readonly record struct CameraPose(Vector3 Pivot, float Yaw, float Pitch, float Distance)
{
    /// <summary>The share of the window's height that the bars and panels leave free, as a square in the middle.</summary>
    public const float FreeShare = 0.8f;

    // The ends of the scale in which timelines give a distance; the camera goes no further than the longer one.
    private const float Nearest = 0.1f;
    private const float Farthest = 12.5f;
    private const float ScaleSteps = 57;

    public static float HalfHeightAtOneUnit => MathF.Tan(float.DegreesToRadians(ObjectInspectionCamera.FieldOfView / 2));

    public Quaternion Rotation => Rotations.FromEuler(Pitch, Yaw, 0);

    public Vector3 Position => Pivot - Rotation.Turn(Vector3.UnitZ) * Distance;

    public string TimelineItem
    {
        get
        {
            float steps = Rounding.Length((Distance - Nearest) * ScaleSteps / Farthest + 1);
            return $"{{0|1|cameraMove|{Numbers.Format(Pivot)}|{Numbers.Format(new Vector3(Yaw, Pitch, steps))}}}";
        }
    }

    /// <summary>Reads back what <see cref="TimelineItem"/> wrote; none for a script without it.</summary>
    public static CameraPose? In(string script) =>
        script.Split("|cameraMove|") is [_, var rest, ..] && rest.Split('}')[0].Split('|') is { Length: >= 6 } parts
        && Numbers.TryParse(parts, out Vector3 pivot) && Numbers.TryParse(parts.AsSpan(3), out Vector3 orbit)
            ? new CameraPose(pivot, orbit.X, orbit.Y, (orbit.Z - 1) * Farthest / ScaleSteps + Nearest)
            : null;

    /// <summary>The nearest pose from that direction in which all the boxes are seen in the free square.</summary>
    /// <param name="zoom">Above 1 goes nearer than that.</param>
    public static CameraPose Framing(IEnumerable<Bounds> boxes, float yaw, float pitch, float zoom = 1)
    {
        Quaternion rotation = Rotations.FromEuler(pitch, yaw, 0), toCamera = Quaternion.Inverse(rotation);
        Vector3[] points = [.. boxes.SelectMany(Outline).Select(point => toCamera.Turn(point))];
        float slope = HalfHeightAtOneUnit * FreeShare;

        // The four planes of the viewing pyramid are pushed in until each touches a point; they meet at the camera.
        float right = points.Max(point => point.X - slope * point.Z), left = points.Min(point => point.X + slope * point.Z);
        float top = points.Max(point => point.Y - slope * point.Z), bottom = points.Min(point => point.Y + slope * point.Z);
        float depth = (points.Min(point => point.Z) + points.Max(point => point.Z)) / 2;
        float distance = depth + MathF.Max(right - left, top - bottom) / (2 * slope);
        Vector3 pivot = rotation.Turn(new Vector3((left + right) / 2, (bottom + top) / 2, depth));
        distance = Math.Clamp(distance / zoom, Nearest, Farthest);
        return new CameraPose(Rounding.Position(pivot), yaw, pitch, Rounding.Length(distance));
    }

    // Anatomy is round and seldom reaches into the corners of its box, so these are drawn in a little.
    private static IEnumerable<Vector3> Outline(Bounds box)
    {
        for (int i = 0; i < 27; i++)
        {
            var direction = new Vector3(i % 3 - 1, i / 3 % 3 - 1, i / 9 - 1);
            float reach = 1 - 0.1f * MathF.Max(0, direction.LengthSquared() - 1);
            yield return box.Center + box.Size / 2 * direction * reach;
        }
    }
}
