namespace Orvalis.Content;

/// <summary>A landmark on a tooth, in the older form that only content tools read.</summary>
public sealed class DentalLandmarkJSON : ContentRecord<DentalLandmarkJSON, DentalLandmarkJSONFields>
{
    protected override string Prepare(string json) => json.Replace("dental_landmark_", "");
}
