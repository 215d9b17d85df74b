/*
 * Offers saving the current view under a name and opening what has been saved, as a view or as a
 * tour. Naming is a step of its own while a save popup is open, and is also joined to the press on
 * the button. Saved content is addressed by its index in the whole library, which Places hands out
 * and Open looks up.
 */
namespace Orvalis.Bench.Cross;

internal sealed class LibraryActions : IActions
{
    private static readonly PopupID[] SavePopups = [PopupID.CreateFavorite, PopupID.CreateTourFromShareLink];

    private static ShareableContentManager Library => ShareableContentManager.instance;

    private static SceneObject? SaveButton =>
        (UIBarManager.instance?.favoritesToggle ?? BottomBarIPhone.instance.saveViewButton).Owner;

    public IEnumerable<UserAction> Actions(PatientUser user) =>
    [
        user.Button("press save", () => SaveButton),
        new("name and save", () => SavePopups.Any(OrvalisPopupManager.instance.IsOpen), () =>
        {
            user.Type("Mine");
            user.Strike(Key.Return);
        }),
        new("save and name", () => PatientUser.CanPress(SaveButton), () =>
        {
            user.Press(SaveButton!);
            user.Rest();
            // Only a popup that takes a name gets the text.
            if (SavePopups.Any(OrvalisPopupManager.instance.IsOpen))
            {
                user.Type("Mine");
                user.Strike(Key.Return);
            }
        }),
        new("open the saved view", () => Places(isTour: false), Open),
        new("open the tour", () => Places(isTour: true), Open),
    ];

    // By its place, since IDs differ each time.
    private static IEnumerable<string> Places(bool isTour) => PatientUser.MayTouchBody
        ? Library.GetAllContent().Index().Where(entry => entry.Item.View is not null && entry.Item.IsTour == isTour)
            .Select(entry => Numbers.Format(entry.Index))
        : [];

    /// <summary>
    /// Places numbers the content before it filters, so a tour behind two plain views has place 2,
    /// not 0.
    /// </summary>
    private static void Open(string place) => Library.GetShareableContentByIndex(place)!.Open();
}
