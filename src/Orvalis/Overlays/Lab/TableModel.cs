/*
 * Makes the tray and the column the same way: Add sweeps a profile round a rectangle with rounded
 * corners and turns the resulting rings of points into one closed mesh. Build supplies the
 * profiles, whose x is the distance outward from the corner centres and whose y is the height.
 */
namespace Orvalis.Overlays;

/// <summary>A steel dissection table: a tray with a rolled rim on one column. The tray's floor lies at height 0.</summary>
internal static class TableModel
{
    private const int StepsPerCorner = 10;

    public static SceneObject Build(SceneObject parent)
    {
        var model = new SceneObject("Model", parent);
        Add(model, "Tray", new Color(0.66f, 0.71f, 0.74f), new Vector2(1.75f, 4.55f),
        [
            new(0.02f, 0), new(0.25f, 0), new(0.3f, 0.005f), new(0.35f, 0.08f), new(0.38f, 0.11f), new(0.43f, 0.12f),
            new(0.48f, 0.1f), new(0.5f, 0.05f), new(0.5f, -0.22f), new(0.47f, -0.28f), new(0.4f, -0.3f), new(0.02f, -0.3f),
        ]);
        // The column starts at -0.29, just above the tray's underside at -0.3, so the two overlap
        // and leave no gap.
        Add(model, "Column", new Color(0.52f, 0.57f, 0.61f), new Vector2(0.45f, 1.3f),
        [
            new(0.3f, -0.29f), new(0.3f, -3.3f), new(0.31f, -3.45f), new(0.4f, -3.52f), new(0.95f, -3.56f), new(1.05f, -3.6f),
            new(1.08f, -3.68f), new(1.08f, -3.8f), new(1, -3.82f),
        ]);
        return model;
    }

    /// <summary>Leads a profile of radius and height round a rectangle, and closes it above and below.</summary>
    private static void Add(SceneObject model, string name, Color colour, Vector2 half, Vector2[] profile)
    {
        // Each corner has 11 points, both ends of its quarter circle included, so a ring has 44.
        // Point 13 is corner 1, step 2, at 108 degrees.
        const int Ring = 4 * (StepsPerCorner + 1);
        List<Vector3> points = [];
        foreach (Vector2 point in profile)
        {
            for (int i = 0; i < Ring; i++)
            {
                (int corner, int step) = Math.DivRem(i, StepsPerCorner + 1);
                (float sin, float cos) = MathF.SinCos((corner + (float)step / StepsPerCorner) * MathF.PI / 2);
                Vector2 centre = half * new Vector2(corner is 0 or 3 ? 1 : -1, corner < 2 ? 1 : -1);
                points.Add(new Vector3(centre.X + cos * point.X, point.Y, centre.Y + sin * point.X));
            }
        }

        List<int> triangles = [];
        int last = points.Count - Ring;
        for (int i = 0; i < last; i++)
        {
            // Wraps within the ring: after point 43 comes point 0, not 44, which starts the next
            // ring.
            int next = i - i % Ring + (i + 1) % Ring;
            triangles.AddRange([i, next, next + Ring, i, next + Ring, i + Ring]);
        }

        for (int i = 1; i < Ring - 1; i++)
        {
            // Fans from the first point of the first and last rings close the ends. Their winding
            // is opposite, so that they face opposite ways.
            triangles.AddRange([0, i + 1, i, last, last + i, last + i + 1]);
        }

        new SceneObject(name, model).Add(new MeshRenderer
        {
            Mesh = new Mesh([.. points], [.. triangles]) { Name = name },
            SharedMaterial = new Material(Shader.Lit, name) { Color = colour, Gloss = 0.45f },
        });
    }
}
