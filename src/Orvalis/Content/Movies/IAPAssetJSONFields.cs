namespace Orvalis.Content;

/// <summary>The stored members of <see cref="IAPAssetJSON"/>.</summary>
public sealed class IAPAssetJSONFields : IMapped
{
    public string? id;
    public string? nameTextLink;
    public string? descriptionTextLink;
    public string? downloadCompleteTextLink;
    public string? iOsStoreId;
    public string? androidStoreId;
    public string? previewThumbnail;
    public string? previewMovie;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("nameTextLink", ref nameTextLink);
        map.Text("descriptionTextLink", ref descriptionTextLink);
        map.Text("downloadCompleteTextLink", ref downloadCompleteTextLink);
        map.Text("iOsStoreId", ref iOsStoreId);
        map.Text("androidStoreId", ref androidStoreId);
        map.Text("previewThumbnail", ref previewThumbnail);
        map.Text("previewMovie", ref previewMovie);
    }
}
