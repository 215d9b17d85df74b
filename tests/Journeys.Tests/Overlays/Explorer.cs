namespace Journeys.Tests.Overlays;

internal static class Explorer
{
    public static void Explore(this User user, string id, int subview = 0)
    {
        QuickviewJSON view = QuickviewJSON.CreateFromQuickviewJSON(StructureManager.GetStructureExploreView(id)!);
        view.SetFirstSubviewIndex(subview);
        user.Launch(view);
        user.Settle();
    }
}
