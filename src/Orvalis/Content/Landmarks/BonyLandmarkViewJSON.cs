namespace Orvalis.Content;

/// <summary>A view of bony landmarks, in the older form that only content tools read.</summary>
public sealed class BonyLandmarkViewJSON : ContentRecord<BonyLandmarkViewJSON, BonyLandmarkViewJSONFields>
{
    protected override string Prepare(string json) => json.Replace("landmark_", "").Replace("landmarkview_", "");
}
