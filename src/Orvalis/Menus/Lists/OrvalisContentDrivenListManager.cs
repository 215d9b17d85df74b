using Orvalis.Accounts;

namespace Orvalis.Menus;

/// <summary>
/// The application's one list manager. A feature adds its operations with <see cref="ListCallbacks"/>, and its own
/// screens as extension methods in its folder, each a call of <see cref="OpenOptions"/> or <see cref="OpenChild"/>.
/// </summary>
public sealed partial class OrvalisContentDrivenListManager : ContentDrivenListManager
{
    public const string TemplatePath = ListTemplates.Folder + "ContentDrivenListManager";
    public const string SettingsScreenID = "orvalis_screen_settings";

    private const int LeastRowsOfOptions = 12;

    /// <summary>With the name of the new theme.</summary>
    public event Action<string>? onBGColorChange;

    /// <summary>Absent only before the canvas has been filled.</summary>
    public static OrvalisContentDrivenListManager instance
    {
        get => field.OrNull()!;
        private set;
    }

    public static SceneObject Template() =>
        new SceneObject("ContentDrivenListManager").Rect.Stretch().Owner.Add<OrvalisContentDrivenListManager>().Owner;

    public void OpenSettingsWindow() => OpenListScreenWithJSON(ContentDrivenListScreenJSON.Load(ContentPaths.SettingsScreen));

    public void OpenHelpWindow() => OpenListScreenWithJSON(ContentDrivenListScreenJSON.Load(ContentPaths.HelpScreen));

    public void OpenSystemsTrayRegionPickerScreen() =>
        OpenListScreenWithJSON(ContentDrivenListScreenJSON.Load(ContentPaths.RegionPickerScreen));

    /// <summary>The list "Options" of an item or a folder, which "Done" or a tap beside it closes.</summary>
    /// <param name="fill">Adds the rows, with <see cref="ContentDrivenListScreen.AddRow"/>.</param>
    public ContentDrivenListScreen OpenOptions(string id, Action<ContentDrivenListScreen> fill) =>
        Open(id, "options", null, isRadioList: false, fill);

    /// <summary>A list that covers another, and has a button that leads back to it.</summary>
    public ContentDrivenListScreen OpenChild(ContentDrivenListScreen parent, string id, string titleID,
        Action<ContentDrivenListScreen> fill, bool isRadioList = false) => Open(id, titleID, parent, isRadioList, fill);

    protected override void OnAttached() => instance = this;

    protected override void OnCreate()
    {
        ListCallbacks.Register(nameof(OpenSettingsWindow), OpenSettingsWindow);
        ListCallbacks.Register(nameof(OpenHelpWindow), OpenHelpWindow);
        ListCallbacks.Register(nameof(OpenSystemsTrayRegionPickerScreen), OpenSystemsTrayRegionPickerScreen);
        ListCallbacks.Register(nameof(CloseScreen), CloseScreen);
        ListCallbacks.Register(nameof(UpdateListScreen), UpdateListScreen);
        ListCallbacks.Register(nameof(UpdateListScreenValuesFromPlayerPrefs), UpdateListScreenValuesFromPlayerPrefs);
        OfferSettings();
        OfferHelp();
        Theme.Changed += theme => Themed.Apply(Owner, theme);
        OrientationManager.Instance.onOrientationChange += _ => RefitScreens();
    }

    protected override void OnFocusChanged(bool focused)
    {
        if (focused)
        {
            this.CheckForUpdatedUserAccountData();
        }
    }

    private void RefitScreens() => openListScreens.FindAll(screen => !screen.IsClosing)
        .ForEach(screen => screen.UpdateFromRotation(OrientationManager.IsLandscape));

    private ContentDrivenListScreen Open(string id, string titleID, ContentDrivenListScreen? parent, bool isRadioList,
        Action<ContentDrivenListScreen> fill)
    {
        ContentDrivenListScreen screen = AddNewContentDrivenListScreen().Require<ContentDrivenListScreen>();
        try
        {
            string backdrop =
                parent is null ? ContentDrivenListScreen.FADED_BG_FADE_WITH_CLOSE : ContentDrivenListScreen.FADED_BG_NONE;
            screen.Initialize(this, id, parent, backdrop, isRadioList);
            screen.SetTitle(titleID);
            screen.SetCloseButton(parent is null ? "done" : "");
            screen.SetMaxNumberOfElements(LeastRowsOfOptions);
            fill(screen);
            Show(screen);
            return screen;
        }
        catch
        {
            // Half a screen would cover the application, and nothing could close it.
            screen.Owner.Destroy();
            throw;
        }
    }
}
