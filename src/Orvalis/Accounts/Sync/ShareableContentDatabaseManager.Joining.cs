namespace Orvalis.Accounts;

// What comes from the server meets the copy that is here. Either may have been changed meanwhile, or be that of another account or an
// earlier server, and the times are those of different computers. So what each was made from tells which takes the other's place.
public sealed partial class ShareableContentDatabaseManager
{
    /// <summary>
    /// Makes one item of two copies. A content that was made from the other takes its place. If neither was, both stay: one of them goes
    /// on as an item of its own. Of two names the later one stays.
    /// </summary>
    /// <param name="pictures">Those of the copy from there.</param>
    /// <returns>The one of the two that stays; none if the disk refuses the second item.</returns>
    private ShareableContent? Join(ShareableContent here, ShareableContent there, List<(string Path, byte[] Bytes)> pictures)
    {
        (bool isMadeHere, bool isMadeThere) = (here.Knows(there), there.Knows(here));
        bool isSame = here.HasContentOf(there);
        bool staysHere = !isSame && (isMadeHere == isMadeThere ? KeepsPlace(here, there) : isMadeHere);
        if (!isMadeHere && !isMadeThere && !(staysHere ? GoOnBeside(there, pictures) : GoOnBeside(here)))
        {
            return null;
        }

        ServerCopy sent = there.LastSeen;
        bool isNamedHere = Later((here.Past.Named, here.m_lastModified, here.GetName()), (there.Past.Named, sent.Modified, sent.Name));
        string name = isNamedHere ? here.GetName() : sent.Name;
        bool isNews = staysHere || name != sent.Name, isAsHere = (staysHere || isSame) && isNamedHere;

        ShareableContent kept = staysHere ? here : there;
        kept.m_lastModified = !isNews ? sent.Modified
            : Math.Max(isAsHere ? here.m_lastModified : here.NextSecond, there.NextSecond);
        kept.Past = kept.Past with { ChangedFrom = isNews ? sent : null, Named = Math.Max(here.Past.Named, there.Past.Named) };
        kept.Rename(name);
        isOvertaken |= isNews;
        return kept;
    }

    /// <summary>Every device has to choose the same, or two shared computers would make four items of two.</summary>
    private static bool KeepsPlace(ShareableContent here, ShareableContent there)
    {
        bool hasLeft = PlaceBeside(here) is not null;
        return hasLeft != PlaceBeside(there) is not null ? !hasLeft
            : Later((0, here.m_lastModified, here.Fingerprint), (0, there.m_lastModified, there.Fingerprint));
    }

    /// <summary>Whether the first is. Of the same time, any rule will do that does not depend on who asks.</summary>
    private static bool Later((long Named, long Modified, string Text) one, (long Named, long Modified, string Text) other) =>
        one.Named != other.Named ? one.Named > other.Named
        : one.Modified != other.Modified ? one.Modified > other.Modified
        : string.CompareOrdinal(one.Text, other.Text) > 0;

    /// <summary>The item in which this content, or what it was made from, has gone on before.</summary>
    private static ShareableContent? PlaceBeside(ShareableContent item) => item.Past.Contents.Append(item.Fingerprint)
        .Select(content => Library.GetContentWithID(ShareableContent.IDBeside(item.GetId(), content)))
        .LastOrDefault(place => place is not null);

    /// <param name="pictures">None for what has its files here.</param>
    private bool GoOnBeside(ShareableContent item, List<(string Path, byte[] Bytes)>? pictures = null)
    {
        bool TakePictures(ShareableContent copy) => pictures is null ? copy.TakePictures(item) : pictures.TrueForAll(picture =>
            ShareableContent.CreateImageFileFromBytes(picture.Bytes, picture.Path.Replace(item.GetSavePath(), copy.GetSavePath())));

        ShareableContent? place = PlaceBeside(item);
        if (place?.Knows(item) == true)
        {
            return true;
        }

        // It is to be sent, too.
        isOvertaken = true;
        if (place is not null && item.Knows(place))
        {
            place.TakeContent(item);
            return place.Save() && TakePictures(place);
        }

        ShareableContent copy = item.CopyBeside(Library.GetNameBeside(item.GetName()));
        return TakePictures(copy) && Library.AddContentFromUserInputOrConversion(copy, shouldSort: false, triggerEvent: false);
    }
}
