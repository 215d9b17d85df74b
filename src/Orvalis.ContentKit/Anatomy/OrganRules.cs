using static System.FormattableString;

namespace Orvalis.ContentKit.Anatomy;

/// <summary>Two things do not lie in one place, and what is one piece in life is one piece here.</summary>
internal sealed class OrganRules(LivingBody body, OrganExceptions exceptions)
{
    private const float MostShared = 0.03f, WidestJoint = 0.5f;

    private static readonly string[] OrganSystems =
        ["digestive", "respiratory", "urinary", "reproductive", "cardiac", "endocrine", "lymphatic", "sensory"];

    /// <summary>The diaphragm counts as an organ because it parts the others.</summary>
    private static readonly string[] FurtherOrgans = ["Brain (encephalon)", "Spinal cord", "Meninges", "Diaphragm"];

    public IEnumerable<Breach> All() => Overlaps().Concat(Fragments());

    /// <summary>Organs that share too much of the smaller one with another organ or with the skeleton.</summary>
    public Breach[] Overlaps()
    {
        BodyPiece[] organs = [.. body.Pieces.Where(IsOrgan)];
        BodyPiece[] bones = [.. body.Pieces.Where(piece => piece.Shape.System == "skeletal" && !IsOrgan(piece))];
        return [.. organs.SelectMany((organ, i) => organs.Skip(i + 1).Concat(bones).Select(other => (organ, other)))
            .Where(pair => pair.organ.Comes(within: 0, pair.other) && !exceptions.MayOverlap(pair.organ, pair.other))
            .AsParallel().AsOrdered().Select(pair => Overlap(pair.organ, pair.other)).OfType<Breach>()];
    }

    /// <summary>Structures that fall apart. Vessels and nerves are left to the rule that joins each to its parent.</summary>
    public Breach[] Fragments() =>
    [
        .. body.Pieces.Where(piece => IsOrgan(piece) || piece.Shape.System is "skeletal" or "muscular" or "connective")
            .Where(piece => !exceptions.MayBeInPieces(piece))
            .AsParallel().AsOrdered().Select(Fragments).OfType<Breach>(),
    ];

    public static bool IsOrgan(BodyPiece piece) => OrganSystems.Contains(piece.Shape.System) || FurtherOrgans.Any(piece.IsPartOf);

    /// <param name="slack">Millimetres of depth that do not count.</param>
    public static Breach? Overlap(BodyPiece a, BodyPiece b, float slack = 0)
    {
        (BodyPiece smaller, BodyPiece larger) = a.Inside.Volume < b.Inside.Volume ? (a, b) : (b, a);
        float[] depths = [.. smaller.Inside.Points.Where(point => larger.Bounds.DistanceSquared(point) == 0)
            .Select(point => -larger.DistanceTo(point)).Where(depth => depth > 0)];
        float share = (float)depths.Length / smaller.Inside.Points.Length;
        return share > MostShared && depths.Max() > slack
            ? new Breach(smaller.Row, Invariant($"has {100 * share:F0} % inside {larger.Row.DisplayName}, {depths.Max():F1} mm deep"))
            : null;
    }

    private static Breach? Fragments(BodyPiece whole)
    {
        // The wall of a hollow inside is a piece of the mesh too, and touches nothing.
        List<BodyPiece> loose = [.. MeshPieces.Apart(whole.Mesh).Where(mesh => mesh.Volume() > 0)
            .OrderByDescending(mesh => mesh.TriangleCount).Select(mesh => new BodyPiece(whole.Row, whole.Shape, mesh))];
        List<BodyPiece> joined = [.. loose.Take(1)];
        loose.RemoveAll(joined.Contains);
        for (int i = 0; i < joined.Count; i++)
        {
            List<BodyPiece> touching = loose.FindAll(piece => piece.Comes(WidestJoint, joined[i]) && Gap(piece, joined[i]) <= WidestJoint);
            joined.AddRange(touching);
            loose.RemoveAll(touching.Contains);
        }

        return loose.Count == 0 ? null : new Breach(whole.Row,
            Invariant($"falls apart: {loose.Count} loose, the nearest {loose.Min(a => joined.Min(b => Gap(a, b))):F1} mm away"));
    }

    private static float Gap(BodyPiece a, BodyPiece b) => MathF.Min(
        a.Mesh.Vertices.Min(vertex => b.DistanceTo(vertex.Position)), b.Mesh.Vertices.Min(vertex => a.DistanceTo(vertex.Position)));
}
