namespace Orvalis.ContentKit.Actions;

/// <summary>
/// Shapes the muscles of an action at any progress, as a mixture of two smooth shapes: one that bends with the bones, and one
/// that runs taut from origin to insertion. Bending alone pinches tendons and shortens nothing.
/// </summary>
internal sealed class Contraction
{
    /// <summary>Millimetres over which flesh passes from one bone's motion to the next, and over which a hold turns it.</summary>
    private const float BendReach = 15, HoldReach = 7;

    /// <summary>Of a working belly: its length, and its width where it bends and where it is taut.</summary>
    private const float Shortened = 0.8f, Widened = 1.24f, TautSwelling = 0.12f, Widest = 1.35f;

    /// <summary>Millimetres by which being taut may press flesh into a bone.</summary>
    private const float DeepestDip = 2;

    /// <summary>The share of its volume that a muscle keeps, and the millimetres by which one round may swell it.</summary>
    private const float LeastBulk = 0.75f, LongestSwelling = 4;

    private const float TendonStiffness = 7, HoldStiffness = 1000;

    /// <summary>Keeps a crumb that nothing holds from drifting, and is too weak to matter elsewhere.</summary>
    private const float Drag = 1e-6f;

    private readonly MuscleAction action;
    private readonly Flesh flesh;
    private readonly Holds holds;
    private readonly SpringSolver sinews, swelling;
    private readonly Sliding sliding;
    private readonly float[][] shares;
    private readonly float[] gripped, tautness;
    private readonly Vector3[] fibres, swollen;

    public Contraction(MuscleAction action, Flesh flesh, Skeleton skeleton, Holds holds)
    {
        (this.action, this.flesh, this.holds) = (action, flesh, holds);
        bool IsHeld(int point) => holds.BodyOf[point] is not null;
        float[] Smoothed(SpringSolver smoother, Func<int, float> value) =>
            Array.ConvertAll(smoother.Solve(point => new Vector3(value(point))), result => result.X);

        int[] nearest = [.. flesh.Rest.Select((place, point) => holds.BodyOf[point] ?? skeleton.NearestTo(place))];
        SpringSolver bending = flesh.Smoother(BendReach, IsHeld);
        shares = [.. action.Joints.Select((_, joint) => Smoothed(bending, point => nearest[point] >> joint & 1))];
        swelling = flesh.Smoother(HoldReach, IsHeld);
        sliding = new Sliding(action, flesh, skeleton, holds, swelling);
        gripped = Smoothed(swelling, point => IsHeld(point) ? 1 : 0);
        fibres = flesh.Smoother(BendReach, _ => false)
            .Solve(point => flesh.Slopes[point] == default ? default : flesh.Slopes[point].Unit());

        float[] pulls = [.. Enumerable.Range(0, flesh.Rest.Length).Select(point => IsHeld(point) ? HoldStiffness : Drag)];
        swollen = new SpringSolver([.. flesh.Edges], [.. flesh.Weights], pulls)
            .Solve(point => flesh.Rest[point], edge => Strained(edge, Shortened, Widened));
        sinews = new SpringSolver(
            [.. flesh.Edges],
            [.. flesh.Weights.Select((weight, edge) => weight * float.Lerp(TendonStiffness, 1, BellyOf(edge)))], pulls);

        // A tendon that is led round a bone must stay bent there. It does so all the way, or it would twitch.
        var samples = ((float[])[0, 0.5f, 1]).Select(progress => (progress, Shapes: ShapesAt(progress))).ToList();
        float[] allowed = [.. flesh.MoverOf.Select((mover, point) => samples.Min(sample =>
            TautnessClearOf(
                skeleton, sample.progress, sample.Shapes.Bent[point], sample.Shapes.Taut[point], TautnessOf(mover))))];
        tautness = Smoothed(
            flesh.Smoother(BendReach, point => allowed[point] < TautnessOf(flesh.MoverOf[point])), point => allowed[point]);
    }

    public Vector3[] At(float progress)
    {
        (Vector3[] bent, Vector3[] taut) = ShapesAt(progress);
        Vector3[] places = KeepingBulk([.. bent.Select((place, point) => Vector3.Lerp(place, taut[point], tautness[point]))]);
        sliding.Lift(places, progress);
        return places;
    }

    /// <summary>A muscle whose ends a bone rolls together has nowhere to go but outwards, where no hold keeps it.</summary>
    private Vector3[] KeepingBulk(Vector3[] places)
    {
        const int Rounds = 4;
        float[] wanted = Array.ConvertAll(Measure(flesh.Rest).Volumes, volume => LeastBulk * volume);
        for (int round = 0; round < Rounds; round++)
        {
            (float[] volumes, Vector3[] growth) = Measure(places);
            int[] squeezed = [.. Enumerable.Range(0, wanted.Length).Where(mover => volumes[mover] < 0.98f * wanted[mover])];
            if (squeezed is [])
            {
                break;
            }

            Vector3[] ways = swelling.Solve(point => holds.BodyOf[point] is null ? growth[point].Unit() : default);
            foreach (int mover in squeezed)
            {
                float gain = flesh.PointsOf[mover].Sum(point => Vector3.Dot(ways[point], growth[point]));
                float step = gain > 0 ? MathF.Min((wanted[mover] - volumes[mover]) / gain, LongestSwelling) : 0;
                Array.ForEach(flesh.PointsOf[mover], point => places[point] += ways[point] * step);
            }
        }

        return places;
    }

