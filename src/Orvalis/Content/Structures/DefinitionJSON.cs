namespace Orvalis.Content;

/// <summary>The definition of a structure or landmark, in all languages.</summary>
public sealed class DefinitionJSON : ContentRecord<DefinitionJSON, DefinitionJSONFields>;
