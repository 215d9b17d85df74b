using Stage;

namespace Orvalis.ContentKit.Movies;

/// <summary>The rows of motions.tsv that belong to one motion, by their role, with the points of their meshes.</summary>
internal sealed record Cast(ILookup<string, HashSet<SceneRow>> Roles, Func<SceneRow, IEnumerable<Vector3>> PointsOf)
{
    public HashSet<SceneRow> this[string role] => [.. Roles[role].SelectMany(meshes => meshes)];

    public Bounds BoxOf(IEnumerable<SceneRow> meshes) =>
        meshes.SelectMany(PointsOf).Aggregate(Bounds.Empty, (box, point) => box.With(point));

    public Bounds BoxOf(string role) => BoxOf(this[role]);
}

/// <summary>
/// How the body moves in a film. It finds its measures in the meshes, so it follows when a shape changes. The body looks
/// along -z, and a unit is 20 cm.
/// </summary>
internal abstract class Motion
{
    /// <summary>
    /// Set for one that runs by itself: its pose is then the share of the cycle, and the script's poses are not read.
    /// </summary>
    public virtual int? FramesPerCycle => null;

    public static Motion? Of(TableRow movie, Sources sources, Func<SceneRow, IEnumerable<Vector3>> pointsOf)
    {
        string name = movie.OneOf("motion", "heartbeat", "breathing", "elbow", "apart", "");
        var rows = sources.Read("movies/motions.tsv").Rows.Where(row => row["motion"] == name);
        var cast = new Cast(rows.ToLookup(row => row["role"], row => sources.Selections.In(row, "selection")), pointsOf);
        return name switch
        {
            "heartbeat" => new Heartbeat(cast),
            "breathing" => new Breathing(cast),
            "elbow" => new ElbowBend(cast),
            "apart" => new Apart(cast),
            _ => null,
        };
    }

    /// <summary>Where each point of a mesh goes in a pose from 0 to 1; nothing for a mesh that never moves.</summary>
    public abstract Func<Vector3, Vector3>? For(SceneRow mesh, float pose);

    /// <summary>Goes softly from 0 to 1 while the value goes from one bound to the other, which may be the lower.</summary>
    protected static float Ramp(float from, float to, float value) => Maths.SmoothStep(0, 1, Maths.InverseLerp(from, to, value));
}
