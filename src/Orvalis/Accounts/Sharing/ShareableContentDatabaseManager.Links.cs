/*
 * Makes share links and opens what they lead to. For making one, UploadShareLink sends the
 * payload, then the metadata, and builds the link from the server's answer. For opening, both
 * public fetch routines go through FetchAndLaunch, which waits for the start to finish and sorts
 * out the server's errors; Show then downloads the content and checks it before Launch puts it on
 * screen. A fromDeepLink of null marks a share link throughout, and decides which error the user
 * sees.
 */
using Orvalis.Views;

namespace Orvalis.Accounts;

// Share links. A shared view lives on the server only; making one needs an account, opening one does not.
public sealed partial class ShareableContentDatabaseManager
{
    /// <param name="successAction">Gets the link in its scheme form.</param>
    public void SaveShareLink(ShareableContent item, Action<string> successAction, Action failureAction)
    {
        // Written into the view before the upload begins, so that it is part of what is sent. An
        // item without a view passes through here unchanged.
        if (item.View?.GetSubviewSelectionInterface() != "tour")
        {
            item.View?.AddCustomDataKeyVal(ViewSettings.INFO_BOX_TITLE_TYPE, "selected_structure");
        }

        Start(UploadShareLink(item, successAction, failureAction, isDefault: false));
    }

    /// <summary>One of the two actions runs, whatever happens, and the spinner is off by then.</summary>
    public IEnumerator UploadShareLink(ShareableContent item, Action<string> successAction, Action failureAction, bool isDefault)
    {
        ServerReply? reply = null;
        IEnumerator Upload()
        {
            // A failed payload is kept as the reply, which skips the second request and lets the
            // code below report the payload's own error. Success leaves null, as the answer that
            // counts is still to come.
            yield return UploadPayload(item, withThumbnails: false, sent => reply = sent.IsSuccess ? null : sent);
            if (reply is null)
            {
                var request = new ServerRequest(
                    "update_share_link.php",
                    [("email", Account.email), ("isDefault", isDefault ? "true" : "false"), .. item.MetadataFields(item.m_lastModified)]);
                yield return request.Send();
                reply = request.Reply;
            }
        }

        yield return Wait.Settled(UniversalAppMaster.instance.StartRoutine(AccountForm.WithSpinner(Upload())));
        // The server's text comes in quotation marks, which must go before it can follow the
        // header. Without a reply this is the bare header, which the success check below keeps
        // from being handed out.
        string link = TimelineLinkFunctions.GetShareLinkHeader() + reply?.Message.Text()?.Replace("\"", "");
        // The link has to be readable by this program's own parser too; a success whose text does
        // not make a valid link is treated as a failure.
        if (reply is { IsSuccess: true } && TimelineLinkFunctions.PiecesOf(link) is not null)
        {
            successAction(link);
            yield break;
        }

        Log.Warning("Share link Content upload failed: " + reply?.Trouble);
        // A payload that is too large gets its own popup. While the user is being asked to sign in
        // no error is shown on top, but failureAction still runs.
        if (reply?.Status == PayloadTooLarge)
        {
            OrvalisPopupManager.instance.OpenShareLinkTooLargePopup();
        }
        else if (!Account.IsAskingToSignIn)
        {
            ShowGenericError(isShareLink: true);
        }

        failureAction();
    }

    public IEnumerator GetShareLinkFromServerAndLaunch(string shareLinkID, string contentLink) =>
        FetchAndLaunch(
            new ServerRequest("get_share_link_content.php", ("sharelinkID", shareLinkID), ("contentID", contentLink)), null);

    public IEnumerator GetShareableContentFromServerAndLaunch(string contentID, bool fromDeepLink) =>
        FetchAndLaunch(new ServerRequest("get_shareable_content.php", ("contentID", contentID)), fromDeepLink);

