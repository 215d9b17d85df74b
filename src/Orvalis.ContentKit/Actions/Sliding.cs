namespace Orvalis.ContentKit.Actions;

/// <summary>Lifts out of a bone what a movement would draw into it, so that tendons slide over the bones.</summary>
/// <param name="spread">Evens values out along the flesh, and keeps them at 0 where a bone holds it.</param>
internal sealed class Sliding(MuscleAction action, Flesh flesh, Skeleton skeleton, Holds holds, SpringSolver spread)
{
    /// <summary>Millimetres by which flesh may come nearer to a bone, or sink deeper into it, than it lies at rest.</summary>
    private const float Press = 0.7f;

    /// <summary>Millimetres that flesh which lies free at rest keeps from every bone: a thin tendon would vanish in it.</summary>
    private const float Clearance = 0.1f;

    /// <summary>Millimetres by which flesh is lifted at most.</summary>
    private const float Farthest = 15;

    /// <summary>Flesh goes along wholly where at least this share of what lies around it is lifted.</summary>
    private const float Least = 0.1f;

    /// <summary>Millimetres over which flesh is lifted to one side.</summary>
    private const float Breadth = 25;

    private const int Rounds = 6;

    /// <summary>Of each point the nearest bone at rest, and how far it must stay from any; below 0 it may lie in one.</summary>
    private readonly (int Body, float Distance)[] beds = Array.ConvertAll(flesh.Rest, point =>
        skeleton.NearestTo(point) is var body
            ? (body, MathF.Min(skeleton.DistanceTo(body, point) - Press, Clearance))
            : default);

    /// <summary>The side of that bone on which the flesh around each point lies.</summary>
    private readonly Vector3[] sides = flesh.Smoother(Breadth, _ => false)
        .Solve(point => skeleton.OutwardsFrom(skeleton.NearestTo(flesh.Rest[point]), flesh.Rest[point]));

    public void Lift(Vector3[] places, float progress)
    {
        for (int round = 0; round < Rounds; round++)
        {
            Vector3[] ways = [.. places.Select((place, point) => holds.BodyOf[point] is null ? WayOut(place, point, progress) : default)];
            if (Array.TrueForAll(ways, way => way == default))
            {
                return;
            }

            // The far side of a tendon lies free, and must go along with the near one.
            Vector3[] sums = spread.Solve(point => ways[point]);
            Vector3[] counts = spread.Solve(point => new Vector3(ways[point] == default ? 0 : 1));
            for (int point = 0; point < places.Length; point++)
            {
                places[point] += sums[point] / MathF.Max(counts[point].X, Least);
            }
        }
    }

    /// <summary>Towards the side on which it lies at rest: the nearest way out of a thin bone may be the one beyond it.</summary>
    private Vector3 WayOut(Vector3 place, int point, float progress)
    {
        (int body, float distance) = beds[point];
        Vector3 way = Vector3.TransformNormal(sides[point], action.PlaceAt(progress, body)).Unit();
        float lifted = 0;
        while (lifted < Farthest && distance - skeleton.DistanceAt(progress, place + lifted * way) is > 0.05f and var missing)
        {
            lifted += missing;
        }

        return lifted < Farthest ? lifted * way : default;
    }
}
