namespace Stage.Rendering;

/// <summary>How much work goes into a picture.</summary>
/// <param name="Scale">Pixels that meshes are drawn at, for each one of the picture, along a side.</param>
/// <param name="DarkeningScale">The same for the ambient darkening.</param>
/// <param name="DarkeningPairs">Pairs of samples for each of its pixels; 0 leaves the darkening out.</param>
/// <param name="IsHurried">Sieves the triangles and thins out see-through layers when there is much to draw.</param>
internal readonly record struct Effort(float Scale, float DarkeningScale, int DarkeningPairs, bool IsHurried)
{
    /// <summary>Every triangle, once for each pixel, and nothing on top.</summary>
    public static readonly Effort Plain = new(1, 1, 0, IsHurried: false);

    /// <summary>The largest pictures need no antialiasing: their pixels are too small to be seen.</summary>
    public static Effort Finished(int width, int height) => new(
        (width * height) switch { <= 2_400_000 => 2, <= 4_200_000 => 1.5f, _ => 1 },
        Within(1_100_000, width, height),
        DarkeningPairs: 16,
        IsHurried: false);

    public static Effort Draft(int width, int height) =>
        new(Within(1_400_000, width, height), Within(160_000, width, height), DarkeningPairs: 5, IsHurried: true);

    private static float Within(float pixels, int width, int height) => MathF.Min(1, MathF.Sqrt(pixels / width / height));
}
