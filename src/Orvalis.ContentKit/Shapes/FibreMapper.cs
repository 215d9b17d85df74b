namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// Tells every vertex of a muscle which fibre it lies on and how far along. Places are measured from the line of pull and
/// relative to the muscle's width there, so the fibres spread over the belly and gather towards the tendons.
/// </summary>
internal sealed class FibreMapper
{
    private const int Stations = 17;

    private readonly Vector3[] line;
    private readonly float[] lengths;
    private readonly Vector3[] sideways;
    private readonly Section[] sections = new Section[Stations];
    private readonly Vector2 widest;
    private readonly Vector2 usualSpread;

    /// <param name="mesh">The fine level, from which the widths are taken.</param>
    public FibreMapper(Vector3[] pull, ShapeMesh mesh)
    {
        line = Spline.Through(pull, 6, Vector3.Lerp);
        lengths = Spline.Lengths(line);
        sideways = new Vector3[line.Length];
        Vector3 carried = Spline.Direction(line, 0).AnySquare();
        for (int i = 0; i < line.Length; i++)
        {
            sideways[i] = carried = carried.SquareTo(Spline.Direction(line, i)).Unit();
        }

        var samples = new (float Along, Vector2 Offset, float Area)[mesh.TriangleCount];
        for (int triangle = 0; triangle < samples.Length; triangle++)
        {
            (Vector3 a, Vector3 b, Vector3 c) = mesh.Corners(triangle);
            (float along, Vector2 offset) = Locate((a + b + c) / 3);
            samples[triangle] = (along, offset, Vector3.Cross(b - a, c - a).Length());
        }

        float skew = samples.Sum(s => s.Area * 2 * s.Offset.X * s.Offset.Y);
        float stretch = samples.Sum(s => s.Area * (s.Offset.X * s.Offset.X - s.Offset.Y * s.Offset.Y));
        (widest.Y, widest.X) = MathF.SinCos(MathF.Atan2(skew, stretch) / 2);
        for (int station = 0; station < Stations; station++)
        {
            sections[station] = MeasureSection(samples, station / (Stations - 1f));
            usualSpread += sections[station].Spread / Stations;
        }
    }

    public void Map(ShapeMesh mesh)
    {
        // On a flat muscle the depth would draw contour lines instead of fibres, so there only the width counts.
        float roundness = Math.Clamp((usualSpread.Y / usualSpread.X - 0.45f) / 0.25f, 0, 1);
        foreach (ref Vertex vertex in mesh.Vertices.AsSpan())
        {
            (vertex.Along, Vector2 offset) = Locate(vertex.Position);
            float place = vertex.Along * (Stations - 1);
            int station = Math.Min((int)place, Stations - 2);
            (Section from, Section to) = (sections[station], sections[station + 1]);
            Vector2 centred = Turned(offset) - Vector2.Lerp(from.Centre, to.Centre, place - station);
            Vector2 relative = centred / Vector2.Lerp(from.Spread, to.Spread, place - station);
            Vector2 onCircle = relative * (1.4f / MathF.Max(relative.Length(), 0.3f));
            vertex.Across = Vector2.Lerp(relative with { Y = 0 }, onCircle, roundness) * usualSpread;
        }
    }

    private Vector2 Turned(Vector2 offset) => new(Vector2.Dot(offset, widest), offset.Y * widest.X - offset.X * widest.Y);

    private Section MeasureSection((float Along, Vector2 Offset, float Area)[] samples, float at)
    {
        Vector2 sum = default, squares = default;
        float total = 1e-9f;
        foreach ((float along, Vector2 offset, float area) in samples)
        {
            float apart = (along - at) / 0.14f, weight = area / (1 + apart * apart * apart * apart * apart * apart);
            Vector2 turned = Turned(offset);
            (sum, squares, total) = (sum + turned * weight, squares + turned * turned * weight, total + weight);
        }

        Vector2 centre = sum / total;
        return new Section(centre, Vector2.SquareRoot(Vector2.Max(squares / total - centre * centre, new Vector2(0.1f))));
    }

    /// <summary>
    /// The place on the line and the offset from it. All pieces of the line have a say, the nearest by far the most:
    /// beside a bend the single nearest point would jump.
    /// </summary>
    private (float Along, Vector2 Offset) Locate(Vector3 point)
    {
        (float along, Vector2 offset, double total) = (0, default, 0);
        for (int i = 0; i + 1 < line.Length; i++)
        {
            Vector3 forward = (line[i + 1] - line[i]).Unit(), away = point - line[i];
            float ahead = Vector3.Dot(away, forward), length = lengths[i + 1] - lengths[i];
            double distance = (away - forward * Math.Clamp(ahead, 0, length)).LengthSquared() + 1;
            double weight = (length + 1e-6) / (distance * distance * distance * distance);
            float share = (float)(weight / (total += weight));
            along = float.Lerp(along, lengths[i] + ahead, share);
            var beside = new Vector2(Vector3.Dot(away, sideways[i]), Vector3.Dot(away, Vector3.Cross(forward, sideways[i])));
            offset = Vector2.Lerp(offset, beside, share);
        }

        return (Math.Clamp(along / MathF.Max(lengths[^1], 1e-3f), 0, 1), offset);
    }

    private readonly record struct Section(Vector2 Centre, Vector2 Spread);
}
