/*
 * Stores the menu's state in the settings on each update and decides at the start whether to read
 * it back. Decide waits for the menu screen, then either loads the stored state or skips it; both
 * ways end in SkipLoad, which initializes the menu and sets the loaded flag.
 */
using Orvalis.Menus;

namespace Orvalis.App;

/// <summary>Keeps the last session and restores it. So far that is the menu alone, and nobody is asked.</summary>
[Placeholder]
public sealed class SaveStateManager : Manager<SaveStateManager>
{
    public const string MENU_SAVED_STATE_KEY = "menu_saved_state";

    public bool loaded { get; private set; }

    public void UpdateSavedMenuData(string menuSaveDataJSON)
    {
        // Updates that come before the decision must not overwrite the stored state that Load has
        // yet to read.
        if (loaded)
        {
            Settings.SetText(MENU_SAVED_STATE_KEY, menuSaveDataJSON);
        }
    }

    public void Load()
    {
        MainMenuManager.Instance.LoadMenuStateFromJSONString(Settings.GetText(MENU_SAVED_STATE_KEY));
        SkipLoad();
    }

    public void SkipLoad()
    {
        StartRoutine(MainMenuScreen.instance.InitializeMenu());
        loaded = true;
    }

    protected override void OnFirstFrame()
    {
        MainMenuManager.Instance.onMenuStateUpdate += UpdateSavedMenuData;
        StartRoutine(Decide());
    }

    private IEnumerator Decide()
    {
        yield return Wait.Until(() => MainMenuScreen.instance is { doneLoading: true });
        if (UniversalAppMaster.instance.Options is { StartsAtBody: true } or { View: not null })
        {
            MainMenuScreen.instance.SetToOutState();
            SkipLoad();
            yield break;
        }

        if (Settings.GetText("settings_on_startup") == "start_new_session")
        {
            // Load reads this same key, so it has to be cleared first.
            Settings.SetText(MENU_SAVED_STATE_KEY, "");
        }

        Load();
    }
}
