namespace Orvalis.ContentKit.Sections;

/// <summary>Irregularity that is the same in every build. All values lie between -1 and 1.</summary>
internal static class Noise
{
    private static readonly Vector2[] WaveWays =
        [.. Enumerable.Range(0, 7).Select(i => MathF.SinCos(0.449f * i + 0.12f * At(i, 0, 0)))
            .Select(way => new Vector2(way.Cos, way.Sin))];

    public static float At(int x, int y, int seed)
    {
        uint hash = (uint)x * 374761393u + (uint)y * 668265263u + (uint)seed * 2246822519u;
        hash = (hash ^ (hash >> 13)) * 1274126177u;
        hash = (hash ^ (hash >> 16)) * 2654435761u;
        return (hash >> 8) / 8388608f - 1;
    }

    /// <param name="size">Of its blotches, in millimetres.</param>
    public static float Smooth(Vector2 place, float size, int seed)
    {
        // Turned, so that the lattice does not line up with the picture.
        place = new Vector2(0.8f * place.X + 0.6f * place.Y, 0.8f * place.Y - 0.6f * place.X) / size;
        (int x, int y) = ((int)MathF.Floor(place.X), (int)MathF.Floor(place.Y));
        Vector2 share = place - new Vector2(x, y);
        share *= share * (new Vector2(3) - 2 * share);
        return float.Lerp(float.Lerp(At(x, y, seed), At(x + 1, y, seed), share.X),
            float.Lerp(At(x, y + 1, seed), At(x + 1, y + 1, seed), share.X), share.Y);
    }

    /// <summary>The distance to the nearest of lines that wind side by side, about so far apart, and never cross.</summary>
    public static float Maze(Vector2 place, float spacing, int seed)
    {
        (float height, Vector2 slope) = (0, default);
        for (int i = 0; i < WaveWays.Length; i++)
        {
            Vector2 way = WaveWays[i] * (MathF.PI / spacing);
            (float sine, float cosine) = MathF.SinCos(Vector2.Dot(way, place) + MathF.PI * At(i, seed, 3));
            (height, slope) = (height + sine, slope + way * cosine);
        }

        return MathF.Abs(height) / float.Hypot(slope.Length(), height * MathF.PI / spacing * 0.6f + 1e-3f);
    }

    /// <summary>
    /// The distances to the nearest and the second nearest of scattered points: the cells of lobules and bundles.
    /// </summary>
    public static (float Nearest, float Second, float Lot) Cells(Vector2 place, float size, int seed)
    {
        place /= size;
        (float nearest, float second, float lot) = (9, 9, 0);
        for (int i = 0; i < 9; i++)
        {
            (int x, int y) = ((int)MathF.Floor(place.X) + i % 3 - 1, (int)MathF.Floor(place.Y) + i / 3 - 1);
            float along = At(x, y, seed);
            float distance = Vector2.DistanceSquared(place, new Vector2(x + 0.5f + along / 2, y + 0.5f + At(y, x, ~seed) / 2));
            if (distance < nearest)
            {
                (second, nearest, lot) = (nearest, distance, along * 64 % 1);
            }
            else
            {
                second = MathF.Min(second, distance);
            }
        }

        return (MathF.Sqrt(nearest) * size, MathF.Sqrt(second) * size, lot);
    }
}
