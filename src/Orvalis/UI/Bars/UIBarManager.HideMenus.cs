/*
 * Slides the bar below the window's edge and back, and takes the other menus with it.
 * FullScreenButton reports the press and calls maxMin, which flips fullScreenMode and then runs
 * HideMenus or ShowMenus. Both end in Slide, which animates Y or, when there is nothing to
 * animate, calls JumpTo. At rest, Y is 0 when shown and minus the bar's height when hidden.
 */
using Orvalis.AR;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Menus;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.UI;

// Leaving the whole window to the body.
public sealed partial class UIBarManager
{
    private const float SlideSeconds = 0.25f;

    /// <summary>The menus are hidden.</summary>
    public bool fullScreenMode { get; private set; }

    private float Y => Owner.Rect.AnchoredPosition.Y;

    public bool isInFullScreenMode() => fullScreenMode;

    /// <summary>What the top bar's button calls.</summary>
    public void FullScreenButton([Promised] bool fromDeepLink = false)
    {
        // Tested before maxMin flips the mode, so only hiding is reported.
        if (!fullScreenMode)
        {
            KestruneAnalyticsWrapper.doEventHit("Top bar", "Hide Menus");
        }

        maxMin(fromButton: true, fromDeepLink);
    }

    /// <summary>Hides the menus, or shows them again.</summary>
    /// <param name="fromButton">The top bar moves too.</param>
    /// <param name="fromDeepLink">The info box stays out when the rest comes back.</param>
    public void maxMin(bool fromButton = false, [Promised] bool fromDeepLink = false)
    {
        fullScreenMode = !fullScreenMode;
        PencilManager.instance?.Owner.SetActive(!fullScreenMode);
        if (fullScreenMode)
        {
            HideMenus(fromButton);
        }
        else
        {
            ShowMenus(fromButton, fromDeepLink);
        }
    }

    /// <summary>
    /// Starting from the present Y lets a press in mid-slide turn the bar round without a jump.
    /// </summary>
    public void MoveOutForHideMenus() => Slide(Y, -Owner.Rect.Height);

    /// <summary>
    /// Without animation, from and to are both 0, which makes Slide jump.
    /// </summary>
    public void MoveInForHideMenus(bool animate) => Slide(animate ? Y : 0, 0);

    /// <summary>Never has to wait: the bar can move from the moment it exists.</summary>
    public IEnumerator WaitToMoveInForHideMenus(bool animate, bool inQuiz = false)
    {
        // Runs only when the enumerator is stepped, so a caller must start it as a routine.
        MoveInForHideMenus(animate);
        yield break;
    }

    /// <summary>
    /// Goes through the top bar's button instead of maxMin, then turns the button off so that it
    /// matches the visible menus.
    /// </summary>
    private static void ShowMenusByButton()
    {
        MainMenuScreen.instance.HideMenusButton();
        MainMenuScreen.instance.hideMenusButton?.TurnOff();
    }

    private void HideMenus(bool withTopBar)
    {
        SystemsTray.instance.MoveOffScreen(showARButton: true);
        MoveOutForHideMenus();
        if (withTopBar)
        {
            MainMenuScreen.instance.MoveOutForHideMenus();
        }

        InfoBoxPositioner.instance?.HideBox();
        ARButton.instance?.turnARButtonOff();
        ViewNavigationController.instance?.MoveOutForHideMenus();
    }

    private void ShowMenus(bool withTopBar, bool fromDeepLink)
    {
        SystemsTray.instance.MoveOnScreen();
        MoveInForHideMenus(animate: true);
        if (withTopBar)
        {
            MainMenuScreen.instance.MoveInForHideMenus();
        }

        if (!fromDeepLink)
        {
            InfoBoxPositioner.instance?.UnhideBox();
        }

        ARButton.instance?.UpdateFromRotation(false);
        ViewNavigationController.instance?.MoveInForHideMenus();
    }

    private void Slide(float from, float to)
    {
        // A bar that is not running gets its final position at once instead of a clip.
        if (from == to || !IsRunning)
        {
            JumpTo(to);
            return;
        }

        var way = new Curve(new CurveKey(0, from), new CurveKey(SlideSeconds, to, InSlope: 6, OutSlope: 100));
        animation.Clear();
        animation.SetCurve(Owner.Rect, CanvasProperties.AnchoredY, way);
        animation.Play();
    }

    /// <summary>
    /// The hidden position depends on the height, so it must be set again when that changes: a
    /// height of 120 rests at -120, one of 150 at -150.
    /// </summary>
    private void JumpToRest() => JumpTo(fullScreenMode ? -Owner.Rect.Height : 0);

    private void JumpTo(float y)
    {
        // Stopped first, or the clip could move the bar away from y again.
        animation.Stop();
        Owner.Rect.AnchoredPosition = Owner.Rect.AnchoredPosition with { Y = y };
    }
}
