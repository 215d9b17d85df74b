namespace Stage;

/// <summary>
/// The listeners of an event that thousands follow, in the order in which they came, each once. A plain event copies all of
/// them for every one that leaves, and a long list that goes takes a thousand with it.
/// </summary>
public sealed class Followers
{
    private readonly LinkedList<Action> order = [];
    private readonly Dictionary<Action, LinkedListNode<Action>> places = [];

    /// <summary>A copy: who is told may add and remove others.</summary>
    public Action[] Current => [.. order];

    public void Add(Action? listener)
    {
        if (listener is not null && !places.ContainsKey(listener))
        {
            places[listener] = order.AddLast(listener);
        }
    }

    public void Remove(Action? listener)
    {
        if (listener is not null && places.Remove(listener, out LinkedListNode<Action>? place))
        {
            order.Remove(place);
        }
    }

    public void Clear()
    {
        order.Clear();
        places.Clear();
    }
}
