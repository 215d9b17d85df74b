namespace Orvalis.ContentKit.Shapes;

/// <summary>Gives the vertices of a broad muscle their fibres from several lines of pull that lie side by side.</summary>
internal sealed class FibreFan
{
    private const float Step = 10;

    private readonly Vector4[][] net;
    private readonly float[] across;

    public FibreFan(Vector3[][] lines)
    {
        Vector4[][] rows = [.. lines[0].Select((_, row) => Array.ConvertAll(lines, line => line[row].AsVector4()))];
        net = SheetMesher.Refine(rows, Step);
        across = SheetMesher.Across(net);
    }

    public void Map(ShapeMesh mesh)
    {
        foreach (ref Vertex vertex in mesh.Vertices.AsSpan())
        {
            Vector2 place = Locate(vertex.Position);
            (vertex.Along, vertex.Across) = (Math.Clamp(place.X, 0, 1), new Vector2(place.Y, 0));
        }
    }

    /// <summary>
    /// Every mesh of the net says where the point would lie if the net went on like it; the nearest count most.
    /// </summary>
    private Vector2 Locate(Vector3 point)
    {
        Vector2 place = default;
        double total = 0;
        for (int row = 0; row + 1 < net.Length; row++)
        {
            for (int column = 0; column + 1 < across.Length; column++)
            {
                Vector3 corner = net[row][column].AsVector3(), away = point - corner;
                Vector3 down = net[row + 1][column].AsVector3() - corner, aside = net[row][column + 1].AsVector3() - corner;
                Vector3 normal = Vector3.Cross(down, aside);
                normal /= normal.LengthSquared() + 1;
                var steps = new Vector2(
                    Vector3.Dot(Vector3.Cross(away, aside), normal), Vector3.Dot(Vector3.Cross(down, away), normal));
                double distance = away.LengthSquared() + Step * Step, weight = 1 / (distance * distance * distance * distance);
                var guess = new Vector2((row + steps.X) / (net.Length - 1),
                    float.Lerp(across[column], across[column + 1], steps.Y));
                place = Vector2.Lerp(place, guess, (float)(weight / (total += weight)));
            }
        }

        return place;
    }
}
