namespace Orvalis.ContentKit.Scenes;

/// <summary>Makes the shapes that the cache lacks, in an order that keeps every core busy to the end.</summary>
internal static class ShapeSchedule
{
    private enum Work
    {
        Make,
        IndexSkin,
        Fit,
    }

    public static void Run(ShapeLibrary library, IEnumerable<(ShapeRow Row, float Grow)> shapes, Progress? progress)
    {
        IEnumerable<Step> Made(ShapeRow row, float grow) => library.HasPlain(row, grow) ? [] : [new Step(Work.Make, row, grow)];
        IEnumerable<Step> NeedsOf(Step step) => step.Work switch
        {
            Work.Make => step.Row.Needs.SelectMany(needed => Made(needed, 0)),
            Work.IndexSkin => Made(step.Row, 0),
            _ => Made(step.Row, step.Grow).Concat(library.SkinRowsOver(step.Row).Select(skin => new Step(Work.IndexSkin, skin, 0))),
        };

        var goals = shapes.AsParallel().AsOrdered().Where(shape => !library.HasFinished(shape.Row, shape.Grow))
            .Select(shape => new Step(Work.Fit, shape.Row, shape.Grow));
        var chains = new Chains<Step>(goals, NeedsOf, CostOf);
        Action<int>? count = progress?.Begin("shapes", chains.Items.Sum(CostOf));
        chains.Run(step =>
        {
            switch (step.Work)
            {
                case Work.Make:
                    library.Plain(step.Row, step.Grow);
                    break;
                case Work.IndexSkin:
                    library.Index(step.Row);
                    break;
                default:
                    library.Finished(step.Row, step.Grow);
                    break;
            }

            count?.Invoke(CostOf(step));
        });
    }

    /// <summary>Roughly in milliseconds. What is worked with other shapes has to measure its distance from each.</summary>
    private static int CostOf(Step step) => step switch
    {
        { Work: not Work.Make } or { Row.Kind: ShapeKind.Tube or ShapeKind.Sheet } => 2,
        { Row.Kind: ShapeKind.Skin } => 8000,
        _ => 10 + 2 * ((step.Row.Mass ?? step.Row).Ellipsoids?.Added.Length ?? 0) + (int)(150 * Math.Sqrt(step.Row.Needs.Count())),
    };

    private sealed record Step(Work Work, ShapeRow Row, float Grow);
}
