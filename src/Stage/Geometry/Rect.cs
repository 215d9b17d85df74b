namespace Stage;

/// <summary>A rectangle given by its lower left corner and its size; y grows upwards, on screen too.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public Vector2 Min => new(X, Y);

    public Vector2 Max => new(X + Width, Y + Height);

    public Vector2 Size => new(Width, Height);

    public Vector2 Center => Min + Size / 2;

    /// <summary>Of just that size. The one between two corners is off by the rounding of the place.</summary>
    public static Rect At(Vector2 min, Vector2 size) => new(min.X, min.Y, size.X, size.Y);

    public static Rect Between(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    /// <summary>Around both.</summary>
    public Rect Including(Rect other) => Between(Vector2.Min(Min, other.Min), Vector2.Max(Max, other.Max));

    /// <summary>By so much at each side; less than none makes it smaller.</summary>
    public Rect Grown(float by) => Between(Min - new Vector2(by), Max + new Vector2(by));

    public bool Contains(Vector2 point) => point.X >= X && point.X < X + Width && point.Y >= Y && point.Y < Y + Height;

    public bool Overlaps(Rect other) => X < other.Max.X && other.X < Max.X && Y < other.Max.Y && other.Y < Max.Y;
}
