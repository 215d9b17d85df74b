namespace Stage.Rendering;

/// <summary>The line from a camera through a point of the screen. What it meets first is what the picture shows there.</summary>
internal sealed class LineOfSight
{
    /// <summary>The card keeps depths in so many steps. Where two surfaces lie in the same one, the younger is drawn over the other.</summary>
    private const double DepthSteps = 1 << 24;

    private readonly Lens lens;
    private readonly Ray ray;

    /// <summary>How much deeper a point lies for each unit along the line.</summary>
    private readonly float slope;

    private readonly bool isInPicture;

    public LineOfSight(in Lens lens, Vector2 point)
    {
        this.lens = lens;
        Vector2 pixel = Lens.PixelAround(point).Center;
        isInPicture = lens.Area.Contains(pixel);
        Vector3 start = lens.ToWorld(new Vector3(pixel, lens.Near)), further = lens.ToWorld(new Vector3(pixel, lens.Near + 1));
        ray = new Ray(start, further - start);
        slope = 1 / Vector3.Distance(start, further);
    }

    /// <summary>To where it enters a box, or infinite if it passes that by.</summary>
    public float DistanceTo(in Bounds box) => isInPicture ? ray.DistanceTo(box) : float.PositiveInfinity;

    public MeshRenderer? FirstOf(IEnumerable<(MeshRenderer Renderer, Bounds Bounds)> things)
    {
        List<(double Step, MeshRenderer Renderer)> ahead = [];
        foreach ((MeshRenderer renderer, Bounds bounds) in things)
        {
            if (DistanceTo(bounds) is var entry && float.IsFinite(entry))
            {
                ahead.Add((StepAt(entry), renderer));
            }
        }

        (MeshRenderer? first, double least) = (null, DepthSteps);
        ahead.Sort((one, other) => one.Step.CompareTo(other.Step));
        foreach ((_, MeshRenderer renderer) in ahead.TakeWhile(thing => thing.Step <= least))
        {
            if (renderer.DistanceTo(ray) is { } distance && StepAt(distance) is var step
                && (step < least || (step == least && !(first?.Age > renderer.Age))))
            {
                (first, least) = (renderer, step);
            }
        }

        return first;
    }

    private double StepAt(float distance)
    {
        double depth = lens.Near + distance * slope;
        return Math.Round(DepthSteps * lens.Far * (depth - lens.Near) / (depth * (lens.Far - lens.Near)));
    }
}
