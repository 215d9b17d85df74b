/*
 * Holds which body systems the user has chosen and whether filtering is on, and has
 * AnatomySearchScreen search again when either changes. The two are kept apart: a system button
 * changes only its own choice, the funnel only the switch. GetActiveFilters joins them with what
 * was found. The panel can lie as a row or stand as a column, and the grid of buttons works out
 * its cells anew whenever its room is resized.
 */
using Orvalis.Anatomy;
using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>Narrows the results of the index to some body systems: a funnel that switches it on, and a button for each.</summary>
public sealed class AnatomyFilter : Component
{
    private const float Thickness = 156;
    private const float LabelledThickness = 216;

    /// <summary>
    /// Switching filtering off leaves these choices as they are, so they apply again when it is
    /// switched back on.
    /// </summary>
    private readonly OrderedDictionary<string, bool> filters = new(BodySystems.All.ToDictionary(system => system, _ => false));

    public bool filteringOn { get; private set; }

    public List<FilterSystemButton> filterButtons { get; } = [];

    public AnimatedButton filterOnButton { get; private set; } = null!;

    /// <summary>Lies over the buttons while filtering is off, and switches it on.</summary>
    public SceneObject clickCatcher { get; private set; } = null!;

    private GridLayout Grid { get; set; } = null!;

    public static AnatomyFilter AddTo(SceneObject parent)
    {
        SceneObject panel = parent.Box("Filter");
        panel.Fill(ListTones.AlternateRow);
        var padding = new Edges(Space.Tight);
        panel.Add(new RowLayout { Padding = padding, ChildAlignment = Alignment.MiddleCenter });
        // Both layouts sit on the same panel, and only one may be enabled at a time. Arrange swaps
        // them.
        panel.Add(new ColumnLayout { Padding = padding, ChildAlignment = Alignment.MiddleCenter, Enabled = false });
        AnatomyFilter filter = panel.Add<AnatomyFilter>();
        filter.filterOnButton = panel.IconButton("Funnel", "filter").AsSwitch().OnClick(filter.FiltersOnButtonPressed);

        // The grid is given its cells by the room that it gets, so it must not ask for room by its cells.
        SceneObject room = panel.Box("Room").Grow(1, 1);
        filter.Grid = room.Box("Systems").Rect.Stretch().Owner.Add<GridLayout>();
        room.Rect.Resized += filter.SetGridSpacing;
        foreach (string system in BodySystems.All)
        {
            FilterSystemButton button =
                system == BodySystems.Urogenital ? new GenderedFilterSystemButton() : new FilterSystemButton();
            button.parentAnatomyFilter = filter;
            button.AddTo(filter.Grid.Owner, system, 44, hasLabel: UniversalAppMaster.IsIPad());
            filter.filterButtons.Add(button);
        }

        // Added after the grid so that it lies above the buttons. It starts active, which fits
        // filteringOn being false at first.
        filter.clickCatcher = room.Box("Click Catcher").Rect.Stretch().Owner.Add(new Image { Color = Color.Clear }).Owner;
        filter.clickCatcher.Add<Button>().Clicked += filter.ActivateFiltersFromUnavailableSystemButtons;
        return filter;
    }

    /// <summary>
    /// A system that is not in the list counts as not chosen.
    /// </summary>
    public bool IsChosen(string system) => filters.GetValueOrDefault(system);

    /// <summary>The systems whose buttons are lit. None while filtering is off, or when nothing was found of those chosen.</summary>
    public List<string>? GetActiveFilters()
    {
        // With filtering on, two systems chosen and results for only one of them, the list holds
        // that one. If neither has results, the answer is null and not an empty list.
        List<string> lit =
            [.. filterButtons.Where(button => filteringOn && button.HasResults && IsChosen(button.system)).Select(button => button.system)];
        return lit.Count > 0 ? lit : null;
    }

