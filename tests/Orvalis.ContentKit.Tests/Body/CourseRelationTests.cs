using Orvalis.ContentKit.Tests.Pack;

namespace Orvalis.ContentKit.Tests.Body;

/// <summary>What passes in front of, behind, over or under what: the relations of vessels and nerves that examiners ask for.</summary>
[Collection(Folders.Collection)]
public sealed class CourseRelationTests
{
    private const string Retinaculum = "Flexor retinaculum of the hand (transverse carpal ligament)";
    private const string ScapularLigament = "Superior transverse scapular ligament (forms suprascapular foramen)";

    /// <param name="reach">How far from the structure, in millimetres, the other still counts as passed.</param>
    [Theory]
    [InlineData("Subclavian artery", "behind", "Scalenus anterior", 20)]
    [InlineData("Subclavian vein", "in front of", "Scalenus anterior", 25)]
    [InlineData("Roots of the brachial plexus", "behind", "Scalenus anterior", 20)]
    [InlineData("Ulnar nerve", "in front of", Retinaculum, 10)]
    [InlineData("Ulnar artery", "in front of", Retinaculum, 10)]
    [InlineData("Median nerve", "behind", Retinaculum, 10)]
    [InlineData("Superficial palmar arterial arch", "in front of", "Common palmar digital nerves of median nerve", 10)]
    [InlineData("Rectus abdominis", "in front of", "Costal cartilages", 15)]
    [InlineData("Suprascapular nerve", "below", ScapularLigament, 10)]
    [InlineData("Suprascapular artery", "above", ScapularLigament, 10)]
    [InlineData("Vagus nerve (stem)", "behind", "Main bronchus", 30)]
    [InlineData("Superior gluteal nerve", "above", "Piriformis", 12)]
    [InlineData("External iliac artery", "behind", "Inguinal ligament", 25)]
    [InlineData("Femoral nerve", "lateral to", "Femoral artery", 40)]
    [InlineData("Femoral artery", "in front of", "Pectineus", 40)]
    [InlineData("Common fibular nerve", "lateral to", "Fibula (leg)", 12)]
    [InlineData("Tibial nerve", "behind", "Popliteal artery", 25)]
    public void On_both_sides_of_both_sexes(string structure, string lies, string other, int reach)
    {
        foreach (LivingBody body in new[] { Sex.Male, Sex.Female }.Select(RealBodies.Of))
        {
            AssertLies(body, structure + ", L", lies, other + ", L", reach);
            AssertLies(body, structure + ", R", lies, other + ", R", reach);
        }
    }

    [Theory]
    [InlineData(Sex.Male, "Phrenic nerve, L", "in front of", "Superior lobar bronchus, L", 60)]
    [InlineData(Sex.Male, "Phrenic nerve, R", "in front of", "Superior lobar bronchus, R", 60)]
    [InlineData(Sex.Female, "Uterine artery, L", "above", "Ureter, L", 15)]
    [InlineData(Sex.Male, "Renal vein, L", "in front of", "Aorta, descending (abdominal)", 20)]
    [InlineData(Sex.Male, "Renal vein, L", "behind", "Superior mesenteric artery", 30)]
    [InlineData(Sex.Male, "Renal artery, R", "behind", "Inferior vena cava", 20)]
    public void On_one_side(Sex sex, string structure, string lies, string other, int reach) =>
        AssertLies(RealBodies.Of(sex), structure, lies, other, reach);

    /// <summary>Seen from the given side the two must cross, and wherever they do, the structure must be the nearer.</summary>
    private static void AssertLies(LivingBody body, string structure, string lies, string other, int reach)
    {
        Vector3 outwards = lies switch
        {
            "in front of" => Vector3.UnitZ,
            "behind" => -Vector3.UnitZ,
            "above" => Vector3.UnitY,
            "below" => -Vector3.UnitY,
            _ => structure.EndsWith(", L", StringComparison.Ordinal) ? Vector3.UnitX : -Vector3.UnitX,
        };
        BodyPiece[] others = body.Called(other);
        bool IsInOther(Vector3 point) =>
            others.Any(piece => piece.Bounds.DistanceSquared(point) < 1 && piece.DistanceTo(point) < 0.3f);

        (Vector3 Point, float[] Hits)[] crossings = [.. body.Called(structure).SelectMany(PointsOf)
            .Select(point => (point, Hits: Enumerable.Range(-2 * reach, 4 * reach).Select(step => step / 2f)
                .Where(way => IsInOther(point + outwards * way)).ToArray()))
            .Where(each => each.Hits.Length > 0)];
        Vector3[] wrong = [.. crossings.Where(each => each.Hits.Average() > 0).Select(each => each.Point)];

        Assert.True(crossings.Length > 0, $"{body.Sex}: {structure} does not pass {other}.");
        Assert.True(wrong.Length == 0,
            $"{body.Sex}: {structure} is not {lies} {other} at {wrong.FirstOrDefault()} ({wrong.Length} of {crossings.Length}).");
    }

    private static IEnumerable<Vector3> PointsOf(BodyPiece piece) => piece.Shape.Kind == ShapeKind.Tube
        ? Strand.Of(piece).SelectMany(strand => strand.Line).Select(ball => ball.AsVector3())
        : piece.Mesh.Vertices.Select(vertex => vertex.Position);
}
