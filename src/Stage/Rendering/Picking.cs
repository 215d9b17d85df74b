namespace Stage.Rendering;

/// <summary>
/// Tells what a camera shows at points of the screen. A pick is answered inside the call, from the world as it is now,
/// and leaves the picture alone. See-through things count as solid; filter them out to reach what is behind. A point between two
/// pixels is met exactly, however thin the thing there.
/// </summary>
public static class Picking
{
    /// <param name="counts">Renderers that it refuses are as if they were not there.</param>
    public static MeshRenderer? At(Camera camera, Vector2 point, Func<MeshRenderer, bool>? counts = null) =>
        At(camera, [point], counts)[0];

    /// <summary>One answer for each point, at less than the cost of a call for each.</summary>
    public static MeshRenderer?[] At(Camera camera, IReadOnlyList<Vector2> points, Func<MeshRenderer, bool>? counts = null)
    {
        List<MeshRenderer?> met = [null];
        Identity? Number(MeshRenderer renderer)
        {
            if (counts?.Invoke(renderer) == false)
            {
                return null;
            }

            int number = met.Count;
            met.Add(renderer);
            return new Identity(Color.FromBytes(number & 255, number >> 8 & 255, number >> 16));
        }

        return Array.ConvertAll(ColorsAt(camera, points, Number, Color.Black), color =>
        {
            (byte low, byte middle, byte high, _) = color.ToBytes();
            return met[low | middle << 8 | high << 16];
        });
    }

    /// <summary>The exact colour at each point when every renderer is drawn as its identity; one without is left out.</summary>
    public static Color[] ColorsAt(
        Camera camera, IReadOnlyList<Vector2> points, Func<MeshRenderer, Identity?> identityOf, Color background) =>
        new IdentityPass(camera, identityOf).AtPoints(points, background);

    /// <summary>As <see cref="ColorsAt"/>, for every pixel of the screen. It costs a whole frame.</summary>
    public static Texture Picture(Camera camera, Func<MeshRenderer, Identity?> identityOf, Color background) =>
        new IdentityPass(camera, identityOf).WholeScreen(background);
}
