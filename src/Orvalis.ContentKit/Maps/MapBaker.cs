using Stage.Rendering;

namespace Orvalis.ContentKit.Maps;

/// <summary>One region of a map, on one shape. Its colour is also its name there.</summary>
internal sealed record Coat(string Shape, Region Region, Stage.Color Colour);

/// <summary>
/// Paints regions into an atlas, in the form of <see cref="ShaderInput.RegionMap"/>: a texel holds the colour of its region and
/// its distance to the nearest outline.
/// </summary>
internal static class MapBaker
{
    /// <summary>No map tells distances beyond this many millimetres apart.</summary>
    public const float FullDepth = 2;

    private const float TexelsOfDepth = 4;

    /// <summary>Part of the key of every cached map.</summary>
    public static string Method { get; } = ShapeCache.HashOfSources("charting/") + ShapeCache.HashOfSources("maps/");

    /// <param name="coats">Later ones paint over earlier ones.</param>
    /// <returns>A PNG file.</returns>
    public static byte[] Bake(Atlas atlas, IEnumerable<Coat> coats)
    {
        var pixels = new byte[4 * atlas.Width * atlas.Height];
        for (int alpha = 3; alpha < pixels.Length; alpha += 4)
        {
            pixels[alpha] = byte.MaxValue;
        }

        Parallel.ForEach(coats.GroupBy(coat => coat.Shape), ofShape =>
            Paint(atlas, atlas.SheetOf(ofShape.Key), [.. ofShape], pixels));
        return new Texture(atlas.Width, atlas.Height, pixels).EncodePng();
    }

    private static void Paint(Atlas atlas, Atlas.Sheet sheet, Coat[] coats, byte[] pixels)
    {
        float fullDepth = TexelsOfDepth * atlas.Texel;
        Sample?[] samples = SamplesOf(sheet);
        for (int i = 0; i < samples.Length; i++)
        {
            if (samples[i] is { } sample)
            {
                (Stage.Color colour, float depth) = CoatAt(sample, coats, fullDepth);
                int at = 4 * (((int)sheet.Corner.Y + i / sheet.Width) * atlas.Width + (int)sheet.Corner.X + i % sheet.Width);
                (pixels[at], pixels[at + 1], pixels[at + 2], _) = colour.ToBytes();
                pixels[at + 3] = (byte)Math.Clamp(MathF.Round(byte.MaxValue * depth / fullDepth), 1, byte.MaxValue);
            }
        }
    }

    private static (Stage.Color Colour, float Depth) CoatAt(Sample sample, Coat[] coats, float fullDepth)
    {
        (Stage.Color colour, float depth) = (Stage.Color.Black, fullDepth);
        foreach (Coat coat in coats)
        {
            if (coat.Region.Reach.DistanceSquared(sample.Point) < fullDepth * fullDepth)
            {
                float inside = coat.Region.DepthAt(sample.Point, sample.Normal);
                (colour, depth) = coat.Colour == colour ? (colour, MathF.Max(depth, inside))
                    : inside > 0 ? (coat.Colour, inside)
                    : (colour, MathF.Min(depth, -inside));
            }
        }

        return (colour, depth);
    }

    // The coarse level takes what lies on the fine surface nearest to it, so that nothing jumps when the two change places.
    private static Sample?[] SamplesOf(Atlas.Sheet sheet)
    {
        var samples = new Sample?[sheet.Width * sheet.Height];
        Cover(sheet.Levels.Coarse, sheet.Width, samples);
        var fine = new SurfaceIndex(sheet.Levels.Fine);
        for (int i = 0; i < samples.Length; i++)
        {
            if (samples[i] is { } sample && fine.Measure(sample.Point) is var (distance, outwards))
            {
                samples[i] = sample with { Point = sample.Point - outwards * distance };
            }
        }

        Cover(sheet.Levels.Fine, sheet.Width, samples);
        return samples;
    }

    private static void Cover(ShapeMesh mesh, int width, Sample?[] samples)
    {
        for (int first = 0; first < mesh.Indices.Length; first += 3)
        {
            Vertex a = mesh.Vertices[mesh.Indices[first]], b = mesh.Vertices[mesh.Indices[first + 1]];
            Vertex c = mesh.Vertices[mesh.Indices[first + 2]];
            Raster.Cover(a.Across, b.Across, c.Across, Raster.Border, (x, y, gap, weights) =>
            {
                if (samples[y * width + x] is not { } known || gap < known.Gap)
                {
                    samples[y * width + x] = new Sample(Raster.Blend(weights, a.Position, b.Position, c.Position),
                        Raster.Blend(Vector3.Max(weights, Vector3.Zero), a.Normal, b.Normal, c.Normal).Unit(), gap);
                }
            });
        }
    }

    private readonly record struct Sample(Vector3 Point, Vector3 Normal, float Gap);
}
