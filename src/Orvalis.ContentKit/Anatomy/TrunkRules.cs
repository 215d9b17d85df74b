using static System.FormattableString;

namespace Orvalis.ContentKit.Anatomy;

/// <summary>The organs of the trunk keep out of muscles and great vessels, and nothing runs through their cavities.</summary>
internal sealed class TrunkRules(LivingBody body, OrganExceptions exceptions, string bodyFolder)
{
    /// <summary>Muscles are meshed so coarsely that their surface may be off by this much.</summary>
    private const float MuscleSlack = 2.5f;

    /// <summary>The thickest wall: a vessel may end in it.</summary>
    private const float Wall = 4.5f;

    private static readonly string[] Trunk = ["thorax", "abdomen", "pelvis"];

    public IEnumerable<Breach> All() => Intrusions().Concat(Crossings());

    /// <summary>Organs that lie in a muscle or in a vessel that is a solid, and such vessels in bone.</summary>
    public Breach[] Intrusions()
    {
        BodyPiece[] organs = [.. body.Pieces.Where(piece => OrganRules.IsOrgan(piece) && IsInTrunk(piece))];
        BodyPiece[] muscles = [.. body.Pieces.Where(piece => piece.Shape.System == "muscular" && !OrganRules.IsOrgan(piece))];
        BodyPiece[] vessels = [.. body.Pieces.Where(piece =>
            piece.Shape is { System: "arterial" or "venous", Kind: not ShapeKind.Tube } && IsInTrunk(piece))];
        BodyPiece[] bones = [.. body.Pieces.Where(piece => piece.Shape.System == "skeletal")];
        return [.. Pairs(organs, muscles).Concat(Pairs(vessels, [.. organs.Except(vessels), .. bones]))
            .Where(pair => pair.One.Comes(within: 0, pair.Other) && !exceptions.MayOverlap(pair.One, pair.Other))
            .AsParallel().AsOrdered().Select(pair => OrganRules.Overlap(pair.One, pair.Other, MuscleSlack)).OfType<Breach>()];
    }

    /// <summary>Vessels and nerves whose centre line lies in the cavity of an organ.</summary>
    public Breach[] Crossings()
    {
        BodyPiece[] courses = [.. body.Pieces.Where(piece => piece.Row.MaterialKind is "artery" or "vein" or "nerve")];
        BodyPiece[] outlines = [.. Table.Read(Path.Combine(bodyFolder, "hollows.tsv")).Rows
            .Where(line => line.Optional("sex") is null || line.Choice<Sex>("sex") == body.Sex)
            .Select(line => body.Mould(line.Required("outline"), line))];
        return [.. Pairs(courses, outlines).Where(pair => pair.One.Comes(within: 0, pair.Other))
            .AsParallel().AsOrdered().Select(pair => Crossing(pair.One, pair.Other)).OfType<Breach>()];
    }

    private static bool IsInTrunk(BodyPiece piece) => Trunk.Contains(piece.Shape.Source["region"]);

    private static IEnumerable<(BodyPiece One, BodyPiece Other)> Pairs(BodyPiece[] ones, BodyPiece[] others) =>
        ones.SelectMany(_ => others, (one, other) => (one, other));

    private static Breach? Crossing(BodyPiece course, BodyPiece outline) =>
        Strand.Of(course).SelectMany(strand => strand.Line).Select(ball => ball.AsVector3())
            .Where(point => outline.Bounds.DistanceSquared(point) == 0)
            .Select(point => -outline.DistanceTo(point)).Append(0).Max() is > Wall and var depth
            ? new Breach(course.Row, Invariant($"runs through the cavity of {outline.Shape.Id}, {depth:F1} mm deep"))
            : null;
}
