namespace Stage.Rendering;

/// <summary>A component whose settings show in the 3D picture, so that changing one asks for a new picture.</summary>
public abstract class PictureComponent : Component
{
    private static long made;

    private protected PictureComponent() { }

    /// <summary>Settles the order of things that are otherwise level: the one made earlier draws first.</summary>
    internal long Age { get; } = made++;

    private protected void Change<T>(ref T current, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(current, value))
        {
            current = value;
            Touch();
        }
    }

    private protected void Touch()
    {
        if (IsRunning)
        {
            Redraw.Scene();
        }
    }
}
