namespace Orvalis.UI;

/// <summary>The number that a picker's button stands for, such as a line thickness.</summary>
public sealed class FloatButtonData : Component
{
    public float floatVal { get; set; }

    public string floatButtonID { get; set; } = "";
}
