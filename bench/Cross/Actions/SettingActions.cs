/*
 * Changes language, theme, text size, window size and page, and plays what comes from outside,
 * such as a notice or a pause. Each action pairs the values on offer with the call that applies
 * one of them. All are collected in one array first, so that their weight can be lowered together;
 * only the switch of the body is appended afterwards. CleanSlate sets the lasting choices back
 * before the next sequence.
 */
using Orvalis.Bench.Soak;

namespace Orvalis.Bench.Cross;

/// <summary>What somebody changes about the application as a whole, and what its surroundings do to it.</summary>
internal sealed class SettingActions : IActions
{
    /// <summary>The application waits for the end of a drag at the window's edge.</summary>
    public const double SecondsUntilNoted = 1.1;

    /// <summary>
    /// Width before height, as Resize reads them; both lists hold upright and wide windows.
    /// </summary>
    private static readonly string[] TabletSizes = ["1280x800", "800x1000", "1000x700"];
    private static readonly string[] PhoneSizes = ["480x854", "854x480", "390x700", "420x790"];

    public IEnumerable<UserAction> Actions(PatientUser user)
    {
        // Any weight set in here would be overwritten with Rare below, so an action that needs
        // another has to be appended like the switch of the body.
        UserAction[] all =
        [
            new("speak", () => Languages.All, Preferences.SetLanguage),
            new("choose the theme", () => Theme.All, Preferences.SetTheme),
            new("choose the text size", () => Preferences.TextSizes, UniversalAppMaster.SetFontSize),
            new("resize to", () => UniversalAppMaster.IsIPad() ? TabletSizes : PhoneSizes, size =>
            {
                Resize(size);
                user.Seconds(SecondsUntilNoted);
            }),
            new("minimise and return", () => true, () =>
            {
                // The half second lets the application run while paused, before it is told of its
                // return.
                Frame.AnnouncePause(true);
                user.Seconds(0.5);
                Frame.AnnouncePause(false);
            }),
            new("get a notice", () => true, () =>
                DialogManager.showAlertWithTitleMessageAndButtons("Download failed", "The film could not be fetched.", ["OK"])),
            new("watch a film", () => PatientUser.MayTouchBody, () =>
            {
                // Escape comes after a tenth of a second, so the film is broken off and not
                // watched to its end.
                AnimationsLoader.instance.animationsList[0].Watch();
                user.Seconds(0.1);
                user.Strike(Key.Escape);
            }),
            new("open the menu's page", () => MainMenuScreen.instance.IsOpen() ? Pages() : [],
                page => MainMenuScreen.instance.MenuSelectionFromNodeName(page)),
        ];

        // They are always possible, and would crowd out the others.
        return all.Select(action => action with { Weight = UserAction.Rare })
            .Append(new("switch the body", () => PatientUser.MayTouchBody && SystemsTray.instance.IsActive(),
                () => guiMenu.instance.genderButton()));
    }

    /// <summary>
    /// The page for creating tours is left out.
    /// </summary>
    private static IEnumerable<string> Pages() =>
        Itinerary.MenuPages().Where(page => page.containerType != MenuTypes.TourCreator).Select(page => page.Name!);

    private static void Resize(string size)
    {
        // "1280x800" becomes 1280 and 800; anything but numbers round the x would throw.
        int[] sides = Array.ConvertAll(size.Split('x'), int.Parse);
        Screen.Resize(sides[0], sides[1]);
    }
}
