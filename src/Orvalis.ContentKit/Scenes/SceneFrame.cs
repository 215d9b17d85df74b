namespace Orvalis.ContentKit.Scenes;

/// <summary>How the millimetres of the tables become the units of a scene file, and those of the application.</summary>
internal static class SceneFrame
{
    public const float MillimetresPerUnit = 200;

    private const float MiddleHeight = 871;

    /// <summary>
    /// The camera is made for a whole body, so a small model is enlarged until its longest side has this many units.
    /// </summary>
    private const float ModelSize = 6;

    /// <summary>The body stands centred on the origin and faces +z, as glTF has it.</summary>
    public static Matrix4x4 OfBody { get; } =
        Matrix4x4.CreateTranslation(0, -MiddleHeight, 0) * Matrix4x4.CreateScale(1 / MillimetresPerUnit);

    public static Matrix4x4 OfModel(Bounds model, float turn) => Matrix4x4.CreateTranslation(-model.Center)
        * Matrix4x4.CreateRotationY(float.DegreesToRadians(turn))
        * Matrix4x4.CreateScale(ModelSize / MathF.Max(model.Size.X, MathF.Max(model.Size.Y, model.Size.Z)));

    /// <summary>A point of the tables in the body's scene.</summary>
    public static Vector3 InApplication(Vector3 millimetres) => Vector3.Transform(millimetres, OfBody) * new Vector3(1, 1, -1);

    /// <summary>A box of the body's scene in the tables.</summary>
    public static Bounds InMillimetres(Bounds inApplication)
    {
        (Vector3 min, Vector3 max) = InApplication(inApplication);
        Vector3 middle = Vector3.UnitY * MiddleHeight;
        return new Bounds(min * MillimetresPerUnit + middle, max * MillimetresPerUnit + middle);
    }

    /// <summary>The application is left-handed: its z runs the other way.</summary>
    public static Bounds InApplication(Bounds inFile) =>
        new(inFile.Min with { Z = -inFile.Max.Z }, inFile.Max with { Z = -inFile.Min.Z });
}
