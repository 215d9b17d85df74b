namespace Orvalis.Accounts;

// What comes from the server, and meets what has been changed here since this device last saw it.
public sealed partial class ShareableContentDatabaseManager
{
    private IEnumerator Fetch(ShareableContent entry)
    {
        // The user may change or delete the old copy at any moment of this, and that holds.
        ShareableContent? older = Library.GetContentWithID(entry.GetId());
        int? changes = older?.FileChanges;
        bool IsAsItWas() => Library.GetContentWithID(entry.GetId()) == older && older?.FileChanges == changes
            && !DeletedIDs.Contains(entry.GetId());

        List<(string Path, byte[] Bytes)>? pictures = null;
        yield return DownloadShareableContentWebRequest(entry, withThumbnails: true, files => pictures = files);
        if (pictures is null)
        {
            m_syncError |= !isOvertaken;
            yield break;
        }

        bool isChangedHere = older is not null && (older.Past.ChangedFrom is not null
            || unsentChanges.All.GetValueOrDefault(older.GetId()) == older.m_lastModified);
        yield return isChangedHere ? Background.Run(() => entry.Fingerprint) : null;
        if (!IsAsItWas())
        {
            isOvertaken = true;
            yield break;
        }

        if (isChangedHere && Join(older!, entry) is var kept && kept != entry)
        {
            m_syncError |= kept is null;
            yield return kept?.SaveInBackground();
            yield break;
        }

        Pending<bool> writing = (older ?? entry).WriteInBackground(() => pictures.TrueForAll(picture =>
            ShareableContent.CreateImageFileFromBytes(picture.Bytes, picture.Path)) && entry.Save());
        yield return writing;
        m_syncError |= !writing.Result;
        isOvertaken |= !IsAsItWas();
        if (writing.Result && IsAsItWas() && Library.AddContentFromSyncDownload(entry, isSaved: true))
        {
            onAddSyncedContent?.Invoke(entry);
        }
    }

    /// <summary>
    /// Makes one item of two that were changed apart from each other. Of two new names the later stays. A content that was made
    /// from the other takes its place; if neither was, the one from here goes on as an item of its own.
    /// </summary>
    /// <returns>The one of the two that stays; none if the disk refuses the second item.</returns>
    private ShareableContent? Join(ShareableContent here, ShareableContent there)
    {
        // A notecard has nothing to change but its name.
        bool isSame = here.View is null || here.Fingerprint == there.Fingerprint;
        bool isMadeHere = !isSame && here.Past.Contents.Contains(there.Fingerprint);
        if (!isSame && !isMadeHere && !there.Past.Contents.Contains(here.Fingerprint) && !GoOnBeside(here))
        {
            return null;
        }

        // An earlier version does not say when it gave a name.
        ServerCopy sent = new(there.m_lastModified, there.GetName());
        long named = there.Past.Named > 0 || sent.Name == here.LastSeen.Name ? there.Past.Named : sent.Modified;
        (string name, long time) = here.Past.Named >= named ? (here.GetName(), here.Past.Named) : (sent.Name, named);
        bool isNews = isMadeHere || name != sent.Name;

        ShareableContent kept = isMadeHere ? here : there;
        kept.Rename(name);
        kept.Past = kept.Past with { ChangedFrom = isNews ? sent : null, Named = time };
        kept.m_lastModified = isNews ? Math.Max(here.m_lastModified, there.NextSecond) : sent.Modified;
        isOvertaken |= isNews;
        return kept;
    }

    private bool GoOnBeside(ShareableContent item)
    {
        // It is to be sent, too.
        isOvertaken = true;
        ShareableContent copy = item.CopyBeside(Library.GetNameBeside(item.GetName()));
        return Library.GetContentWithID(copy.GetId()) is not null || (copy.TakePictures(item)
            && Library.AddContentFromUserInputOrConversion(copy, shouldSort: false, triggerEvent: false));
    }
}
