/*
 * Shows a list of addresses in a window and makes its rows only as far as the user has scrolled.
 * PopulateResults replaces the addresses and starts again from the top; from then on each scroll
 * leads through OnScrollValueChanged to UpdateDisplay, which adds the rows that have come within
 * reach. Rows that exist are kept until ClearSearchResults. Close slides the window out, and only
 * then empties the list and switches the screen off.
 */
namespace Orvalis.AR;

/// <summary>
/// Lists the shared sessions that were found. Nothing looks for any, so nothing opens it and it is not built at the start.
/// </summary>
public sealed class ARSharedSessionSearchScreen : ComponentSingleton<ARSharedSessionSearchScreen>
{
    private const float CloseSeconds = 0.5f;
    private const int SpareRows = 2;

    private readonly List<string> results = [];
    /// <summary>
    /// The row at an index shows the result at the same index, and there are never more rows than
    /// results; the count of rows is therefore also the index of the next result to show.
    /// </summary>
    private readonly List<ARSharedSessionElement> rows = [];
    private Vector2 lastScrollPosition = Vector2.UnitY;

    public required SceneObject window { get; init; }

    public required SceneObject topArea { get; init; }

    public required SceneObject cancelSpacing { get; init; }

    public required ScrollView list { get; init; }

    public IReadOnlyList<ARSharedSessionElement> Rows => rows;

    /// <summary>Seconds since the last search. No search is made, so it never runs.</summary>
    public float searchTimer { get; private set; }

    public static SceneObject Template()
    {
        SceneObject screen = new SceneObject("ARSharedSessionSearchScreen").Rect.Stretch().Owner;
        SceneObject window = screen.Column("Window");
        bool isTablet = UniversalAppMaster.IsIPad();
        // On an iPad the window leaves the top bar and the tool bar uncovered; elsewhere it fills
        // the screen.
        window.Rect.Stretch(top: isTablet ? Sizes.TopBarHeight : 0, bottom: isTablet ? Sizes.ToolBarHeight : 0);
        window.Fill(Tone.Panel);
        SceneObject top = window.Row("Top Area", padding: new Edges(Space.Large, 0));
        top.Label("augmented_reality", TextStyle.PanelTitle).Grow();
        AnimatedButton cancel = top.TextButton("Cancel", "cancel");
        ScrollView list = window.ScrollList("Sessions").Sized(height: 0).Grow(height: 1);
        // The spacing is added here, after the cancel button, so that it lies between the button
        // and the edge of the screen.
        ARSharedSessionSearchScreen made = screen.Add(
            new ARSharedSessionSearchScreen { window = window, topArea = top, cancelSpacing = top.Box("Spacing"), list = list });
        cancel.OnClick(made.CancelButton);
        return screen;
    }

    public bool IsOpen() => Owner.IsActive;

    // With no search to begin, repeat or give up, these three have nothing to do.
    public void Open() { }

    public void Refresh() { }

    public void CancelButton() { }

    [Promised]
    public void ResetTimer() => searchTimer = 0;

    [Promised]
    public IEnumerator WaitToCheckforRefresh(float seconds)
    {
        if (!IsOpen())
        {
            yield return null;
        }
    }

    /// <summary>The names from below the screen down to that object.</summary>
    public string GetHierarchy(SceneObject member) =>
        member == Owner || member.Parent is not { } parent ? "" : $"{GetHierarchy(parent)}/{member.Name}".TrimStart('/');

    public void PopulateResults(IEnumerable<string> addresses)
    {
        ClearSearchResults();
        // A repeated address gets one row, at the place where it first came.
        results.AddRange(addresses.Distinct());
        // This must come before the update, which measures its reach from the offset: one left
        // from a longer list would make rows far below the top.
        list.Offset = default;
        UpdateDisplay();
    }

    public void ClearSearchResults()
    {
        rows.ForEach(row => row.Owner.Destroy());
        rows.Clear();
        results.Clear();
    }

    /// <summary>Rows are made as the list reaches them.</summary>
    public void UpdateDisplay()
    {
        float reach = list.Offset.Y + list.Viewport.Height + SpareRows * Sizes.RowHeight;
        // A row is made when its lower edge lies above the reach. With rows of 100, a viewport of
        // 450 and no offset, the reach is 450 + 200 = 650, so six rows are made: the sixth ends at
        // 600, a seventh would end at 700.
        while (rows.Count < results.Count && (rows.Count + 1) * Sizes.RowHeight < reach)
        {
            var row = ARSharedSessionElement.Build(list);
            // Shading alternates by looking at the last row so far. The first row finds none and
            // stays plain, the second is shaded, the third plain. The new row must be added only
            // after this, or it would be compared with itself.
            row.Initialize(results[rows.Count], isShaded: rows is [.., { IsShaded: false }]);
            rows.Add(row);
        }

        UpdateScrollbar();
    }

    /// <summary>The bar follows the list's height, which is that of all results, whether they have rows yet or not.</summary>
    public void UpdateScrollbar()
    {
        // Counting results and not rows keeps the scroll range steady while rows are still being
        // added. No results give a height of 0, and the list is clamped.
        float height = results.Count * Sizes.RowHeight;
        list.Content.Owner.Sized(height: height);
        list.Movement = height > list.Viewport.Height ? ScrollMovement.Elastic : ScrollMovement.Clamped;
    }

    public void OnScrollValueChanged(Vector2 position)
    {
        // Moves of less than 0.00001 are dropped. The position is stored only when a move counts,
        // so slow drifting adds up until it does.
        if (Vector2.DistanceSquared(position, lastScrollPosition) >= 1e-10f)
        {
            lastScrollPosition = position;
            UpdateDisplay();
        }
    }

    public void UpdateFromRotation(bool isLandscape)
    {
        SetCanvasBounds safe = SetCanvasBounds.instance;
        bool isPhone = UniversalAppMaster.IsIPhone();
        topArea.Sized(height: Sizes.TopBarHeight + (isPhone ? safe.Top() : 0));
        cancelSpacing.Sized(width: isPhone ? safe.Right() : 0);
        // Each row asks for the orientation and the safe area itself, so rows made later come out
        // the same as those updated here.
        rows.ForEach(row => row.UpdateDisplay());
    }

    public void Close() => StartRoutine(SlideOut());

    protected override void OnFirstFrame()
    {
        list.ValueChanged += OnScrollValueChanged;
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        // The event tells only of later turns, so the sizes for the present orientation are set
        // here, before the screen is hidden.
        UpdateFromRotation(OrientationManager.IsLandscape);
        Owner.SetActive(false);
    }

    /// <summary>
    /// Without this the orientation manager would go on calling a screen that has been destroyed.
    /// </summary>
    protected override void OnDestroy() => OrientationManager.Instance.onOrientationChange -= UpdateFromRotation;

    private IEnumerator SlideOut()
    {
        ClipPlayer animation = Owner.GetOrAdd<ClipPlayer>();
        var slide = new Curve(new CurveKey(0, 0), new CurveKey(CloseSeconds, -ScalingManager.ScaledScreenWidth, 6, 100));
        animation.SetCurve(window.Rect, CanvasProperties.AnchoredX, slide);
        animation.Play();
        yield return Wait.While(() => animation.IsPlaying);
        // The rows stay until the clip has ended, so that the list does not empty while it is
        // still sliding out of view.
        ClearSearchResults();
        Owner.SetActive(false);
    }
}
