using Stage;
using Stage.Rendering;

namespace Orvalis.ContentKit.Checking;

/// <summary>
/// What a camera has before it, worked out without a graphics context: a small picture of the square that the panels leave
/// free, in which each sample knows the nearest mesh.
/// </summary>
internal sealed class SampledView
{
    /// <summary>A sample is two pixels wide in a window of 800.</summary>
    private const int Side = 336;

    private const float Near = 0.05f;

    private readonly CameraPose pose;
    private readonly Dictionary<Placed, int> samples;

    public SampledView(IReadOnlyList<Placed> meshes, CameraPose pose)
    {
        this.pose = pose;
        samples = NearestOf(meshes).OfType<Placed>().CountBy(mesh => mesh).ToDictionary();
    }

    /// <summary>At how many samples a click meets one of these.</summary>
    public int SamplesOf(IEnumerable<Placed> targets) => targets.Sum(samples.GetValueOrDefault);

    private static float Cross(Vector3 from, Vector3 to, float x, float y) =>
        (to.X - from.X) * (y - from.Y) - (to.Y - from.Y) * (x - from.X);

    private static void Fill(Vector3 a, Vector3 b, Vector3 c, Action<int, float> visit)
    {
        (Vector3 min, Vector3 max) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        float area = Cross(a, b, c.X, c.Y);
        if (min.Z <= 0 || area == 0)
        {
            return;
        }

        for (int y = (int)MathF.Ceiling(Math.Max(min.Y, 0)); y <= max.Y && y < Side; y++)
        {
            for (int x = (int)MathF.Ceiling(Math.Max(min.X, 0)); x <= max.X && x < Side; x++)
            {
                (float u, float v) = (Cross(b, c, x, y) / area, Cross(c, a, x, y) / area);
                if (u >= 0 && v >= 0 && u + v <= 1)
                {
                    visit(y * Side + x, u * a.Z + v * b.Z + (1 - u - v) * c.Z);
                }
            }
        }
    }

    private Placed?[] NearestOf(IEnumerable<Placed> drawn)
    {
        (float[] nearness, var nearest) = (new float[Side * Side], new Placed?[Side * Side]);
        foreach (Placed mesh in drawn)
        {
            Draw(mesh, (sample, near) =>
            {
                if (near > nearness[sample])
                {
                    (nearness[sample], nearest[sample]) = (near, mesh);
                }
            });
        }

        return nearest;
    }

    /// <param name="visit">Gets each covered sample with the reciprocal of its depth.</param>
    private void Draw(Placed mesh, Action<int, float> visit)
    {
        Matrix4x4 toCamera = mesh.ToWorld * Matrix4x4.CreateTranslation(-pose.Position)
            * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(pose.Rotation));
        float scale = Side / 2 / (CameraPose.HalfHeightAtOneUnit * CameraPose.FreeShare);
        Vector3[] points = Array.ConvertAll(mesh.Mesh.Positions,
            position => Vector3.Transform(position, toCamera) is { Z: > Near } seen
            ? new Vector3(seen.AsVector2() * scale / seen.Z + new Vector2(Side / 2), 1 / seen.Z)
            : default);
        int[] corners = mesh.Mesh.GetTriangles();
        for (int i = 0; i < corners.Length; i += 3)
        {
            Fill(points[corners[i]], points[corners[i + 1]], points[corners[i + 2]], visit);
        }
    }

    /// <summary>A mesh in its place, with the object that a click on it selects.</summary>
    public sealed class Placed(SceneObject owner)
    {
        public Mesh Mesh { get; } = owner.Require<MeshRenderer>().Mesh!;

        public Matrix4x4 ToWorld { get; } = owner.LocalToWorld;

        public SceneObject Selects { get; } =
            owner.Name.TakeWhile(letter => letter == '^').Aggregate(owner, (part, _) => part.Parent!);

        /// <summary>Its name tells whether it belongs to one sex only.</summary>
        public bool IsIn(string body) =>
            !owner.Name.Contains(body == GenderController.Male ? "#female" : "#male", StringComparison.OrdinalIgnoreCase);
    }
}
