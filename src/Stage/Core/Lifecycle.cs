/*
 * Sorts running components by the callbacks they are owed. Component.FollowOwner reports a start
 * to Follow, which queues the component for its first frame and enters it in the lists for the
 * methods its class overrides. Frame then calls Run for each step, which weeds out stopped
 * components as it goes. The Listed flags record a component's lists and keep Follow from entering
 * it twice.
 */
using System.Reflection;

namespace Stage;

/// <summary>Keeps the lists of components that are owed a callback, so that a frame visits only those.</summary>
internal static class Lifecycle
{
    private static readonly Dictionary<Callback, List<Component>> listeners = new()
    {
        [Callback.PhysicsStep] = [],
        [Callback.Update] = [],
        [Callback.AfterUpdate] = [],
    };

    private static readonly Dictionary<Type, Callback> overridden = [];
    private static readonly Queue<Component> awaitingFirstFrame = [];
    private static readonly Queue<Component[]> awaitingBurial = [];
    private static List<Component>? held;

    public static T HoldCreation<T>(Func<T> builder)
    {
        if (held is not null)
        {
            // A nested build joins the outer hold, so its components wait for the outermost
            // builder.
            return builder();
        }

        List<Component> waiting = held = [];
        T built;
        try
        {
            built = builder();
        }
        finally
        {
            // Cleared before the loop below, or FollowOwner would add each component to the very
            // list being walked; in a finally, so that a throwing builder leaves no hold behind.
            held = null;
        }

        waiting.ForEach(component => component.FollowOwner());
        return built;
    }

    public static bool TryHold(Component component)
    {
        held?.Add(component);
        return held is not null;
    }

    /// <summary>Enters a component that has begun to run. One that has stopped drops out at the next visit.</summary>
    public static void Follow(Component component)
    {
        if (!component.IsRunning)
        {
            return;
        }

        if (!component.HadFirstFrame)
        {
            awaitingFirstFrame.Enqueue(component);
        }

        // A class overriding OnUpdate (16) and OnAfterUpdate (32) gives 48; if it still stands in
        // the update list, only 32 is missing.
        Callback missing = OverriddenBy(component.GetType()) & ~component.Listed;
        component.Listed |= missing;
        foreach ((Callback callback, List<Component> list) in listeners)
        {
            if (missing.HasFlag(callback))
            {
                list.Add(component);
            }
        }
    }

    /// <summary>Also serves the components that these callbacks create.</summary>
    public static void RunFirstFrames()
    {
        while (awaitingFirstFrame.TryDequeue(out Component? component))
        {
            if (component is { IsRunning: true, HadFirstFrame: false })
            {
                // Set before the call, so that a component switching itself off and on inside it
                // is not queued again.
                component.HadFirstFrame = true;
                component.Call(Callback.FirstFrame);
            }
        }
    }

    public static void Run(Callback callback)
    {
        List<Component> list = listeners[callback];
        int kept = 0;
        // Components entered by these callbacks land beyond this count and wait for the next run.
        int count = list.Count;
        for (int i = 0; i < count; i++)
        {
            Component component = list[i];
            if (!component.IsRunning)
            {
                component.Listed &= ~callback;
                continue;
            }

            list[kept++] = component;
            if (component.HadFirstFrame)
            {
                component.Call(callback);
            }
        }

        // With A, B, C and B stopped, C has moved to index 1 and kept is 2, so one slot goes;
        // newcomers slide down behind C.
        list.RemoveRange(kept, count - kept);
    }

    public static void Broadcast(Callback callback, bool flag = false)
    {
        foreach (Component component in World.FindAll<Component>().ToArray())
        {
            if (component.IsRunning)
            {
                component.Call(callback, flag);
            }
        }
    }

    public static void Bury(Component[] components) => Array.ForEach(components, component => component.Bury());

    public static void BuryLater(Component[] components) => awaitingBurial.Enqueue(components);

    public static void BuryDestroyed()
    {
        while (awaitingBurial.TryDequeue(out Component[]? components))
        {
            Bury(components);
        }
    }

    public static void Reset()
    {
        BuryDestroyed();
        awaitingFirstFrame.Clear();
        foreach (List<Component> list in listeners.Values)
        {
            list.Clear();
        }
    }

    private static Callback OverriddenBy(Type type)
    {
        if (!overridden.TryGetValue(type, out Callback callbacks))
        {
            callbacks = listeners.Keys.Where(callback => Overrides(type, callback)).Aggregate(Callback.None, (a, b) => a | b);
            overridden[type] = callbacks;
        }

        return callbacks;
    }

    /// <summary>
    /// Finds only parameterless methods: one with an argument, such as OnPauseChanged, would yield
    /// null and count as overridden.
    /// </summary>
    private static bool Overrides(Type type, Callback callback) =>
        type.GetMethod($"On{callback}", BindingFlags.Instance | BindingFlags.NonPublic, Type.EmptyTypes)?.DeclaringType
            != typeof(Component);
}
