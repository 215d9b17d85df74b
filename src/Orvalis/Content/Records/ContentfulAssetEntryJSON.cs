namespace Orvalis.Content;

/// <summary>An entry that stands for a file, such as a spoken name.</summary>
public sealed class ContentfulAssetEntryJSON : ContentRecord<ContentfulAssetEntryJSON, ContentfulAssetEntryJSONFields>
{
    public override string? GetEntryID() => fields.title;

    public string? GetFileName() => fields.file?.fileName;
}
