namespace Orvalis.Accounts;

// An item made of an entry of the older library. The older files stay until the item's own file has been written.
public sealed partial class ShareableContent
{
    /// <summary>Writes the pictures. An entry that cannot be converted leaves an item without content.</summary>
    public ShareableContent(LibraryEntry entry)
    {
        m_oldID = entry.fileID;
        bool isWhole = entry switch
        {
            ViewLibraryEntry view => CreateWithOldContent(view),
            TourLibraryEntry tour => CreateWithOldContent(tour),
            NotecardLibraryEntry notecard => CreateWithOldContent(notecard),
            _ => Unsupported(),
        };
        if (!isWhole)
        {
            Delete();
            m_content = null;
        }
    }

    private static bool Unsupported()
    {
        Log.Error("Unsupported LibraryEntry type.");
        return false;
    }

    private bool CreateWithOldContent(ViewLibraryEntry entry)
    {
        Initialize(entry.name, SHAREABLE_CONTENT_VIEW);
        m_content = Prepared(entry.GetQuickviewJSON());
        m_appVersion = entry.appVersion == "" ? m_appVersion : entry.appVersion;
        return MoveOldThumnailToNewLocation(entry);
    }

    private bool CreateWithOldContent(TourLibraryEntry entry)
    {
        Initialize(entry.name, SHAREABLE_CONTENT_TOUR);
        m_content = Prepared(entry.GetQuickviewJSON());
        if (File.Exists(entry.GetThumbPath()))
        {
            return MoveOldThumnailToNewLocation(entry);
        }

        Texture? picture = entry.LoadThumbTex() ?? LibrarySamples.TourPicture(LibrarySamples.AnyTour);
        return picture is null || WriteThumbnail(picture.EncodePng(), tourStop: -1);
    }

    private bool CreateWithOldContent(NotecardLibraryEntry entry)
    {
        Initialize(entry.name, SHAREABLE_CONTENT_NOTECARD);
        m_content = new ShareableNotecard
        {
            fileWidth = entry.fileWidth,
            fileHeight = entry.fileHeight,
            targetImagePath = Path.GetFileName(GetNotecardPath()),
        };
        bool hasPicture = !File.Exists(entry.GetTargetImgPath())
            || (LibraryFiles.Read(entry.GetTargetImgPath()) is { } file && CreateImageFileFromBytes(file, GetNotecardPath()));
        return hasPicture && MoveOldThumnailToNewLocation(entry);
    }

    /// <summary>False only when there was a thumbnail and it could not be written.</summary>
    private bool MoveOldThumnailToNewLocation(LibraryEntry entry) =>
        LibraryFiles.ReadPicture(entry.GetThumbPath()) is not { } old
        || WriteThumbnail(ThumbnailOf(old.GetPixel, old.Width, old.Height), tourStop: -1);
}
