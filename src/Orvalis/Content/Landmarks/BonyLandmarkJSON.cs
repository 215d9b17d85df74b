namespace Orvalis.Content;

/// <summary>A landmark on a bone, in the older form that only content tools read.</summary>
public sealed class BonyLandmarkJSON : ContentRecord<BonyLandmarkJSON, BonyLandmarkJSONFields>
{
    protected override string Prepare(string json) => json.Replace("landmark_", "");
}
