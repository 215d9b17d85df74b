namespace Orvalis.Accounts;

// What the server says no to. Such an item holds up no other, and the user reads of it once.
public sealed partial class ShareableContentDatabaseManager
{
    private const int PayloadTooLarge = 413;

    /// <summary>As the server would answer, if it were sent.</summary>
    private static readonly ServerReply TooLarge = new("It is too large to be sent.") { Status = PayloadTooLarge };

    private static readonly ItemNumbers tooLarge = new("too_large_to_sync");
    private static readonly ItemNumbers reported = new("reported_as_not_synced");

    private readonly List<(ShareableContent Item, long Time, bool IsTooLarge)> refusals = [];

    /// <summary>What was learned of one server does not hold for the next.</summary>
    internal static void ForgetServer()
    {
        Settings.Delete(LAST_SYNC_DATE);
        tooLarge.ForgetAll();
        reported.ForgetAll();
    }

    /// <summary>Another device was quicker, so there is more to do than was planned.</summary>
    private bool IsOvertaken(ServerReply reply)
    {
        if (!reply.HasError("newer_on_server"))
        {
            return false;
        }

        m_isContentSynced = false;
        isOvertaken = true;
        return true;
    }

    /// <summary>False for trouble that may concern every item.</summary>
    private bool IsRefused(ShareableContent item, long time, ServerReply reply)
    {
        bool isTooLarge = reply.Status == PayloadTooLarge || reply.HasError("malformed_request");
        if (!isTooLarge && !reply.HasError("account_is_full"))
        {
            return false;
        }

        if (reported.All.GetValueOrDefault(item.GetId()) != time)
        {
            refusals.Add((item, time, isTooLarge));
        }

        return true;
    }

    private IEnumerator TellOfRefusals()
    {
        yield return Wait.While(() => AccountNotices.IsStartUndecided
            || OrvalisPopupManager.instance?.IsOpen(PopupID.UserAccountsItemsNotSynced) == true);
        if (refusals.Count == 0 || OrvalisPopupManager.instance is not { } popups)
        {
            yield break;
        }

        popups.OpenItemsNotSyncedPopup([.. refusals.Select(refusal => refusal.Item.GetName())]);

        // Remembered only now: after a kill the server is asked again, and the user told after all.
        foreach ((ShareableContent item, long time, bool isTooLarge) in refusals)
        {
            reported.Set(item.GetId(), time);
            if (isTooLarge)
            {
                tooLarge.Set(item.GetId(), time);
            }
        }

        refusals.Clear();
    }
}
