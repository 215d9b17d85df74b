namespace Orvalis.App;

/// <summary>The places that screens can take on the canvas, from back to front.</summary>
public enum ScreenSlot
{
    TemporaryParent,
    Labels,
    PinLabel,
    SliceViewer,
    Notes,
    LeftUnsafeArea,
    PenButtons,
    Joystick,
    ARButton,
    SystemsTray,
    ViewNavigation,
    InfoBox,
    AnatomySearch,
    ToolBar,
    MainMenu,
    OnTopBar,
    ContentSearch,
    Notecard,
    ListScreens,
    Onboarding,
    Popups,
    Alerts,
    Tooltips,
    BorderIndicator,
    Spinner,
    Taps,
}