    public void UpdateFilter(string filter, bool active)
    {
        KestruneAnalyticsWrapper.doEventHit(AnatomySearchScreen.Category, filter, active ? "On" : "Off");
        // The choice has to be stored before the search is updated, because GetActiveFilters reads
        // it from here.
        filters[filter] = active;
        AnatomySearchScreen.instance?.UpdateSearchWithFilters();
    }

    public void UpdateAvailableFilters(List<string> availableFilters) =>
        filterButtons.ForEach(button => button.EnableFilterSystemButton(availableFilters.Contains(button.system)));

    public void FiltersOnButtonPressed()
    {
        // The switch is turned first, as the buttons, the catcher and the new search all go by its
        // new value.
        filteringOn = !filteringOn;
        KestruneAnalyticsWrapper.doEventHit(AnatomySearchScreen.Category, "Filter search results", filteringOn ? "On" : "Off");
        filterButtons.ForEach(button => button.MakeAvailableFilterSystemButton(filteringOn));
        clickCatcher.SetActive(!filteringOn);
        AnatomySearchScreen.instance?.UpdateSearchWithFilters();
    }

    public void ActivateFiltersFromUnavailableSystemButtons()
    {
        // The catcher is active only while filtering is off, so this toggle switches it on. The
        // funnel itself was not pressed and must be lit separately.
        FiltersOnButtonPressed();
        filterOnButton.TurnOn(force: true);
    }

    public void SwitchToHorizontalLayout() => Arrange(asRow: true);

    public void SwitchToVerticalLayout() => Arrange(asRow: false);

    public void DestroyUnusedFilters()
    {
        List<string> systems = SystemAndRegionManager.instance.GetSystems();
        // FindAll returns a list of its own, so the buttons can be destroyed before they are taken
        // out. The next step relies on IsDestroyed being true by then.
        filterButtons.FindAll(button => !systems.Contains(button.system)).ForEach(button => button.Owner.Destroy());
        filterButtons.RemoveAll(button => button.IsDestroyed);
        // The room keeps its size when buttons go, so Resized would not bring this about.
        SetGridSpacing();
    }

    private void Arrange(bool asRow)
    {
        (Owner.Require<RowLayout>().Enabled, Owner.Require<ColumnLayout>().Enabled) = (asRow, !asRow);
        LayoutElement size = Owner.GetOrAdd<LayoutElement>();
        // Along its length the panel asks for nothing and grows; across it the thickness is fixed.
        // A row is thicker on a tablet, where the buttons have labels.
        size.MinHeight = size.PreferredHeight = !asRow ? 0 : UniversalAppMaster.IsIPad() ? LabelledThickness : Thickness;
        size.MinWidth = size.PreferredWidth = asRow ? 0 : Thickness + Space.Huge;
        (size.FlexibleWidth, size.FlexibleHeight) = asRow ? (1, 0) : (0, 1);
    }

    // From eight buttons on there are two lines, along the longer side.
    private void SetGridSpacing()
    {
        // The grid is stretched over its parent, so the parent's size is the room to share out.
        Vector2 room = Grid.Owner.Parent!.Rect.Size;
        int lines = filterButtons.Count >= 8 ? 2 : 1;
        // Rounded up, so that an odd button still finds a place: 11 buttons in two lines give 6
        // per line. In a room of 600 by 200 that is 6 columns and 2 rows, with cells of 100 by
        // 100. The least is 1, so that no buttons at all does not lead to a division by zero.
        int perLine = Math.Max(1, (filterButtons.Count + lines - 1) / lines);
        (int columns, int rows) = room.X > room.Y ? (perLine, lines) : (lines, perLine);
        (Grid.Constraint, Grid.ConstraintCount) = (GridConstraint.FixedColumnCount, columns);
        // Cut to whole units, so that the cells together never exceed the room.
        Grid.CellSize = Vector2.Truncate(room / new Vector2(columns, rows));
        // The labels are fitted last, when the cells have their new size.
        Grid.Owner.GetOrAdd<SystemLabels>().Fit();
    }
}
