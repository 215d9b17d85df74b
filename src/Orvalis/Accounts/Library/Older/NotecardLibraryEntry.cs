/*
 * Adds to the common entry a picture file in the "imgs" folder and its size in pixels.
 * LibraryEntry.Read fills it through Take and accepts it by IsWhole, while Save writes what
 * OwnElements returns.
 */
using System.Xml.Linq;

namespace Orvalis.Accounts;

/// <summary>A notecard of the older library.</summary>
public sealed class NotecardLibraryEntry : LibraryEntry
{
    public const string FileExtension = ".notecard";

    public string? system;
    public int fileWidth;
    public int fileHeight;
    public string? targetImgPath;

    public NotecardLibraryEntry() { }

    /// <summary>
    /// The base constructor has set fileID by now, so the ID "abc" gives "abc.png". A fileID
    /// assigned later, as LibrarySamples does, leaves this name unchanged.
    /// </summary>
    public NotecardLibraryEntry(string name)
        : base(name) => targetImgPath = fileID + ".png";

    public override string entryTypeString => "_note";

    protected override string Extension => FileExtension;

    /// <summary>
    /// Delete removes these files, so the picture goes along with the entry and its thumbnail.
    /// </summary>
    protected override string[] Files => [.. base.Files, GetTargetImgPath()];

    public override bool UseThumbnailIcon() => true;

    public string GetTargetImgPath() => Path.Combine(Folder, "imgs", LibraryFiles.NameOnly(targetImgPath));

    /// <summary>
    /// An empty element never reaches Take, so it leaves the path null and the file is rejected.
    /// </summary>
    protected override bool IsWhole() => targetImgPath is not null;

    protected override XElement?[] OwnElements() =>
    [
        Element(nameof(system), system), Element(nameof(fileWidth), fileWidth), Element(nameof(fileHeight), fileHeight),
        Element(nameof(targetImgPath), targetImgPath),
    ];

    protected override void Take(string field, XElement element)
    {
        switch (field)
        {
            case nameof(system): system = element.Value; break;
            case nameof(fileWidth): fileWidth = NumberIn(element.Value); break;
            case nameof(fileHeight): fileHeight = NumberIn(element.Value); break;
            case nameof(targetImgPath): targetImgPath = element.Value; break;
            default: base.Take(field, element); break;
        }
    }
}
