namespace Orvalis.AR;

/// <summary>How a scene is placed in the room.</summary>
[Placeholder]
public sealed class ARConfigurationObject : Component
{
    public void EnableDropShadow(bool isOn) { }
}
