using System.Diagnostics.CodeAnalysis;

namespace Stage;

/// <summary>An object or a component: something that others may still refer to after it has been destroyed.</summary>
public interface IDestroyable
{
    bool IsDestroyed { get; }
}

/// <summary>Lets a kept reference read as absent once its target has been destroyed.</summary>
public static class Presence
{
    public static bool IsPresent([NotNullWhen(true)] this IDestroyable? thing) => thing is { IsDestroyed: false };

    public static T? OrNull<T>(this T? thing)
        where T : class, IDestroyable => thing.IsPresent() ? thing : null;
}
