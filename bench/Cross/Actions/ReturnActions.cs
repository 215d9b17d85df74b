namespace Orvalis.Bench.Cross;

/// <summary>
/// The ways there and back. Each has to end with what was there before, and says what has changed. A sequence ends with all of
/// them.
/// </summary>
internal sealed class ReturnActions : IActions
{
    public const string Prefix = "return by ";

    private static HistoryManager History => HistoryManager.instance;

    private static ViewNavigationController Navigation => ViewNavigationController.instance!;

    private static bool IsAtView => PatientUser.MayTouchBody && DrawManager.Instance.IsOff()
        && !QuizManager.Instance.IsQuizActive() && ARModeController.instance is not { arModeOn: true };

    /// <summary>An undo takes them away, which is meant so.</summary>
    private static bool AreFadedMusclesPinned => MusclePinsControl.instance.GetObjectIDsForCurrentPins()
        .Select(KestruneSceneManager.instance.GetStructureByID).OfType<SceneObject>()
        .Any(muscle => UtilityFunctions.findGroupVisibility(muscle) == UtilityFunctions.Faded);

    public IEnumerable<UserAction> Actions(PatientUser user)
    {
        UserAction Way(string name, Func<bool> isPossible, Action go, params IReadOnlyCollection<string> besides) =>
            new(Prefix + name, () => IsAtView && isPossible(), () =>
            {
                var before = new Impression(user);
                go();
                user.Rest();
                user.Complain(before.Changes(new Impression(user), besides).Select(change => $"{Prefix}{name} changes the {change}"));
            });

        List<string> resetBesides = [];
        return
        [
            Way("undo and redo", () => History.ShouldUndoBeAvailable() && !AreFadedMusclesPinned, () =>
            {
                History.Undo();
                user.Rest();
                History.Redo();
            }, "landmark", "selected pin", "moment of the movement"),
            Way("reset and undo", () => ViewSettings.IsFeatureOn(ViewSettings.REFRESH) && ViewSettings.IsFeatureOn(ViewSettings.HISTORY_ARROWS), () =>
            {
                HistoryObject? before = History.currentHistory;
                guiMenu.instance.refreshButton();
                user.Rest();

                // Where there was nothing to reset, an undo would take back something else, and the body is only arranged anew.
                resetBesides.Clear();
                if (History.currentHistory != before)
                {
                    History.Undo();
                }
                else
                {
                    resetBesides.Add(Impression.Arrangement);
                }
            }, resetBesides),
            Way("back and forward", () => Navigation.HasPreviousView(), () =>
            {
                Navigation.GoToPreviousView();
                user.Rest();
                Navigation.GoToNextView();
            }),
            Way("save and open", () => true, () =>
            {
                QuickviewJSON view = Navigation.GetCurrentViewSeriesTourStopOrQuickview()!;
                new ShareableContent(view, ShareableContent.SHAREABLE_CONTENT_VIEW, "Mine").Open();
            }, "title"),
            Way("link", () => UserAccountManager.Instance.IsUserLoggedIn(), () =>
            {
                bool isMade = false;
                SharePopups.CreateLink(() => isMade = true);
                user.Until(() => isMade);
                SecondStart.Take(new StartOptions { Link = Settings.GetText(guiMenu.EmailLinkKey) });
                user.Until(() => Settings.GetText(guiMenu.LinkKey) != "");
                user.Until(() => Settings.GetText(guiMenu.LinkKey) == "");
            }, "title"),
            Way("kill and resume", () => true, () => Resume(user)),

            // The same in earnest, which takes as long as several sequences.
            Way("kill and start", () => true, user.DieAndStart) with { Weight = UserAction.Rare },
        ];
    }

    /// <summary>With what is stored at this moment, as after a kill: nobody gets to write anything more.</summary>
    private static void Resume(PatientUser user)
    {
        string stored = Settings.GetText(SaveStateManager.VIEW_SAVED_STATE_KEY);

        // A new start brings them back.
        if (PanelRules.AreMenusHidden)
        {
            DetourActions.HideOrShowMenus(user);
        }

        ViewManager.instance.LaunchQuickview(ViewManager.instance.GetViewByID(SystemLoader.DefaultViewID));
        user.Rest();
        Settings.SetText(SaveStateManager.VIEW_SAVED_STATE_KEY, stored);
        SaveStateManager.instance.Load();
        user.Until(() => !SaveStateManager.instance.IsRestoring);
    }
}
