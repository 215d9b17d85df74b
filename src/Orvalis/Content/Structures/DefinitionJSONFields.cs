namespace Orvalis.Content;

/// <summary>The stored members of <see cref="DefinitionJSON"/>.</summary>
public sealed class DefinitionJSONFields : IMapped
{
    public LocalizedString? text;

    public void Map(RecordMap map)
    {
        map.Nested("text", ref text);
    }
}
