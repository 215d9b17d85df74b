namespace Orvalis.Content;

/// <summary>A view of dental landmarks, in the older form that only content tools read.</summary>
public sealed class DentalLandmarkViewJSON : ContentRecord<DentalLandmarkViewJSON, DentalLandmarkViewJSONFields>
{
    protected override string Prepare(string json) => json.Replace("dental_landmark_", "");
}
