namespace Orvalis.Bench.Soak;

/// <summary>
/// Keeps count of which screens a run has had before its eyes. The list is taken from the running application, so a new
/// screen is missed until the run really reaches it.
/// </summary>
internal sealed class Sights
{
    private readonly Dictionary<string, Func<bool>> unseen = [];
    private readonly SortedSet<PopupID> popups = [];
    private readonly int count;

    public Sights()
    {
        // Three never show: one lends its place to what is dragged, one fills a phone's notch, and tooltips are switched off.
        foreach (SceneObject screen in CanvasInitializer.instance!.parentObject.Children
            .Where(screen => screen.Get<TemporaryUIParent>() is null && screen.Get<LeftUnsafeAreaManager>() is null
                && screen.Get<TooltipManager>() is null))
        {
            unseen[$"screen {screen.Name}"] = () => IsInSight(screen);
        }

        foreach (InfoBoxSlot slot in InfoBox.instance!.sectionTemplates.Keys)
        {
            unseen[$"section {slot}"] = () => InfoBox.instance.GetSection(slot) is { } section && IsInSight(section.Owner);
        }

        foreach (MenuNode page in Itinerary.MenuPages())
        {
            unseen[$"page {page.Name}"] = () =>
                MainMenuScreen.instance is { levels.Shown: [.., var last] } menu && menu.IsOpen() && last.m_mNode == page;
        }

        foreach (string id in Itinerary.ListScreens().Select(path => path[^1].fields.id!))
        {
            unseen[$"list {id}"] = () => OrvalisContentDrivenListManager.instance.IsScreenActive(id);
        }

        unseen["the body in the room"] = () => ARModeController.instance is { arModeOn: true, isBodyInvisible: false };
        count = unseen.Count;
    }

    public IReadOnlyCollection<string> Missed => unseen.Keys;

    public string Summary => $"{count - unseen.Count} of {count} screens reached, and {popups.Count} kinds of popup.";

    public void Look()
    {
        popups.UnionWith(OrvalisPopupManager.instance.openPopupIDs);
        foreach (string name in unseen.Where(sight => sight.Value()).Select(sight => sight.Key).ToList())
        {
            unseen.Remove(name);
        }
    }

    private static bool IsInSight(SceneObject part) => part.IsActive && part.Get<CanvasGroup>() is not { Alpha: 0 }
        && (Shows(part) || part.Children.Any(IsInSight));

    private static bool Shows(SceneObject part) =>
        part.Get<Graphic>() is { IsRunning: true, Color.A: > 0 } && part.Rect.ScreenRect is { Width: > 0, Height: > 0 } area
        && new Rect(0, 0, Screen.Width, Screen.Height).Contains(area.Center);
}
