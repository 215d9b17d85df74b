namespace Orvalis.InfoPanel;

// The list of what the selected structure belongs to: the outermost parent on top, the nearest last.
public sealed partial class SelectedObjectInfoControl
{
    private const int RowsInView = 2;
    private const float SecondsBetweenClimbs = 0.4f;

    private float listHeight;
    private float lastClimbTime = float.NegativeInfinity;

    public required ScrollView breadcrumbScrollRect { get; init; }

    /// <summary>The nearest parent first.</summary>
    public List<BreadcrumbObject> breadcrumbObjects { get; } = [];

    internal bool SelectionHasParents => ParentsOf(Selection).Any();

    internal bool IsSettlingAfterClimb => Clock.Time - lastClimbTime < SecondsBetweenClimbs;

    public bool IsOpen() => currentState is SelectedObjectInfoBreadcrumbOpenState;

    public bool HasBreadCrumbs() => breadcrumbObjects.Count > 0;

    public float GetBreadCrumbViewHeight() => IsOpen() ? listHeight : 0;

    /// <summary>Replaces the rows by those of the selection, and shows the nearest ones.</summary>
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

        float room = (InfoBox.instance?.GetSpaceWithoutLesserRows(asking: this) ?? 0) - GetBreadcrumbButtonHeight();
        float wanted = breadcrumbObjects.Take(RowsInView).Sum(row => row.GetDesiredHeight());
        listHeight = Math.Min(wanted, Math.Max(room, Sizes.Pressable));
        breadcrumbScrollRect.Sized(height: listHeight);
        DetermineScrollability();
        breadcrumbScrollRect.VerticalNormalizedPosition = 0;
    }

    public void DestroyBreadcrumb()
    {
        breadcrumbObjects.ForEach(row => row.Owner.Destroy());
        breadcrumbObjects.Clear();
        breadcrumbScrollRect.Sized(height: 0);
    }

    public void DetermineScrollability() =>
        breadcrumbScrollRect.Vertical = breadcrumbObjects.Sum(row => row.GetDesiredHeight()) > listHeight;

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

        // Where there is room for only one of them, list and text take turns.
        if (IsOpen() && DefinitionsAndDiseasesControl.instance is { IsStarved: true })
        {
            MainButtonsControl.instance?.CloseTexts();
        }

        InfoBox.instance?.UpdateSectionsWithLimitedVariableSpace();
    }

    public void CloseBreadcrumb()
    {
        if (IsOpen())
        {
            ChangeState(new SelectedObjectInfoBreadcrumbNormalState(this));
        }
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
