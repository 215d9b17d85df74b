namespace Orvalis.App;

// A link, or a second start, brings a view while something else may be going on.
public sealed partial class guiMenu
{
    private static readonly List<Action> leavesForLink = [];

    static guiMenu() => World.Cleared += leavesForLink.Clear;

    /// <summary>For the set-up of a feature with a mode or a screen that would cover the view of a link.</summary>
    public static void LeaveForLink(Action leave) => leavesForLink.Add(leave);

    /// <summary>Leaves the special modes and closes whatever would cover the view that a link is about to open.</summary>
    public void MakeWayForLink() => leavesForLink.ForEach(leave => leave());
}
