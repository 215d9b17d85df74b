namespace Orvalis.AR;

/// <summary>The flat, unlit shapes that lie on the table.</summary>
internal static class GuideShapes
{
    /// <summary>Stands out on white paper as on dark wood.</summary>
    public static readonly Color Accent = Color.FromBytes(0, 168, 214);

    public static MeshRenderer AddGuide(this SceneObject parent, string name, Mesh? mesh, Color color) =>
        new SceneObject(name, parent) { Layer = parent.Layer }.Add(
            new MeshRenderer { Mesh = mesh, SharedMaterial = new Material(Shader.Unlit, name) { Color = color } });

    /// <summary>Level rectangles, given by x and z.</summary>
    public static Mesh Tiles(IReadOnlyList<Rect> tiles) => new(
        [.. tiles.SelectMany(tile => new Vector3[]
        {
            new(tile.X, 0, tile.Y), new(tile.X, 0, tile.Max.Y), new(tile.Max.X, 0, tile.Max.Y), new(tile.Max.X, 0, tile.Y),
        })],
        [.. Enumerable.Range(0, tiles.Count).SelectMany(tile => new[] { 0, 1, 2, 0, 2, 3 }.Select(corner => 4 * tile + corner))]);

    /// <summary>Bands between circles round the z axis, each circle with its own opacity.</summary>
    public static Mesh Rings(params (float Radius, float Alpha)[] circles)
    {
        const int Steps = 40;
        IEnumerable<int> vertices = Enumerable.Range(0, circles.Length * Steps);
        int Next(int index) => index - index % Steps + (index + 1) % Steps;
        Vector3 Place(int index) =>
            circles[index / Steps].Radius * new Vector3(float.CosPi(2f * index / Steps), float.SinPi(2f * index / Steps), 0);
        int[] Band(int at) => [at, Next(at), at + Steps, Next(at), Next(at) + Steps, at + Steps];
        int[] triangles = [.. vertices.SkipLast(Steps).SelectMany(Band)];
        return new Mesh([.. vertices.Select(Place)], triangles)
        {
            Colors = [.. vertices.Select(index => new Vector4(Vector3.One, circles[index / Steps].Alpha))],
        };
    }
}
