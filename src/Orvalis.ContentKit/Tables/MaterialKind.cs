namespace Orvalis.ContentKit.Tables;

/// <summary>How one kind of tissue looks: a line of materials.tsv.</summary>
internal sealed class MaterialKind(TableRow source)
{
    public TableRow Source => source;

    public string Name { get; } = source.Required("kind");

    public Vector3 Colour { get; } = LinearColour.Parse(source, "colour");

    public float Gloss { get; } = source.Number("gloss");

    /// <summary>The contrast of the fibres that the shader draws; 0 for none.</summary>
    public float Fibres { get; } = source.Number("fibres", 0);

    /// <summary>How much lighter or darker one structure may be than the next, so that neighbours can be told apart.</summary>
    public float Variation { get; } = source.Number("variation", 0);

    /// <summary>For the objects that are flagged as transparent.</summary>
    public float Opacity { get; } = source.Number("opacity", 0.25f);

    /// <summary>An open sheet would vanish for whoever looks at its back.</summary>
    public bool ShowsBothSides { get; } = source.IfPresent("sides") is "2";
}
