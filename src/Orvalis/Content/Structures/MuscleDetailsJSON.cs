namespace Orvalis.Content;

/// <summary>The timelines from which content authoring builds the detail views of a muscle.</summary>
public sealed class MuscleDetailsJSON : ContentRecord<MuscleDetailsJSON, MuscleDetailsJSONFields>;
