namespace Orvalis.Views;

public static partial class TimelineLinkFunctions
{
    [Placeholder]
    public static bool checkUserAccountShareLinkValidity(string link) => false;

    [Placeholder]
    public static bool checkValidity(string link) => false;

    [Placeholder]
    public static void LaunchShareLink(string link) { }
}
