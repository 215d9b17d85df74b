using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

// A phone is too narrow for the box, the systems tray and the view navigation side by side: they give way to each other.
public sealed partial class InfoBoxPositioner
{
    /// <summary>A strip that is narrower than this share of its height cannot hold a note and a body with its arms.</summary>
    private const float LeastAspectOfNoteAndBody = 1.2f;

    /// <summary>Where the box stood before the tray pushed it aside; none while it has not been pushed.</summary>
    private float? trayReturnPositionX;

    /// <summary>
    /// Where a phone on its side has its note end. Only the longest have room for an open box, a note and the body; on others
    /// the box will be tucked away.
    /// </summary>
    public float EdgeBesideNote => GetInfoBoxLeftmostEdgePosition() is var open
        && open >= LeastAspectOfNoteAndBody * ScalingManager.ScaledScreenHeight
            ? open
            : LeftEdgeAt(GetMinimumOpenScreenPosition());

    /// <summary>Reaches over the middle of the window, as it does on an upright phone unless it is tucked away.</summary>
    public bool IsOverMiddle => currentState is InfoBoxPositionerOpenedState && RestingLeftEdge < ScalingManager.ScaledScreenWidth / 2;

    public bool movedForSystemTray => trayReturnPositionX is not null;

    /// <summary>Where a box that is hidden with the menus will stand when they are back; none while it is not.</summary>
    internal float? LeftEdgeOnceBack => currentState is InfoBoxPositionerHideMenuState ? LeftEdgeAt(PlaceToOpenAt) : null;

    internal static PhoneViewNavigationController? PhoneNavigation =>
        UniversalAppMaster.IsIPhone() ? PhoneViewNavigationController.phoneInstance : null;

    public bool CheckForSystemTrayOverlap(float? x = null) =>
        UniversalAppMaster.IsIPhone() && LeftEdgeAt(x ?? X) <= SystemsTray.instance.GetSystemTrayCurrentRightEdgePosition();

    public bool CheckForPhoneViewNavigationControllerOverlap(float x) =>
        PhoneNavigation is { } navigation && LeftEdgeAt(x) < navigation.GetRightMostEdgePosition();

    public void ResetTrayReturn() => trayReturnPositionX = null;

    /// <summary>Pushes the box to the right until the open tray fits beside it.</summary>
    public void MakeRoomForSystemsTray(bool force, bool skipIfClosed)
    {
        float overlap = RestingLeftEdge - SystemsTray.instance.GetSystemTrayRightmostEdgePosition();
        bool isLeaving = currentState is not InfoBoxPositionerOpenedState;
        if ((skipIfClosed && RestingX == GetClosedPosition()) || overlap > 0 || isLeaving)
        {
            return;
        }

        float target = RestingX - overlap;
        trayReturnPositionX ??= RestingX;
        if (force)
        {
            JumpTo(target);
        }
        else
        {
            SlideTo(target);
        }

        FitNavigation(target);
    }

    /// <summary>After the window has changed, or both were hidden: tray and box hear of that in any order, so each asks for it.</summary>
    public void StandBesideOpenTray(bool force)
    {
        if (UniversalAppMaster.IsIPhone() && !OrientationManager.IsLandscape && SystemsTray.instance?.IsOpen() == true)
        {
            MakeRoomForSystemsTray(force, skipIfClosed: false);
        }
    }

    public void ReturnInfoBoxToOriginalPosition()
    {
        if (trayReturnPositionX is { } before)
        {
            // It may have been noted while the window had another shape.
            float target = MathF.Max(before, GetOpenPosition());
            SlideTo(target);
            ResetTrayReturn();
            FitNavigation(target);
        }
    }

    /// <summary>Tucks the box away if it is over the middle.</summary>
    public void ClearTheMiddle()
    {
        if (IsOverMiddle)
        {
            MinimizeInfoBox();
        }
    }

    internal void CloseTrayIfCovered(float x)
    {
        if (CheckForSystemTrayOverlap(x))
        {
            SystemsTray.instance.Close();
        }
    }

    internal void NarrowNavigationIfCovered(float x)
    {
        if (CheckForPhoneViewNavigationControllerOverlap(x))
        {
            PhoneNavigation?.AnimateToSmallState(false);
        }
    }

    private void FitNavigation(float x)
    {
        if (CheckForPhoneViewNavigationControllerOverlap(x))
        {
            PhoneNavigation?.AnimateToSmallState(false);
        }
        else
        {
            PhoneNavigation?.AnimateToLargeState(false);
        }
    }
}
