namespace Stage.Rendering;

/// <summary>
/// Measures how far away things are, without the graphics card. A surface counts from the sides from which it is drawn.
/// </summary>
public static class RayMeeting
{
    /// <summary>None if the ray passes it by. Whether it is switched on plays no part.</summary>
    public static float? DistanceTo(this MeshRenderer renderer, Ray ray)
    {
        if (renderer.Mesh is not { } mesh || !Meets(renderer.Bounds, ray.Origin, ray.Direction))
        {
            return null;
        }

        // Unlike a ray's own direction this one keeps its length, so that distances are those of the world.
        Vector3 origin = renderer.Owner.PointToLocal(ray.Origin);
        Vector3 way = renderer.Owner.PointToLocal(ray.PointAt(1)) - origin;
        float nearest = float.PositiveInfinity;
        Span<int> corners = stackalloc int[3 * TriangleRuns.Length];
        for (int run = 0; run < mesh.Runs.Boxes.Length; run++)
        {
            if (!Meets(mesh.Runs.Boxes[run], origin, way))
            {
                continue;
            }

            Span<int> triangles = mesh.Corners.CopyTo(corners, corners.Length * run);
            for (int i = 0; i < triangles.Length; i += 3)
            {
                float distance = DistanceTo(mesh.Positions[triangles[i]], mesh.Positions[triangles[i + 1]],
                    mesh.Positions[triangles[i + 2]], origin, way, renderer.SharedMaterial.Shader.ShowsBackFaces);
                nearest = MathF.Min(nearest, distance);
            }
        }

        return float.IsFinite(nearest) ? nearest : null;
    }

    private static bool Meets(Bounds box, Vector3 origin, Vector3 way)
    {
        // Along an axis on which the ray does not move, these are infinite, or no numbers at all right on a side.
        Vector3 toMin = (box.Min - origin) / way, toMax = (box.Max - origin) / way;
        (Vector3 entry, Vector3 exit) = (Vector3.MinNumber(toMin, toMax), Vector3.MaxNumber(toMin, toMax));
        float last = MathF.Min(exit.X, MathF.Min(exit.Y, exit.Z));
        return last >= 0 && last >= MathF.Max(entry.X, MathF.Max(entry.Y, entry.Z));
    }

    private static float DistanceTo(Vector3 a, Vector3 b, Vector3 c, Vector3 origin, Vector3 way, bool alsoFromBehind)
    {
        (Vector3 ab, Vector3 ac, Vector3 start) = (b - a, c - a, origin - a);
        Vector3 face = Vector3.Cross(ab, ac);
        float against = -Vector3.Dot(face, way);
        if (against == 0 || (against < 0 && !alsoFromBehind))
        {
            return float.PositiveInfinity;
        }

        Vector3 across = Vector3.Cross(start, way);
        float u = Vector3.Dot(ac, across) / against, v = -Vector3.Dot(ab, across) / against;
        float distance = Vector3.Dot(start, face) / against;
        return u >= 0 && v >= 0 && u + v <= 1 && distance >= 0 ? distance : float.PositiveInfinity;
    }
}
