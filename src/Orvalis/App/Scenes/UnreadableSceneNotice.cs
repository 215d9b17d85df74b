using Orvalis.Views;

namespace Orvalis.App;

/// <summary>Tells the user when a view has opened without its model, because that file is missing or damaged.</summary>
public sealed class UnreadableSceneNotice : Component
{
    protected override void OnFirstFrame() => ViewManager.instance.onFinishLaunchQuickview += CheckScene;

    private static IEnumerator CheckScene(bool isSubview, bool isFirstViewLoaded)
    {
        string? scene = ViewManager.instance.GetCurrentActiveView()?.GetScene();
        if (!ContentPaths.NamesAScene(scene) || KestruneSceneManager.instance.IsSceneLoaded(scene))
        {
            yield break;
        }

        OrvalisPopupManager.instance?.Open(PopupID.UnreadableScene, "error", window =>
        {
            window.AddTextElement("message_scene_unreadable");

            // The name may come from a link.
            PopupText file = window.AddTextElement();
            file.textCS.Owner.Require<Text>().RichText = false;
            file.SetText(ContentPack.ScenePath(scene));
            return [new PopupAnswer("ok")];
        });
    }
}
