namespace Quorvane.EventSystem.Controls;

/// <summary>The place for bindings that only developers get. It has none at present.</summary>
[Promised]
public class DebugControls : Controls;
