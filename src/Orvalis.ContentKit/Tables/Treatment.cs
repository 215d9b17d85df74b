namespace Orvalis.ContentKit.Tables;

/// <summary>What an extra scene does to an object of the body.</summary>
internal sealed record Treatment
{
    public static Treatment None { get; } = new();

    /// <summary>Shown in place of the object's own shape.</summary>
    public ShapeRow? Shape { get; private init; }

    /// <summary>What lies in front of this plane is cut off.</summary>
    public Plane? Cut { get; private init; }

    /// <summary>The paint on the cut face.</summary>
    public Vector4 Face { get; private init; }

    /// <summary>In millimetres; a mirrored object takes the mirrored move.</summary>
    public Vector3 Move { get; private init; }

    /// <summary>Degrees about the left-right axis through <see cref="Hinge"/>, as the jaw opens.</summary>
    public float Tilt { get; private init; }

    public Vector3 Hinge { get; private init; }

    public Lesion? Lesion { get; private init; }

    /// <summary>This treatment with the filled cells of a line of extra-scenes.tsv laid over it.</summary>
    public Treatment With(TableRow line, BodyTables body)
    {
        float[]? Numbers(string column, int count) =>
            line[column].Length > 0 ? line.ParseNumbers(line[column], column, count) : null;

        float[]? tilt = Numbers("tilt", 3);
        return new Treatment
        {
            Shape = line["shape"].Length > 0 ? body.Shape(line["shape"], line) : Shape,
            Cut = Numbers("cut", 6) is { } cut ? PlaneThrough(new Vector3(cut), new Vector3(cut.AsSpan(3)).Unit()) : Cut,
            Face = line["face"].Length > 0 ? new Vector4(LinearColour.Parse(line, "face"), 1) : Face,
            Move = Numbers("move", 3) is { } move ? new Vector3(move) : Move,
            Lesion = Lesion.In(line) ?? Lesion,
            Tilt = tilt?[0] ?? Tilt,
            Hinge = tilt is null ? Hinge : new Vector3(0, tilt[1], tilt[2]),
        };
    }

    private static Plane PlaneThrough(Vector3 point, Vector3 normal) => new(normal, -Vector3.Dot(normal, point));
}
