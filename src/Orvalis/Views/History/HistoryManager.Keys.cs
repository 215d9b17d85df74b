using Orvalis.Menus;
using Quorvane.EventSystem.Controls;

namespace Orvalis.Views;

// The keys for undo, redo and refresh. The buttons in the bars call the operations themselves.
public sealed partial class HistoryManager
{
    private const string AnalyticsCategory = "History";

    /// <summary>
    /// The test for safe input covers the main menu, a moving camera and drawing. The scenes of single organs are left to
    /// the bars' buttons; without those, the keys serve there too.
    /// </summary>
    private static bool KeysMayUse(string feature) =>
        Main_ZQ.instance.SafeToHandleInput()
        && !QuizManager.Instance.IsQuizActive()
        && ViewSettings.IsFeatureOn(feature)
        && (KestruneSceneManager.instance.OnlyDefaultScenesLoaded() || !MainMenuScreen.instance.HasHistoryButtons);

    private static void RefreshViewHandler()
    {
        if (KeysMayUse(ViewSettings.REFRESH))
        {
            KestruneAnalyticsWrapper.doEventHit(AnalyticsCategory, "History: Refresh");
            guiMenu.instance.refreshButton();
            MainMenuScreen.instance?.AnimateRefreshButton();
        }
    }

    private void ListenToKeys()
    {
        Controls.OnRefreshView += RefreshViewHandler;
        Controls.OnUndo += UndoHandler;
        Controls.OnRedo += RedoHandler;
    }

    private void UndoHandler()
    {
        if (KeysMayUse(ViewSettings.HISTORY_ARROWS) && ShouldUndoBeAvailable())
        {
            KestruneAnalyticsWrapper.doEventHit(AnalyticsCategory, "History: Undo");
            Undo();
        }
    }

    private void RedoHandler()
    {
        if (KeysMayUse(ViewSettings.HISTORY_ARROWS) && ShouldRedoBeAvailable())
        {
            KestruneAnalyticsWrapper.doEventHit(AnalyticsCategory, "History: Redo");
            Redo();
        }
    }
}
