namespace Orvalis.Content;

/// <summary>Something that is stored as a JSON object and names its members once, for reading and writing alike.</summary>
public interface IMapped
{
    /// <summary>Hands every stored member to the map, in the order in which they are written.</summary>
    void Map(RecordMap map);
}
