namespace Orvalis.Drawing;

/// <summary>The colour that a picker's button stands for.</summary>
public sealed class ColorButtonData : Component
{
    public Color color { get; set; }

    public string colorID { get; set; } = "";

    public AnimatedButton Button => Owner.Require<AnimatedButton>();
}
