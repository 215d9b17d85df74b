using System.Reflection;
using Silk.NET.OpenGL;

namespace Orvalis.Bench.Soak;

/// <summary>Counts what a program can leak, again and again, and says which of the counts keep growing.</summary>
internal sealed class Census
{
    private const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    private const double Megabyte = 1 << 20;

    /// <summary>
    /// The slack is for what is built or cached at its first use, which may come late in a run; two kept maps of landmarks
    /// alone take some ten megabytes.
    /// </summary>
    private static readonly (string Name, double Slack, Func<double> Count)[] Measures =
    [
        ("managed MB", 16, () => GC.GetTotalMemory(forceFullCollection: false) / Megabyte),
        ("resident MB", 80, () => Environment.WorkingSet / Megabyte),
        ("GL objects", 30, () => CountGraphicsObjects()),
        ("scene objects", 100, () => World.All().Count()),
        ("routines", 5, () => Scheduler.WaitingCount),
        ("subscribers", 50, () => CountSubscribers()),
    ];

    private readonly List<double[]> rows = [];

    public static string Heading => string.Concat(Measures.Select(measure => $"{measure.Name,15}"));

    /// <summary>Gives the counts as a line under the <see cref="Heading"/>.</summary>
    public string Take()
    {
        // Twice: the owners of graphics memory go in the first round, and what they held in the second.
        Housekeeping.GiveBackAll();
        Housekeeping.GiveBackAll();
        rows.Add(Array.ConvertAll(Measures, measure => measure.Count()));
        return string.Concat(rows[^1].Select(count => $"{count,15:0.#}"));
    }

    /// <summary>A count grows when all through the last quarter it lies above its highest value of the first half.</summary>
    public IEnumerable<string> Growing()
    {
        foreach ((int column, (string name, double slack, _)) in Measures.Index())
        {
            double early = rows.Take((rows.Count + 1) / 2).Max(row => row[column]);
            double late = rows.TakeLast(Math.Max(2, rows.Count / 4)).Min(row => row[column]);
            if (late > early + slack)
            {
                yield return $"{name} from {early:0.#} to {late:0.#}";
            }
        }
    }

    /// <summary>Asks the driver, so that objects count whoever made them. It hands out names upwards from 1.</summary>
    private static int CountGraphicsObjects()
    {
        const int LongestGap = 200_000;
        GL gl = Gpu.GL;
        Func<uint, bool>[] kinds = [gl.IsBuffer, gl.IsTexture, gl.IsVertexArray, gl.IsFramebuffer, gl.IsRenderbuffer];
        int count = 0;
        foreach (Func<uint, bool> exists in kinds)
        {
            for (uint name = 1, last = 0; name - last < LongestGap; name++)
            {
                if (exists(name))
                {
                    (count, last) = (count + 1, name);
                }
            }
        }

        return count;
    }

    private static int CountSubscribers()
    {
        IEnumerable<Type> types = new[] { typeof(World), typeof(Startup) }.SelectMany(type => type.Assembly.GetTypes());
        return types.Where(type => !type.ContainsGenericParameters).Sum(type => CountSubscribers(type, null))
            + World.FindAll<Component>(includeInactive: true).Sum(component => CountSubscribers(component.GetType(), component));
    }

    private static int CountSubscribers(Type? type, object? owner)
    {
        if (type is null)
        {
            return 0;
        }

        BindingFlags which = Own | (owner is null ? BindingFlags.Static : BindingFlags.Instance);
        int own = type.GetEvents(which)
            .Sum(declared => (type.GetField(declared.Name, which)?.GetValue(owner) as Delegate)?.GetInvocationList().Length ?? 0)
            + type.GetFields(which).Where(field => field.FieldType == typeof(Followers))
                .Sum(field => ((Followers)field.GetValue(owner)!).Current.Length);
        return own + (owner is null ? 0 : CountSubscribers(type.BaseType, owner));
    }
}
