using System.Security.Cryptography;
using System.Text;

namespace Orvalis.ContentKit.Thumbnails;

/// <summary>A square picture that a record names: what it shows, of which body, and how many pixels wide.</summary>
public sealed record Thumbnail(string Resource, Staging Staging, Sex Sex, int Pixels)
{
    public IEnumerable<BuiltObject> Solid => Staging.Solid.Where(mesh => mesh.Row.Sex.IsIn(Sex));

    public IEnumerable<BuiltObject> Faded => Staging.Faded.Where(mesh => mesh.Row.Sex.IsIn(Sex));

    /// <summary>Changes whenever the picture could, so that one changed muscle costs only the pictures it is in.</summary>
    public string Fingerprint()
    {
        string[] ingredients =
        [
            Photographer.Look, $"{Pixels}{Staging.LiesFaceUp}", Staging.ThumbnailCamera.TimelineItem,
            .. Solid.Select(mesh => mesh.Hash), "faded", .. Faded.Select(mesh => mesh.Hash),
        ];
        return Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(string.Concat(ingredients))), 0, 12);
    }
}
