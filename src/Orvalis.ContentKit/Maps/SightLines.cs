using Stage;
using Stage.Rendering;

namespace Orvalis.ContentKit.Maps;

/// <summary>How a region shows from one direction.</summary>
/// <param name="Area">Of what is seen of it, in square millimetres.</param>
/// <param name="Box">Around what is seen of it, in the application's coordinates.</param>
internal readonly record struct Sight(float Yaw, float Pitch, float Area, Bounds Box);

/// <summary>Looks at meshes with a map of regions from all around, without a graphics card.</summary>
internal static class SightLines
{
    private const int Pixels = 40_000;

    private static readonly (float Yaw, float Pitch)[] Directions =
    [
        .. from pitch in (float[])[0, 40, -40, 75, -75]
           from yaw in (float[])[0, -45, 45, -90, 90, -135, 135, 180]
           select (yaw, pitch),
    ];

    /// <param name="meshes">In the application's coordinates; they hide each other.</param>
    /// <returns>For each colour that shows, the direction from which it shows best. A level look is preferred.</returns>
    public static Dictionary<Color, Sight> Best(IReadOnlyList<Mesh> meshes, Texture map) => Directions.AsParallel().AsOrdered()
        .SelectMany(direction => Look(meshes, map, direction.Yaw, direction.Pitch)).ToList()
        .GroupBy(seen => seen.Key, seen => seen.Value)
        .ToDictionary(sights => sights.Key, sights => sights.MaxBy(sight => sight.Area * (1 - MathF.Abs(sight.Pitch) / 200)));

    /// <summary>The colours of which no direction shows this many square millimetres.</summary>
    public static List<Color> Unseen(IReadOnlyList<Mesh> meshes, Texture map, IEnumerable<Color> colours, float leastArea)
    {
        List<Color> unseen = [.. colours];
        foreach ((float yaw, float pitch) in Directions.TakeWhile(_ => unseen.Count > 0))
        {
            Dictionary<Color, Sight> sights = Look(meshes, map, yaw, pitch);
            unseen.RemoveAll(colour => sights.GetValueOrDefault(colour).Area >= leastArea);
        }

        return unseen;
    }

    private static Dictionary<Color, Sight> Look(IReadOnlyList<Mesh> meshes, Texture map, float yaw, float pitch)
    {
        var picture = new DepthPicture(yaw, pitch, meshes.SelectMany(mesh => mesh.Positions), Pixels);
        var hits = new (Mesh? Mesh, int[] Corners, int First, Vector3 Weights)[picture.Depths.Count];
        foreach (Mesh mesh in meshes)
        {
            int[] corners = mesh.GetTriangles();
            picture.Draw(mesh.Positions, corners, (pixel, corner, weights) => hits[pixel] = (mesh, corners, corner, weights));
        }

        float area = MathF.Pow(picture.PixelSide * SceneFrame.MillimetresPerUnit, 2);
        Dictionary<Color, Sight> sights = [];
        Color current = default;
        Sight sight = default;
        foreach ((Mesh? mesh, int[] corners, int first, Vector3 weights) in hits)
        {
            if (mesh is { TextureCoordinates: { } places, Positions: var points })
            {
                (int a, int b, int c) = (corners[first], corners[first + 1], corners[first + 2]);
                Color colour = ColourAt(map, places[a] * weights.X + places[b] * weights.Y + places[c] * weights.Z);
                if (colour != current)
                {
                    sights[current] = sight;
                    (current, sight) = (colour, sights.GetValueOrDefault(colour, new Sight(yaw, pitch, 0, Bounds.Empty)));
                }

                Vector3 point = Raster.Blend(weights, points[a], points[b], points[c]);
                sight = sight with { Area = sight.Area + area, Box = sight.Box.With(point) };
            }
        }

        sights[current] = sight;
        return sights;
    }

    private static Color ColourAt(Texture map, Vector2 place) => map.GetPixel(
        Math.Clamp((int)(place.X * map.Width), 0, map.Width - 1),
        Math.Clamp(map.Height - 1 - (int)(place.Y * map.Height), 0, map.Height - 1)).WithAlpha(1);
}
