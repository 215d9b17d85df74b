namespace Orvalis.Content;

/// <summary>A pack of movies.</summary>
public sealed class IAPAssetJSON : ContentRecord<IAPAssetJSON, IAPAssetJSONFields>
{
    public string GetId() => fields.id ?? "";

    public string GetStoreId() => fields.androidStoreId ?? "";

    public string GetDisplayTitle() => LocalizationManager.Text(fields.nameTextLink);

    [Promised]
    public string GetDescriptionText() => LocalizationManager.Text(fields.descriptionTextLink);

    [Promised]
    public string GetDownloadCompleteText() => LocalizationManager.Text(fields.downloadCompleteTextLink);

    public string GetMovieFilePath() => "Contentful/iapAssets/movies/" + fields.previewMovie;

    public string GetSubtitleFilePath() => "";
}
