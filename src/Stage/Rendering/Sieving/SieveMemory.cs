using System.Collections.Concurrent;

namespace Stage.Rendering;

/// <summary>What the sieve's threads work in. It is kept from picture to picture, so that turning makes no garbage.</summary>
internal sealed class SieveMemory
{
    private readonly ConcurrentBag<Bench> benches = [];
    private int[] results = [];
    private int taken;

    /// <summary>Whatever was kept before may now be overwritten.</summary>
    public void Reset()
    {
        results = taken > results.Length ? new int[taken + taken / 2] : results;
        taken = 0;
    }

    /// <summary>A copy that lasts until the next <see cref="Reset"/>. For several threads at once.</summary>
    public ReadOnlyMemory<int> Keep(ReadOnlySpan<int> values)
    {
        int end = Interlocked.Add(ref taken, values.Length);
        Memory<int> place = end <= results.Length ? results.AsMemory(end - values.Length, values.Length) : new int[values.Length];
        values.CopyTo(place.Span);
        return place;
    }

    /// <summary>Spreads the work over all cores, each with a bench of its own.</summary>
    public void ForEach(SievedMesh[] meshes, Action<SievedMesh, Bench> work) => Crew.ForEach(meshes.Length, i =>
    {
        Bench bench = benches.TryTake(out Bench? free) ? free : new Bench();
        work(meshes[i], bench);
        benches.Add(bench);
    });

    /// <summary>Lists for one mesh at a time.</summary>
    internal sealed class Bench
    {
        public Vector3[] Points { get; private set; } = [];

        public int[] Numbers { get; private set; } = [];

        public int[] Used { get; private set; } = [];

        public int[] Corners { get; private set; } = [];

        public void MakeRoomFor(Mesh mesh)
        {
            if (mesh.Positions.Length is var count && count > Points.Length)
            {
                (Points, Numbers, Used) = (new Vector3[count], new int[count], new int[count]);
            }

            Corners = mesh.Corners.Count > Corners.Length ? new int[mesh.Corners.Count] : Corners;
        }
    }
}
