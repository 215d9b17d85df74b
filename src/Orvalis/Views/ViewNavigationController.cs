namespace Orvalis.Views;

/// <summary>The series of views that the user can step back and forth in.</summary>
[Placeholder]
public sealed class ViewNavigationController : Component
{
    public static void UpdateViewNavigatorData() { }

    public static IEnumerator WaitToUpdateViewNavigatorData()
    {
        yield break;
    }

    public static ViewNavigationController? instance => null;

    public void MoveOutForHideMenus() { }

    public void MoveInForHideMenus() { }
}
