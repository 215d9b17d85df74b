namespace Orvalis.ContentKit.Shapes;

/// <summary>A place on a grid, or a step on it.</summary>
internal readonly record struct GridPoint(int X, int Y, int Z)
{
    public static GridPoint operator +(GridPoint a, GridPoint b) => new(a.X + b.X, a.Y + b.Y, a.Z + b.Z);

    public static GridPoint operator -(GridPoint a, GridPoint b) => new(a.X - b.X, a.Y - b.Y, a.Z - b.Z);

    public static GridPoint operator *(GridPoint a, int factor) => new(a.X * factor, a.Y * factor, a.Z * factor);

    /// <summary>The corners of the unit cube, numbered with x in the lowest bit.</summary>
    public static GridPoint Corner(int number) => new(number & 1, number >> 1 & 1, number >> 2);

    public Vector3 ToVector() => new(X, Y, Z);
}
