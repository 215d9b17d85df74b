namespace Stage.Rendering;

/// <summary>
/// The key of the studio light, which always shines from the upper left of whichever camera looks. Layers that no
/// light reaches get a soft, even light instead; in a world without any light, the key reaches everything.
/// </summary>
public sealed class Light : PictureComponent
{
    private static readonly List<Light> running = [];

    /// <summary>One bit for each layer that it shines on.</summary>
    public int CullingMask
    {
        get;
        set => Change(ref field, value);
    } = ~0;

    internal static int LitLayers => running.Count == 0 ? ~0 : running.Aggregate(0, (mask, light) => mask | light.CullingMask);

    protected override void OnEnable() => running.Add(this);

    protected override void OnDisable() => running.Remove(this);
}
