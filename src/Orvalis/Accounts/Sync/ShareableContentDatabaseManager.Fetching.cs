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

        yield return older is null ? null : LearnContents(older, entry);
        if (!IsAsItWas())
        {
            isOvertaken = true;
            yield break;
        }

        if (older is not null && Join(older, entry, pictures) is var kept && kept != entry)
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

    /// <summary>Earlier versions do not tell fingerprints, and no frame is to wait until they are worked out.</summary>
    private static IEnumerator LearnContents(ShareableContent here, ShareableContent there)
    {
        if (here.Past.Content == "" || there.Past.Content == "")
        {
            Pending<string> reading = Background.Run(() =>
                there.Fingerprint == "" ? "" : ShareableContent.CreateFromFile(here.GetSavePath())?.Fingerprint ?? "");
            yield return reading;
            if (here.Past.Content == "")
            {
                here.Past = here.Past with { Content = reading.Result ?? "" };
            }
        }
    }

    /// <summary>What was deleted elsewhere goes from here too, unless this copy holds what nobody there can have seen.</summary>
    private IEnumerator RemoveIfSeen(ShareableContent item, ShareableContent entry)
    {
        (int changes, ServerCopy listed) = (item.FileChanges, entry.LastSeen);
        var request = new ServerRequest("server_shareable_content_download.php", ("contentId", entry.GetContentLink()));
        yield return request.Send();
        if (!request.Reply.HasArrived)
        {
            m_syncError = true;
            yield break;
        }

        // A server that is short of room has emptied what was deleted.
        Pending<bool> reading = Background.Run(() => entry.TakePayload(request.Reply.Message, withThumbnails: false) is not null);
        yield return reading;
        yield return LearnContents(item, entry);
        if (!IsSameAccount() || !IsInLibrary(item) || item.FileChanges != changes)
        {
            isOvertaken = true;
        }
        else if (reading.Result && entry.Knows(item))
        {
            Remove([item]);
        }
        else
        {
            isOvertaken = true;
            item.Past = item.Past with { ChangedFrom = listed };
            yield return item.SaveInBackground();
        }
    }
}
