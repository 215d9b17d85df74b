/*
 * Watches launched views and the settings store, and opens an error popup that names the scene
 * file or data folder in question. CheckScene runs as a view launch finishes and only records a
 * scene that did not load. OnUpdate does the telling, once the system loader has finished and the
 * loading screen is gone, so trouble found during the start is held until then.
 */
using Orvalis.Views;

namespace Orvalis.App;

/// <summary>Tells the user in the window when a view has opened without its model, or nothing can be saved.</summary>
public sealed class FileTroubleNotice : Component
{
    private string? missingScene;
    private bool hasToldOfSettings;

    protected override void OnFirstFrame() => ViewManager.instance.onFinishLaunchQuickview += CheckScene;

    protected override void OnUpdate()
    {
        if (SystemLoader.instance is not { finishedLoading: true } || LoadingScreen.instance is not null)
        {
            return;
        }

        if (missingScene is not null)
        {
            Tell(PopupID.UnreadableScene, "message_scene_unreadable", ContentPack.ScenePath(missingScene));
            missingScene = null;
        }

        if (Settings.CannotBeSaved && !hasToldOfSettings)
        {
            hasToldOfSettings = true;
            Tell(PopupID.SettingsUnsaved, "message_settings_unsaved", DataFolder.Location);
        }
    }

    private static void Tell(PopupID id, string textID, string path) => OrvalisPopupManager.instance.Open(id, "error", window =>
    {
        window.AddTextElement(textID);

        // The name may come from a link.
        PopupText file = window.AddTextElement();
        file.textCS.Owner.Require<Text>().RichText = false;
        file.SetText(path);
        return [new PopupAnswer("ok")];
    });

    private IEnumerator CheckScene(bool isSubview, bool isFirstViewLoaded)
    {
        string? scene = ViewManager.instance.GetCurrentActiveView()?.GetScene();
        // Each launch overwrites this, so a later view whose scene is loaded also drops a notice
        // not yet shown.
        missingScene = ContentPaths.NamesAScene(scene) && !KestruneSceneManager.instance.IsSceneLoaded(scene) ? scene : null;
        yield break;
    }
}
