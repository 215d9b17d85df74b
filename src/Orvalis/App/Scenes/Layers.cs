namespace Orvalis.App;

/// <summary>The render layers of the body, and the masks by which a camera or a light takes one sex.</summary>
public static class Layers
{
    public const int Default = 0;

    /// <summary>What guides the user in the room, and all that shows there while the body is hidden.</summary>
    public const int ARLayer = 9;

    public const int Male = 10;
    public const int Female = 11;

    /// <summary>Passed over when all structures are hidden or shown.</summary>
    public const int Outline = 12;

    /// <summary>Drawn for both sexes, and not lit by the main light.</summary>
    public const int GlassBody = 13;

    public const int MaleLightMask = 1 << Default | 1 << Male;
    public const int FemaleLightMask = 1 << Default | 1 << Female;
    public const int MaleCameraMask = MaleLightMask | 1 << GlassBody;
    public const int FemaleCameraMask = FemaleLightMask | 1 << GlassBody;

    /// <summary>The layer that the tag in a structure's name asks for; none for a structure of both sexes.</summary>
    public static int? OfGenderTag(string name)
    {
        bool Tagged(string tag) => name.Contains(tag, StringComparison.OrdinalIgnoreCase);

        if (Tagged("#female") || Tagged("#veinfemale"))
        {
            return Layers.Female;
        }

        return Tagged("#male") || Tagged("#veinmale") ? Layers.Male : null;
    }
}
