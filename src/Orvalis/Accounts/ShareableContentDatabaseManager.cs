/*
 * Answers callers without reaching a server: no sync is ever reported as running, the events keep
 * no subscribers, and a share link goes straight to its failure action.
 */
namespace Orvalis.Accounts;

/// <summary>Keeps the library in step with the user's account.</summary>
[Placeholder]
public sealed class ShareableContentDatabaseManager
{
    public event Action? syncBeganEvent { add { } remove { } }

    public event Action<bool>? syncFinishedEvent { add { } remove { } }

    public static ShareableContentDatabaseManager Instance { get; } = new();

    public bool m_currentlySyncing => false;

    public void SaveShareLink(ShareableContent item, Action<string> successAction, Action failureAction) => failureAction();

    public IEnumerator SyncIfNeeded(
        bool fromMenu, Action? alreadySyncedAction = null, ShareableContent? ignoreContent = null, Action? postSyncAction = null)
    {
        // Ends on the first step, so neither alreadySyncedAction nor postSyncAction runs.
        yield break;
    }
}
