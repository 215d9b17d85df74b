/*
 * Searches for structures from the tool bar and for content from the menu. Both press their way to
 * the text field, replace what it holds through Retype, and rest between the steps so that each
 * screen is there before the next input. A structure is confirmed with Return, while a content
 * search presses one of the results.
 */
namespace Orvalis.Bench.Cross;

internal sealed class SearchActions : IActions
{
    private static readonly string[] Structures = ["biceps brachii", "median nerve", "femoral artery", "iliofemoral", "heart", "prostate"];
    private static readonly string[] Content = ["greater trochanter", "femur", "knee", "cusp"];

    public static SceneObject? FindButton =>
        (UIBarManager.instance?.searchToggle ?? BottomBarIPhone.instance.anatomySearchButton).Owner;

    private static MenuBar Bar => MainMenuScreen.instance.bottomBar;

    private static SceneObject? MenuButton => (Bar.menuButton ?? BottomBarIPhone.instance.menuButton).Owner;

    public IEnumerable<UserAction> Actions(PatientUser user)
    {
        // An open search screen rules it out, since the button is there to open it.
        bool CanFind() => PatientUser.CanPress(FindButton) && !AnatomySearchScreen.instance!.IsOpen();
        return
        [
            new("find", () => CanFind() ? Structures : [], name =>
            {
                user.Press(FindButton!);
                user.Rest();
                Retype(user, name);
                user.Strike(Key.Return);
            })
            {
                Weight = UserAction.Central,
            },
            new("search the content for", () => PatientUser.CanPress(MenuButton) ? Content : [], text =>
            {
                user.Press(MenuButton!);
                user.Rest();
                user.Press(Bar.searchButton.Owner);
                user.Rest();
                Retype(user, text);
                user.Rest();
                // The query runs only at LastOrDefault below. It takes the first result of each
                // group, and the last of these that can be pressed wins: groups of 3, 0 and 5
                // results give two candidates, and the one from the third group is tried first.
                IEnumerable<SceneObject> results = SearchScreen.instance!.elements.SelectMany(group => group.contents.Take(1))
                    .Select(result => result.Owner);
                if (results.LastOrDefault(PatientUser.CanPress) is { } found)
                {
                    user.Press(found);
                }
            })
            {
                Weight = 2 * UserAction.Usual,
            },
        ];
    }

    /// <summary>
    /// Selecting everything lets the new text replace the old; without a selected input field the
    /// text is simply typed.
    /// </summary>
    private static void Retype(PatientUser user, string text)
    {
        Focus.Selected?.Get<InputField>()?.SelectAll();
        user.Type(text);
        user.Rest();
    }
}
