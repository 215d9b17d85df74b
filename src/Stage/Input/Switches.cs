namespace Stage.Input;

/// <summary>Which keys or buttons are held, and which of them changed in this frame.</summary>
internal sealed class Switches<T>
    where T : struct, Enum
{
    public HashSet<T> Held { get; } = [];

    public HashSet<T> WentDown { get; } = [];

    public HashSet<T> WentUp { get; } = [];

    public bool AnyChanged => WentDown.Count + WentUp.Count > 0;

    public bool Changed(T which) => WentDown.Contains(which) || WentUp.Contains(which);

    public void Set(T which, bool isDown)
    {
        if (isDown ? Held.Add(which) : Held.Remove(which))
        {
            (isDown ? WentDown : WentUp).Add(which);
        }
    }

    public void ReleaseAll()
    {
        WentUp.UnionWith(Held);
        Held.Clear();
    }

    public void BeginFrame()
    {
        WentDown.Clear();
        WentUp.Clear();
    }
}
