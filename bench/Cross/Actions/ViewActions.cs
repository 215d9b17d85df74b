/*
 * Opens views, starts the program again with one, and moves through the history and between the
 * views visited. The IDs on offer are drawn up once, with rare kinds repeated, so that an even
 * choice among them is even among the kinds. Undo and redo go through the keys, and only while the
 * history has a step to take.
 */
namespace Orvalis.Bench.Cross;

internal sealed class ViewActions : IActions
{
    public const string Open = "open";

    /// <summary>
    /// Filled when the object is made, so ViewManager has to have its views by then.
    /// </summary>
    private readonly string[] views = [.. ViewsOfAllKinds()];

    private static HistoryManager History => HistoryManager.instance;

    private static ViewManager Views => ViewManager.instance;

    public IEnumerable<UserAction> Actions(PatientUser user) =>
    [
        new(Open, () => PatientUser.MayTouchBody ? views : [], view => Views.LaunchQuickview(Views.GetViewByID(view))),

        // Whoever starts the program again may do so at any moment, whatever is open.
        new("start again with", () => views, view => SecondStart.Take(new StartOptions { View = view })),
        new("undo", () => PatientUser.MayTouchBody && History.ShouldUndoBeAvailable(), () => user.Strike(Key.Z))
        {
            Weight = UserAction.Central,
        },
        new("redo", () => PatientUser.MayTouchBody && History.ShouldRedoBeAvailable(), () => user.Strike(Key.LeftShift, Key.Z)),
        user.KeyOnBody("reset", Key.R),
        user.Button("go back", () => ViewNavigationController.instance?.backButton.Owner),
        user.Button("go forward", () => ViewNavigationController.instance?.forwardButton.Owner),
    ];

    /// <summary>Each as often as it takes for all kinds to be equally likely: most views are plain ones.</summary>
    private static IEnumerable<string> ViewsOfAllKinds()
    {
        // A view without a timeline has null as the last part of its key, and so is of another
        // kind than one whose timeline does not rotate.
        QuickviewJSON[][] kinds =
        [
            .. Views.AllViews
                .GroupBy(view => (
                    ViewManager.SearchKindOf(view),
                    view.GetSubviewSelectionInterface(),
                    IsInLab: view.GetTimeline()?.Contains("|rotate|")))
                .Select(kind => kind.ToArray()),
        ];
        // Shorter kinds start over until they match the largest: beside one of six views, a kind
        // of two gives each of its views three times.
        int largest = kinds.Max(kind => kind.Length);
        return kinds.SelectMany(kind => Enumerable.Range(0, largest).Select(index => kind[index % kind.Length].GetViewID()!));
    }
}