    /// <returns>Of each mover its volume, and of each point how that grows as the point moves.</returns>
    private (float[] Volumes, Vector3[] Growth) Measure(Vector3[] places)
    {
        (float[] volumes, var growth) = (new float[flesh.Movers.Length], new Vector3[places.Length]);
        int[] corners = flesh.Mesh.Indices;
        for (int i = 0; i < corners.Length; i += 3)
        {
            (int a, int b, int c) = (corners[i], corners[i + 1], corners[i + 2]);
            Vector3 face = Vector3.Cross(places[b] - places[a], places[c] - places[a]) / 6;
            volumes[flesh.MoverOf[a]] += Vector3.Dot(places[a] - places[flesh.PointsOf[flesh.MoverOf[a]][0]], face);
            (growth[a], growth[b], growth[c]) = (growth[a] + face, growth[b] + face, growth[c] + face);
        }

        return (volumes, growth);
    }

    private static float TautnessClearOf(Skeleton skeleton, float progress, Vector3 bent, Vector3 taut, float wanted)
    {
        const int Steps = 3;
        if (wanted * Vector3.Distance(bent, taut) < DeepestDip)
        {
            return wanted;
        }

        float least = MathF.Min(skeleton.DistanceAt(progress, bent), 0) - DeepestDip;
        return Enumerable.Range(1, Steps).Select(step => wanted * ((float)step / Steps))
            .TakeWhile(share => skeleton.DistanceAt(progress, Vector3.Lerp(bent, taut, share)) > least).LastOrDefault();
    }

    private (Vector3[] Bent, Vector3[] Taut) ShapesAt(float progress)
    {
        Matrix4x4[] places = [.. Enumerable.Range(0, flesh.Rest.Length).Select(point => holds.BodyOf[point] is int body
            ? action.PlaceAt(progress, body)
            : action.PlaceAt(progress, joint => shares[joint][point]))];
        Vector3[] bent = [.. places.Select((place, point) =>
            Vector3.Transform(Vector3.Lerp(flesh.Rest[point], swollen[point], progress), place))];
        return (bent, Taut(progress, places, bent));
    }

    private static Vector3 Mean(int[] points, Vector3[] places) =>
        points.Aggregate(Vector3.Zero, (sum, point) => sum + places[point]) / points.Length;

    private float TautnessOf(int mover) => flesh.Movers[mover].MaterialKind == "ligament" ? 1 : action.Taut;

    private float BellyOf(int edge) => 1 - (flesh.Tendon[flesh.Edges[edge].A] + flesh.Tendon[flesh.Edges[edge].B]) / 2;

    private Vector3 FibreOf(int edge) => (fibres[flesh.Edges[edge].A] + fibres[flesh.Edges[edge].B]).Unit();

    private Vector3 Offset(int edge, Vector3[] places) => places[flesh.Edges[edge].A] - places[flesh.Edges[edge].B];

    private Vector3 Strained(int edge, float along, float across)
    {
        Vector3 rest = Offset(edge, flesh.Rest), sideways = rest.SquareTo(FibreOf(edge));
        return Vector3.Lerp(rest, (rest - sideways) * along + sideways * across, BellyOf(edge));
    }

    private Vector3[] Taut(float progress, Matrix4x4[] places, Vector3[] bent)
    {
        Quaternion[] lines = [.. Enumerable.Range(0, flesh.Movers.Length).Select(mover => TurnOfLine(mover, progress, bent))];
        Quaternion[] turns = [.. places.Select((place, point) =>
            Quaternion.Slerp(lines[flesh.MoverOf[point]], Quaternion.CreateFromRotationMatrix(place), gripped[point]))];
        Vector3 Turned(int edge, Vector3 way) =>
            Vector3.Transform(way, Quaternion.Lerp(turns[flesh.Edges[edge].A], turns[flesh.Edges[edge].B], 0.5f));

        // A first try tells how much each belly has to give; it then gains in width what it loses in length.
        Vector3[] trial = sinews.Solve(point => bent[point], edge => Turned(edge, Offset(edge, flesh.Rest)));
        Vector2[] lengths = [.. lines.Select(_ => new Vector2(1e-3f))];
        for (int edge = 0; edge < flesh.Edges.Count; edge++)
        {
            float before = Vector3.Dot(Offset(edge, flesh.Rest), FibreOf(edge));
            float after = Vector3.Dot(Offset(edge, trial), Turned(edge, FibreOf(edge)));
            lengths[flesh.MoverOf[flesh.Edges[edge].A]] +=
                new Vector2(before, after) * before * flesh.Weights[edge] * BellyOf(edge);
        }

        return sinews.Solve(point => bent[point], edge =>
        {
            Vector2 length = lengths[flesh.MoverOf[flesh.Edges[edge].A]];
            float stretch = MathF.Max(length.Y / length.X, 0.3f);
            return Turned(edge, Strained(edge, stretch, MathF.Min((1 + TautSwelling * progress) / MathF.Sqrt(stretch), Widest)));
        });
    }

    /// <summary>As the bones under it turn on the whole, and from there by the shortest way to where its ends now are.</summary>
    private Quaternion TurnOfLine(int mover, float progress, Vector3[] bent)
    {
        (int[] points, (int[] first, int[] last)) = (flesh.PointsOf[mover], holds.Ends[mover]);
        float area = points.Sum(point => flesh.Areas[point]);
        var turn = Quaternion.CreateFromRotationMatrix(
            action.PlaceAt(progress, joint => points.Sum(point => shares[joint][point] * flesh.Areas[point]) / area));
        Vector3 from = Vector3.Transform(Mean(last, flesh.Rest) - Mean(first, flesh.Rest), turn).Unit();
        Vector3 to = (Mean(last, bent) - Mean(first, bent)).Unit();
        return Quaternion.Concatenate(turn,
            Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + Vector3.Dot(from, to))));
    }
}
