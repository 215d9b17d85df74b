namespace Orvalis.InfoPanel;

// The list of what the selected structure belongs to: the outermost parent on top, the nearest last.
public sealed partial class SelectedObjectInfoControl
{
    private const int RowsInView = 2;
    private const float SecondsBetweenClimbs = 0.4f;

    private float lastClimbTime = float.NegativeInfinity;

    public required ScrollView breadcrumbScrollRect { get; init; }

    /// <summary>The nearest parent first.</summary>
    public List<BreadcrumbObject> breadcrumbObjects { get; } = [];

    private float RoomForList => GivenHeight - GetBreadcrumbButtonHeight();

    internal bool SelectionHasParents => ParentsOf(Selection).Any();

    internal bool IsSettlingAfterClimb => Clock.Time - lastClimbTime < SecondsBetweenClimbs;

    public bool IsOpen() => currentState is SelectedObjectInfoBreadcrumbOpenState;

    public bool HasBreadCrumbs() => breadcrumbObjects.Count > 0;

    /// <summary>What the list would take if there were room for all sections.</summary>
    public float GetBreadCrumbViewHeight() =>
        IsOpen() ? breadcrumbObjects.Take(RowsInView).Sum(row => row.GetDesiredHeight()) : 0;

    /// <summary>Replaces the rows by those of the selection.</summary>
    public void LoadBreadcrumb()
    {
        DestroyBreadcrumb();
        List<SceneObject> parents = [.. ParentsOf(Selection)];
        float fontSize = Texts.SizeBelowName(TextStyle.Body.Size);
        foreach ((int index, SceneObject parent) in parents.Index())
        {
            SceneObject copy = Templates.Instantiate(BreadcrumbTemplate.Build, breadcrumbScrollRect.Content.Owner);
            copy.SiblingIndex = 0;
            breadcrumbObjects.Add(copy.Require<BreadcrumbObject>());
            bool isOutermost = index == parents.Count - 1;
            breadcrumbObjects[^1].Initialize(parent, lightColor: index % 2 == 1, isOutermost, fontSize);
        }
    }

    public void DestroyBreadcrumb()
    {
        breadcrumbObjects.ForEach(row => row.Owner.Destroy());
        breadcrumbObjects.Clear();
        breadcrumbScrollRect.Sized(height: 0);
    }

    public void DetermineScrollability() =>
        breadcrumbScrollRect.Vertical = breadcrumbObjects.Sum(row => row.GetDesiredHeight()) > RoomForList;

    public void BreadcrumbToggleButtonPressed()
    {
        if (IsOpen() || currentState is SelectedObjectInfoBreadcrumbNormalState)
        {
            ChangeState(IsOpen()
                ? new SelectedObjectInfoBreadcrumbNormalState(this)
                : new SelectedObjectInfoBreadcrumbOpenState(this, skipBreadcrumbToggle: true));
            string label = IsOpen() ? "Breadcrumb opened" : "Breadcrumb closed";
            KestruneAnalyticsWrapper.doEventHit("Content Box", "Breadcrumb caret", label);
        }

        if (IsOpen())
        {
            InfoBox.instance?.Favour(this);
            InfoBoxPositioner.instance?.BringBack();
        }
    }

    public override Action? MakeRoom()
    {
        if (!IsOpen())
        {
            return null;
        }

        ChangeState(new SelectedObjectInfoBreadcrumbNormalState(this));
        return () => ChangeState(new SelectedObjectInfoBreadcrumbOpenState(this, skipBreadcrumbToggle: false));
    }

    /// <summary>Fits the list into what the section has been given, and shows the nearest parents.</summary>
    internal void FitBreadcrumb()
    {
        breadcrumbScrollRect.Sized(height: RoomForList);
        DetermineScrollability();
        breadcrumbScrollRect.VerticalNormalizedPosition = 0;
    }

    internal void NoteClimb() => lastClimbTime = Clock.Time;

    /// <summary>From the nearest outwards. What has no ID, such as a scene's root, is no structure and ends the line.</summary>
    private static IEnumerable<SceneObject> ParentsOf(SceneObject? structure)
    {
        for (SceneObject? parent = structure?.Parent; UtilityFunctions.getID(parent) != ""; parent = parent!.Parent)
        {
            yield return parent!;
        }
    }
}
