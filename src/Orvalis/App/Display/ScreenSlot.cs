namespace Orvalis.App;

/// <summary>The places that screens can take on the canvas, from back to front.</summary>
public enum ScreenSlot
{
    TemporaryParent,
    Labels,
    PinLabel,
    DrawingPlane,
    SliceViewer,
    Notes,
    ARControls,
    LeftUnsafeArea,
    PenButtons,
    Joystick,
    SystemsTray,
    ARButton,
    ViewNavigation,
    InfoBox,
    AnatomySearch,
    ToolBar,
    MainMenu,
    ContentSearch,
    Store,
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
