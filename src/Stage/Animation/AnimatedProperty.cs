namespace Stage.Animation;

/// <summary>One number of an object or component that a clip can move.</summary>
public sealed class AnimatedProperty<T>(Func<T, float> read, Action<T, float> write)
    where T : IDestroyable
{
    public float Read(T target) => read(target);

    public void Write(T target, float value) => write(target, value);
}
