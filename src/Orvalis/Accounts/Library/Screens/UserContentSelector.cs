using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>
/// A level of the menu that lists the user's items. It follows the library, and asks for a synchronisation as it opens.
/// </summary>
public abstract class UserContentSelector : ResultsContentSelector
{
    private static ShareableContentDatabaseManager Sync => ShareableContentDatabaseManager.Instance;

    protected abstract bool HasContent { get; }

    public override void InitializeSelector(MenuNode node, bool waitAnimation)
    {
        base.InitializeSelector(node, waitAnimation);
        DisplayMessageScreenIfNeeded();
        AskForSync();
    }

    public override void Refresh()
    {
        DisplayMessageScreenIfNeeded();
        foreach (UserContentResultsSelectorElement list in childElements.OfType<UserContentResultsSelectorElement>())
        {
            list.RefreshAssetContainer();
        }

        UpdateDisplay(animate: false, fromRotation: false);
    }

    public void SyncingBegan() => DisplayMessageScreenIfNeeded();

    public void SyncingFinished(bool succeeded) => DisplayMessageScreenIfNeeded();

    public override void DisplayMessageScreenIfNeeded()
    {
        if (m_mNode is null)
        {
            return;
        }

        if (Sync.m_currentlySyncing && BorderIndicator.instance is { } border && border.IsShowing())
        {
            UserAccountManager.Instance.UpdateSyncProgress(0);
            border.ShowBorderIndicator();
        }

        messagePanel.Activate(Sync.m_currentlySyncing || !HasContent);
        if (messagePanel.Owner.IsActiveInHierarchy)
        {
            messagePanel.SetText(LibraryShelf.Of(m_mNode.containerType).Message(Sync.m_currentlySyncing
                ? "custom_content_text_menu_available_shortly"
                : "custom_content_text_menu_nothing_to_display"));
        }
    }

    protected override void OnEnable()
    {
        ShareableContentManager.instance.onSortContent += Refresh;
        Sync.syncBeganEvent += SyncingBegan;
        Sync.syncFinishedEvent += SyncingFinished;

        // The menu opens again on the level that it was closed on.
        if (m_mNode is not null)
        {
            AskForSync();
        }
    }

    protected override void OnDisable()
    {
        ShareableContentManager.instance.onSortContent -= Refresh;
        Sync.syncBeganEvent -= SyncingBegan;
        Sync.syncFinishedEvent -= SyncingFinished;
    }

    private static void AskForSync() => UniversalAppMaster.instance.StartRoutine(Sync.SyncIfNeeded(fromMenu: true));
}
