namespace Orvalis.Anatomy;

/// <summary>A set that remembers the order of arrival, and that a thousand members can leave at once without a pause.</summary>
internal sealed class OrderedSet<T> : IReadOnlyCollection<T>
    where T : notnull
{
    private readonly LinkedList<T> order = [];
    private readonly Dictionary<T, LinkedListNode<T>> places = [];

    public int Count => order.Count;

    /// <summary>Adds or removes. One that is a member already keeps its place.</summary>
    public void SetMember(T item, bool isMember)
    {
        if (isMember && !places.ContainsKey(item))
        {
            places[item] = order.AddLast(item);
        }
        else if (!isMember && places.Remove(item, out LinkedListNode<T>? place))
        {
            order.Remove(place);
        }
    }

    public IEnumerator<T> GetEnumerator() => order.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
