namespace Orvalis.ContentKit.Texts;

/// <summary>A display name of the scene, taken apart into the name that the tables use and its side.</summary>
/// <param name="Side">"left", "right" or empty.</param>
public readonly record struct SidedName(string Name, string Side)
{
    private static readonly (string Ending, string Side)[] Endings =
        [(", L", "left"), (", R", "right"), (", left side", "left"), (", right side", "right")];

    public static SidedName Of(SceneRow row) => Of(row.DisplayName);

    public static SidedName Of(string displayName)
    {
        foreach ((string ending, string side) in Endings)
        {
            if (displayName.EndsWith(ending, StringComparison.Ordinal))
            {
                return new SidedName(displayName[..^ending.Length], side);
            }
        }

        return new SidedName(displayName, "");
    }
}
