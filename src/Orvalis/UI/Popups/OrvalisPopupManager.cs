namespace Orvalis.UI;

/// <summary>
/// The application's one popup manager. A feature adds its openers as extension methods in its own folder, each a
/// call of <see cref="Open"/> or <see cref="Ask"/>.
/// </summary>
public sealed class OrvalisPopupManager : PopupManager
{
    public const string TemplatePath = "universal_assets/prefabs/CanvasPrefabs/Shared/PopupManager";
    public const string VeilColorID = "popup_fade_bg";

    /// <summary>Absent only before the canvas has been filled.</summary>
    public static OrvalisPopupManager instance
    {
        get => field.OrNull()!;
        private set;
    }

    public static SceneObject Template() => new SceneObject("PopupManager").Rect.Stretch().Owner.Add<OrvalisPopupManager>().Owner;

    /// <summary>Opens a popup, unless one of its kind is open: then nothing happens and the answer is none.</summary>
    /// <param name="fill">
    /// Adds the elements and names the buttons. The window has its title and a veil that closes it on a tap;
    /// <see cref="PopupWindow.SetBackground"/> changes that.
    /// </param>
    /// <param name="force">Without the slide.</param>
    public PopupWindow? Open(PopupID id, string titleID, Func<PopupWindow, PopupAnswer[]> fill, bool force = false)
    {
        if (openPopupIDs.Contains(id))
        {
            return null;
        }

        PopupWindow window = CreatePopupWindowWithID(id);
        try
        {
            window.SetBackground(VeilColorID, interactable: true);
            window.SetTitleText(titleID);
            PopupAnswer[] answers = fill(window);
            window.UpdateAndOpen(answers.Length > 0 ? () => window.SetAnswers(answers) : null, force);
            return window;
        }
        catch
        {
            // Half a window has no buttons and would lock the application.
            window.DestroyPopupWindow();
            throw;
        }
    }

    /// <summary>The common popup: a title, one paragraph and buttons.</summary>
    public PopupWindow? Ask(PopupID id, string titleID, string textID, params PopupAnswer[] answers) =>
        Open(id, titleID, window =>
        {
            window.AddTextElement(textID);
            return answers;
        });

    public override PopupWindow AddNewPopupWindow()
    {
        PopupWindow window = base.AddNewPopupWindow();
        window.SetManager(this);
        return window;
    }

    /// <summary>The scene object stays.</summary>
    [Promised]
    public void DestroyManager() => Destroy();

    protected override void OnAttached() => instance = this;
}
