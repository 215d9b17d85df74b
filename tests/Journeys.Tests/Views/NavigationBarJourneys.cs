using static Journeys.Tests.Views.SeriesUser;

namespace Journeys.Tests.Views;

public sealed class NavigationBarJourneys
{
    private static Rect Bar => Navigation.Owner.Rect.ScreenRect;

    private static PhoneViewNavigationController Phone => PhoneViewNavigationController.phoneInstance!;

    [Fact]
    public void The_tablets_buttons_follow_the_theme_and_leave_with_the_menus_and_for_the_main_menu() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Visit("skull");
        Color Shade() => user.Look()[3, Screen.Height - 3];
        UIBarManager.instance!.SwitchBackground(Theme.Black);
        user.Settle();
        Assert.InRange(Shade().G, 0.03f, 0.15f);

        Rect shown = Bar;
        UIBarManager.instance.maxMin();
        user.Settle();
        Assert.InRange(Bar.Y, Screen.Height - 0.5f, Screen.Height + 0.5f);
        UIBarManager.instance.maxMin();
        user.Settle();
        Assert.Equal(shown, Bar);

        var tablet = (ViewNavigationControllerIPad)Navigation;
        tablet.UpdateButtonAvailabilityFromMenuScreenChange(screenAnimatedIn: true);
        Navigation.GoToPreviousView();
        user.Settle();
        Assert.False(Navigation.backButton.IsRunning);
        tablet.UpdateButtonAvailabilityFromMenuScreenChange(screenAnimatedIn: false);
        user.Settle();
        Assert.Equal((false, true), Offered);
    });

    [Fact]
    public void The_phones_bar_makes_room_for_the_info_box_only_while_upright() => Journey.Run(user =>
    {
        user.CloseEyes();
        (float, float) Look() => (Phone.Owner.Rect.Width, Phone.titleText.Alpha);
        Assert.Equal((260, 1), Look());
        user.Choose(Model.MaleFemur);
        user.Settle();
        Assert.Equal((200, 0), Look());
        Assert.True(Bar.Max.X <= InfoBoxPositioner.instance!.tab.ScreenRect.X + 1);
        user.Resize(854, 480);
        Assert.Equal((260, 1), Look());
        user.Resize(480, 854);
        Assert.Equal((200, 0), Look());

        // The box leaves too, so the bar grows on its way out.
        Phone.MoveOutForHideMenus();
        InfoBoxPositioner.instance.HideBox();
        user.Settle();
        Assert.True(Bar.Max.X <= 0);
        user.Resize(854, 480);
        Assert.True(Bar.Max.X <= 0);
        Phone.MoveInForHideMenus();
        user.Settle();
        Assert.Equal((0, (260, 1)), (Bar.X, Look()));
    }, new StartOptions { Phone = true });
}
