namespace Stage.Rendering;

/// <summary>
/// Measures how far away things are, without the graphics card. A surface counts from the sides from which it is drawn.
/// </summary>
public static class RayMeeting
{
    /// <summary>Boxes are larger by this: a corner of a triangle often is one of its box, which rounding must not put beside the ray.</summary>
    private static readonly Vector3 hair = new(1e-4f);

    /// <summary>None if the ray passes it by. Whether it is switched on plays no part.</summary>
    public static float? DistanceTo(this MeshRenderer renderer, Ray ray)
    {
        if (renderer.Mesh is not { } mesh || float.IsPositiveInfinity(ray.DistanceTo(renderer.Bounds)))
        {
            return null;
        }

        // Unlike a ray's own direction this one keeps its length, so that distances are those of the world.
        Vector3 origin = renderer.Owner.PointToLocal(ray.Origin);
        Vector3 way = renderer.Owner.PointToLocal(ray.PointAt(1)) - origin;
        Matrix4x4 toRay = renderer.Owner.LocalToWorld * SpaceAlong(ray);
        int front = renderer.SharedMaterial.Shader.ShowsBackFaces ? 0 : -MathF.Sign(toRay.GetDeterminant());
        float nearest = float.PositiveInfinity;
        Span<int> corners = stackalloc int[3 * TriangleRuns.Length];
        for (int run = 0; run < mesh.Runs.Boxes.Length; run++)
        {
            if (DistanceTo(mesh.Runs.Boxes[run], origin, way) >= nearest)
            {
                continue;
            }

            Span<int> triangles = mesh.Corners.CopyTo(corners, corners.Length * run);
            for (int i = 0; i < triangles.Length; i += 3)
            {
                Vector3 a = Vector3.Transform(mesh.Positions[triangles[i]], toRay);
                Vector3 b = Vector3.Transform(mesh.Positions[triangles[i + 1]], toRay);
                Vector3 c = Vector3.Transform(mesh.Positions[triangles[i + 2]], toRay);
                nearest = MathF.Min(nearest, DepthOf(a, b, c, front));
            }
        }

        return float.IsFinite(nearest) ? nearest : null;
    }

    /// <summary>To where it enters a box, or infinite if it passes that by.</summary>
    internal static float DistanceTo(this Ray ray, in Bounds box) => DistanceTo(box, ray.Origin, ray.Direction);

    private static float DistanceTo(in Bounds box, Vector3 origin, Vector3 way)
    {
        // Along an axis on which the ray does not move, these are infinite, or no numbers at all right on a side.
        Vector3 toMin = (box.Min - hair - origin) / way, toMax = (box.Max + hair - origin) / way;
        (Vector3 entry, Vector3 exit) = (Vector3.MinNumber(toMin, toMax), Vector3.MaxNumber(toMin, toMax));
        float last = MathF.Min(exit.X, MathF.Min(exit.Y, exit.Z));
        float first = MathF.Max(0, MathF.Max(entry.X, MathF.Max(entry.Y, entry.Z)));
        return last >= first ? first : float.PositiveInfinity;
    }

    /// <summary>Into a space in which the ray runs along z from the origin.</summary>
    private static Matrix4x4 SpaceAlong(Ray ray)
    {
        Vector3 ahead = ray.Direction;
        var right = Vector3.Normalize(Vector3.Cross(MathF.Abs(ahead.Y) < 0.7f ? Vector3.UnitY : Vector3.UnitX, ahead));
        Vector3 up = Vector3.Cross(ahead, right);
        return Matrix4x4.CreateTranslation(-ray.Origin) * new Matrix4x4(
            right.X, up.X, ahead.X, 0,
            right.Y, up.Y, ahead.Y, 0,
            right.Z, up.Z, ahead.Z, 0,
            0, 0, 0, 1);
    }

    /// <summary>
    /// Where the z axis meets a triangle. What it says of an edge does not depend on which of two triangles is asked: no ray slips
    /// through a seam, or a corner at which several meet.
    /// </summary>
    /// <param name="front">The sign of its front, if it can be seen only from there; 0 for both sides.</param>
    private static float DepthOf(Vector3 a, Vector3 b, Vector3 c, int front)
    {
        float atA = b.X * c.Y - b.Y * c.X, atB = c.X * a.Y - c.Y * a.X, atC = a.X * b.Y - a.Y * b.X;
        float all = atA + atB + atC;
        bool isMet = all > 0 ? front >= 0 && atA >= 0 && atB >= 0 && atC >= 0 : all < 0 && front <= 0 && atA <= 0 && atB <= 0 && atC <= 0;
        float depth = (atA * a.Z + atB * b.Z + atC * c.Z) / all;
        return isMet && depth >= 0 ? depth : float.PositiveInfinity;
    }
}
