namespace Orvalis.AR;

/// <summary>An arrow by which the body is turned in the room.</summary>
[Placeholder]
public sealed class ARArrowObject : Component;
