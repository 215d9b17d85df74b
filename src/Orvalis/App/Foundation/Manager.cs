namespace Orvalis.App;

/// <summary>
/// A component of which the application has exactly one, from the moment its scene is put together to the end.
/// Its instance can be reached before its creation callback has run; whether it is ready is another question.
/// </summary>
public abstract class Manager<T> : Component
    where T : Manager<T>
{
    /// <summary>Absent only before its scene exists, and in a test that has no use for it.</summary>
    public static T instance
    {
        get => field.OrNull()!;
        private set;
    }

    protected override void OnAttached() => instance = (T)this;
}
