namespace Orvalis.Input;

/// <summary>The camera that orbits the body.</summary>
[Placeholder]
public sealed class ObjectInspectionCamera : Manager<ObjectInspectionCamera>
{
    public Camera mainCamera { get; set; } = null!;

    public Light mainLight { get; set; } = null!;

    public Camera glassBodyCamera { get; set; } = null!;
}
