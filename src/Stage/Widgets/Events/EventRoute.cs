namespace Stage.Widgets;

/// <summary>Brings an event to the components that handle it. Also the way to forward one to another object.</summary>
public static class EventRoute
{
    /// <summary>The nearest object, from this one upwards, that has a running handler of the kind.</summary>
    public static SceneObject? FindReceiver<T>(SceneObject? start)
        where T : class
    {
        SceneObject? candidate = start;
        while (candidate is not null && !Handles<T>(candidate))
        {
            candidate = candidate.Parent;
        }

        return candidate;
    }

    /// <summary>
    /// Calls the running handlers of one object in the order in which they were added, but a <see cref="Selectable"/>
    /// last: whoever listens to it sees what the event did to the other components. An error is logged.
    /// </summary>
    public static void Send<T>(SceneObject? receiver, Action<T> call)
        where T : class
    {
        if (receiver is null || !Handles<T>(receiver))
        {
            return;
        }

        foreach (Component component in receiver.Components.OrderBy(component => component is Selectable).ToArray())
        {
            if (component is not T handler || !component.IsRunning)
            {
                continue;
            }

            try
            {
                call(handler);
            }
            catch (Exception error)
            {
                Log.Error($"{component} failed as {typeof(T).Name}", error);
            }
        }
    }

    /// <summary>Sends to the nearest object that handles the kind, and answers that object.</summary>
    public static SceneObject? Bubble<T>(SceneObject? start, Action<T> call)
        where T : class
    {
        SceneObject? receiver = FindReceiver<T>(start);
        Send(receiver, call);
        return receiver;
    }

    private static bool Handles<T>(SceneObject candidate)
    {
        for (int i = 0; i < candidate.Components.Count; i++)
        {
            if (candidate.Components[i] is T and Component { IsRunning: true })
            {
                return true;
            }
        }

        return false;
    }
}