    private static void Launch(ShareableContent item, QuickviewJSON view, bool fromDeepLink)
    {
        // Opened content is marked as a shared tour or a shared view, by the same test that
        // SaveShareLink uses.
        string type = view.GetSubviewSelectionInterface() == "tour"
            ? ShareableContent.SHAREABLE_CONTENT_SHAREDTOUR
            : ShareableContent.SHAREABLE_CONTENT_SHAREDVIEW;
        guiMenu.instance.MakeWayForLink();
        ViewManager.instance.LaunchQuickview(view, viewModifyAction: shown =>
        {
            shown.AddCustomDataKeyVal(ShareableContent.SHAREABLE_CONTENT_TYPE, type);
            shown.AddCustomDataKeyVal(ShareableContent.SHAREABLE_CONTENT_ID, item.GetId());
            shown.m_launchedFromDeepLink = fromDeepLink;
            // The view's own name wins; the item's name only fills in for a missing or empty one.
            shown.fields.name = string.IsNullOrEmpty(shown.fields.name) ? item.GetName() : shown.fields.name;
        });
    }

    /// <param name="fromDeepLink">None for a share link, as against an item's ID.</param>
    private IEnumerator FetchAndLaunch(ServerRequest request, bool? fromDeepLink)
    {
        // A missing SaveStateManager does not hold this up, but one that exists must have settled.
        // A missing SystemLoader does hold it up.
        yield return Wait.Until(() =>
            SystemLoader.instance is { finishedLoading: true } && SaveStateManager.instance is null or { HasSettled: true });
        OrvalisPopupManager popups = OrvalisPopupManager.instance;
        if (!ServerAddress.IsReachable)
        {
            popups.OpenNoConnectionPopup();
            yield break;
        }

        yield return AccountForm.WithSpinner(request.Send());
        ServerReply reply = request.Reply;
        // Only a share link can be reported as expired. For a content ID the same error falls
        // through to the branches below.
        if (fromDeepLink is null && reply.IsFailure && reply.HasError("share_link_expired"))
        {
            popups.OpenShareLinkExpiredPopup();
        }
        else if (reply.HasError("share_link_not_found"))
        {
            popups.OpenShareLinkErrorPopup(ServerAddress.IsOwn ? "share_link_needs_server" : "share_link_unknown");
        }
        else if (!reply.IsSuccess)
        {
            ShowGenericError(isShareLink: true);
        }
        else if (ShareableContent.CreateFromShareLink(reply.Message) is { } item)
        {
            Log.Info("SL Creation Date: " + reply.Message.Member("creation_date").Text());
            yield return Show(item, fromDeepLink);
        }
        else if (fromDeepLink is null)
        {
            // A share link that cannot be turned into an item gets a popup, a content ID only a
            // line in the log.
            popups.OpenShareLinkIncompatibleErrorPopup();
        }
        else
        {
            Log.Warning("ShareableContentDatabaseManager - GetShareableContentFromServerAndLaunch(): Content is an invalid type.");
        }
    }

    // Nothing of it is written: its ID is the sender's choice, and might be that of an item in the library.
    private IEnumerator Show(ShareableContent item, bool? fromDeepLink)
    {
        // Stays null if the download hands over no files. The view is then treated as missing too,
        // which leads to the general error at the end.
        List<(string Path, byte[] Bytes)>? pictures = null;
        yield return DownloadShareableContentWebRequest(item, withThumbnails: false, files => pictures = files);
        QuickviewJSON? view = pictures is null ? null : item.View;
        // The view comes from someone else, so it must pass the bounds check before Launch sees
        // it. The check runs in the background, and a missing view counts as not passed.
        Pending<bool> isBearable = Background.Run(() => view is not null && RecordBounds.AdmitFromLink(view));
        yield return isBearable;
        if (view is not null && isBearable.Result)
        {
            Launch(item, view, fromDeepLink ?? false);
        }
        else if (fromDeepLink is not null && view is null && pictures is [var card])
        {
            NotecardDisplayUIScreen.instance?.ActivateNotecardDisplay(item.GetName(), Texture.TryDecode(card.Bytes));
        }
        else
        {
            ShowGenericError(isShareLink: true);
        }
    }
}
