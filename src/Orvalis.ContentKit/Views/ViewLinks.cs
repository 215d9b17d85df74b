namespace Orvalis.ContentKit.Views;

/// <summary>Decides which views the info box offers for a structure and for a view.</summary>
public sealed class ViewLinks
{
    private const int LeastOffered = 2, MostOffered = 6, MostSlices = 2;

    private readonly List<(PreparedView View, HashSet<SceneRow> About)> offers;
    private readonly Dictionary<SceneRow, PreparedView[]> related;

    public ViewLinks(Selections selections, IEnumerable<PreparedView> views)
    {
        offers = [.. views
            .Where(view => view.Questions.Count == 0 && view.EntryId != EntryIds.FirstView)
            .Select(view => (view, AboutOf(view)))];
        related = selections.Structures.AsParallel().ToDictionary(
            structure => structure, structure => Closest(selections.MeshesOnBothSides(structure), structure.Sex).ToArray());
    }

    /// <summary>The meshes that the view or one of its subviews is about.</summary>
    public static HashSet<SceneRow> AboutOf(PreparedView view) => [.. view.WithSubviews().SelectMany(inner => inner.About)];

    /// <summary>
    /// The views about the structure, the closest first. Its twin on the other side counts, since most views show the left.
    /// One that hardly any view is about also gets those of the nearest group above it, which show where it lies.
    /// </summary>
    public IReadOnlyList<PreparedView> RelatedTo(SceneRow structure)
    {
        List<PreparedView> views = [.. related[structure]];
        for (SceneRow? group = structure.Parent; group is not null && views.Count < LeastOffered; group = group.Parent)
        {
            views.AddRange(related.GetValueOrDefault(group, []).Except(views)
                .Where(view => structure.Sex == Sex.Both || view.Sex.IsIn(structure.Sex)).Take(LeastOffered).ToList());
        }

        return views;
    }

    public IEnumerable<PreparedView> RelatedTo(PreparedView view) =>
        view.Questions.Count > 0 ? [] : Closest(AboutOf(view), view.Sex, view);

    // Likeness is what two sets share as a part of what they have together, so a view of the knee beats one of the skeleton.
    private static float Likeness(HashSet<SceneRow> some, HashSet<SceneRow> others)
    {
        int shared = some.Count(others.Contains);
        return (float)shared / (some.Count + others.Count - shared);
    }

    // What a muscle does comes first, also where only one of its three heads does it, on one side. A whole limb has no action.
    private static bool IsActionOf(PreparedView view, HashSet<SceneRow> meshes) =>
        view.Settings == ActionViews.Kind && 6 * meshes.Count(view.About.Contains) >= meshes.Count;

    // Slices name few structures, which would let them crowd out all else: they come last.
    private IEnumerable<PreparedView> Closest(HashSet<SceneRow> meshes, Sex sex, PreparedView? except = null) => offers
        .Where(offer => offer.View != except && (sex == Sex.Both || offer.View.Sex.IsIn(sex)))
        .Select(offer => (offer.View, Likeness: Likeness(meshes, offer.About)))
        .Where(offer => offer.Likeness > 0)
        .OrderByDescending(offer => except is null && IsActionOf(offer.View, meshes))
        .ThenByDescending(offer => offer.Likeness)
        .Select(offer => offer.View)
        .GroupBy(view => view.Settings == SectionViews.Kind)
        .OrderBy(views => views.Key)
        .SelectMany(views => views.Take(views.Key ? MostSlices : MostOffered));
}
