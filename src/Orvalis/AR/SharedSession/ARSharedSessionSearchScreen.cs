namespace Orvalis.AR;

/// <summary>
/// Lists the shared sessions that were found. Nothing looks for any, so nothing opens it and it is not built at the start.
/// </summary>
public sealed class ARSharedSessionSearchScreen : ComponentSingleton<ARSharedSessionSearchScreen>
{
    private const float CloseSeconds = 0.5f;
    private const int SpareRows = 2;

    private readonly List<string> results = [];
    private readonly List<ARSharedSessionElement> rows = [];

    public required SceneObject window { get; init; }

    public required SceneObject topArea { get; init; }

    public required ScrollView list { get; init; }

    public IReadOnlyList<ARSharedSessionElement> Rows => rows;

    public static SceneObject Template()
    {
        SceneObject screen = new SceneObject("ARSharedSessionSearchScreen").Rect.Stretch().Owner;
        SceneObject window = screen.Column("Window");
        bool isTablet = UniversalAppMaster.IsIPad();
        window.Rect.Stretch(top: isTablet ? Sizes.TopBarHeight : 0, bottom: isTablet ? Sizes.ToolBarHeight : 0);
        window.Fill(Tone.Panel);
        SceneObject top = window.Row("Top Area", padding: new Edges(Space.Large, 0));
        top.Label("augmented_reality", TextStyle.PanelTitle).Grow();
        top.TextButton("Cancel", "cancel");
        ScrollView list = window.ScrollList("Sessions").Sized(height: 0).Grow(height: 1);
        return screen.Add(new ARSharedSessionSearchScreen { window = window, topArea = top, list = list }).Owner;
    }

    public bool IsOpen() => Owner.IsActive;

    public void PopulateResults(IEnumerable<string> addresses)
    {
        ClearSearchResults();
        results.AddRange(addresses.Distinct());
        list.Content.Owner.Sized(height: results.Count * Sizes.RowHeight);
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
        while (rows.Count < results.Count && (rows.Count + 1) * Sizes.RowHeight < reach)
        {
            rows.Add(ARSharedSessionElement.Build(list.Content.Owner, results[rows.Count], isShaded: rows.Count % 2 == 1));
        }
    }

    public void UpdateFromRotation(bool isLandscape) =>
        topArea.Sized(height: Sizes.TopBarHeight + SetCanvasBounds.instance.Top());

    public void Close() => StartRoutine(SlideOut());

    protected override void OnFirstFrame()
    {
        list.ValueChanged += _ => UpdateDisplay();
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        UpdateFromRotation(OrientationManager.IsLandscape);
        Owner.SetActive(false);
    }

    protected override void OnDestroy() => OrientationManager.Instance.onOrientationChange -= UpdateFromRotation;

    private IEnumerator SlideOut()
    {
        ClipPlayer animation = Owner.GetOrAdd<ClipPlayer>();
        var slide = new Curve(new CurveKey(0, 0), new CurveKey(CloseSeconds, -ScalingManager.ScaledScreenWidth, 6, 100));
        animation.SetCurve(window.Rect, CanvasProperties.AnchoredX, slide);
        animation.Play();
        yield return Wait.While(() => animation.IsPlaying);
        ClearSearchResults();
        Owner.SetActive(false);
    }
}

/// <summary>One session in the list.</summary>
public sealed class ARSharedSessionElement(string searchResult) : Component
{
    public static ARSharedSessionElement Build(SceneObject list, string address, bool isShaded)
    {
        SceneObject row =
            list.Row("Session", padding: new Edges(25 + SetCanvasBounds.instance.Left(), 0)).Sized(height: Sizes.RowHeight);
        row.Fill(isShaded ? Tone.PanelSpecial : Tone.Panel);
        KestruneTextCS name = row.Words("Address", TextStyle.Row.OneLine).Grow();
        (name.RichText, name.Value) = (false, address);
        return row.Add(new ARSharedSessionElement(address));
    }

    public string getAddress() => searchResult;
}
