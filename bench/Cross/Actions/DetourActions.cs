/*
 * Lists round trips that should cancel out, such as opening and closing the menu or turning a
 * phone twice. The local function Detour builds each of them: it takes an Impression and the set
 * of panels, leaves, comes back, takes both again and complains about the differences. An action
 * therefore only has to supply its condition and its two halves.
 */
using Orvalis.Bench.Soak;

namespace Orvalis.Bench.Cross;

/// <summary>What leads away for a moment and has to leave everything as it was, the panels included.</summary>
internal sealed class DetourActions : IActions
{
    private const int NamedParts = 4;

    private static SceneObject? HideButton => MainMenuScreen.instance.hideMenusButton?.Owner;

    private static MenuBar Bar => MainMenuScreen.instance.bottomBar;

    /// <summary>
    /// The bar's own button if it has one, otherwise the one in the phone's bottom bar.
    /// </summary>
    private static SceneObject MenuButton => (Bar.menuButton ?? BottomBarIPhone.instance.menuButton).Owner;

    /// <summary>It ends by itself, and puts its button out, wherever the detour leads.</summary>
    private static bool IsNameSpoken => PronunciationManager.instance?.soundSource is { IsPlaying: true };

    public IEnumerable<UserAction> Actions(PatientUser user)
    {
        UserAction Detour(string name, Func<bool> isPossible, Action leave, Action comeBack) =>
            new($"detour by {name}", () => PatientUser.MayTouchBody && !IsNameSpoken && isPossible(), () =>
            {
                // Both readings have to precede the departure, since they are the standard for the
                // state after the return.
                var before = new Impression(user);
                HashSet<string> panels = Panels.Read();
                leave();
                user.Rest();
                comeBack();
                user.Rest();
                HashSet<string> now = Panels.Read();
                user.Complain(before.Changes(new Impression(user), "moment of the movement")
                    .Select(change => $"a detour by {name} changes the {change}"));
                if (!now.SetEquals(panels))
                {
                    // Called both ways round, Sample names first what is gone and then what is
                    // new: A and B before, B and C now, reads "A" became "C".
                    user.Complain([$"a detour by {name} changes the panels: \"{Sample(panels, now)}\" became \"{Sample(now, panels)}\""]);
                }
            });

        // A toggle can serve as both halves, as with the hidden menus and the turned phone. The
        // language cannot: the way back sets English, so that detour has to start from English.
        return
        [
            Detour("the menu", () => PatientUser.CanPress(MenuButton), () => user.Press(MenuButton),
                () => user.Press(Bar.menuToggle.Owner)),
            Detour("hidden menus", CanHideMenus, () => HideOrShowMenus(user), () => HideOrShowMenus(user)),
            Detour("a turned phone", () => !UniversalAppMaster.IsIPad(), Turn, Turn),
            Detour("another language", () => LocalizationManager.Language == Languages.English,
                () => Preferences.SetLanguage(Languages.German), () => Preferences.SetLanguage(Languages.English))
                with { Weight = UserAction.Rare },

            // Nothing has changed, so whoever looks again has nothing to mend.
            Detour("another look at the model", () => true, () => guiMenu.instance.UpdateButtonAvailability(), () =>
            {
                InfoBox.instance!.UpdateAfterSelectionChange();
                SystemsTray.instance.UpdateButtons();
            }),
        ];
    }

    // A phone's button lies a bar deeper, from which it leads back to the first.
    private static bool CanHideMenus() =>
        UniversalAppMaster.IsIPad() ? PatientUser.CanPress(HideButton) : ViewSettings.IsFeatureOn(ViewSettings.HIDE_MENU_BUTTON);

    /// <summary>
    /// One call hides the menus and the next shows them. The button is looked up at each call;
    /// where there is none, the phone's bar is told directly.
    /// </summary>
    public static void HideOrShowMenus(PatientUser user)
    {
        if (HideButton is { } button)
        {
            user.Press(button);
        }
        else
        {
            BottomBarIPhone.instance.FullScreenButton();
        }
    }

    /// <summary>
    /// Swaps the sides, 1280 by 800 to 800 by 1280, so a second call restores the size.
    /// </summary>
    private static void Turn() => Screen.Resize(Screen.Height, Screen.Width);

    /// <summary>
    /// Sorted, so that the same difference gives the same text whatever the order of the set. It
    /// names four parts at most, keeps them on one line and is empty if nothing differs in this
    /// direction.
    /// </summary>
    private static string Sample(HashSet<string> parts, HashSet<string> besides) =>
        string.Join(", ", parts.Except(besides).Order().Take(NamedParts)).ReplaceLineEndings(" ");
}
