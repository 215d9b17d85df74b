/*
 * Reads lines of the action table into checked joints, movers and bones, and tells where whatever
 * follows the joints lies at a given progress. The constructor parses and validates, and throws
 * the line's own error on a fault. Joints are numbered by their order in the line: JointsOf packs
 * those that turn a bone into bits, and PlaceAt takes such bits, or fractional shares for flesh,
 * and multiplies the joints' matrices.
 */
namespace Orvalis.ContentKit.Actions;

/// <summary>A line of actions.tsv: joints that turn, the bones they carry and the muscles that do it.</summary>
internal sealed class MuscleAction
{
    public const string FileName = "muscles/actions.tsv";

    private const string ScenePrefix = "action_";
    private const int MostJoints = 8;

    /// <summary>
    /// Named lets only these kinds into bones and only others into movers, so no row is both.
    /// ActionScenes needs that, since its dictionary of meshes would throw on a row that came
    /// twice.
    /// </summary>
    private static readonly string[] RigidKinds = ["bone", "cartilage", "disc", "nucleus", "tooth"];

    private readonly SceneTable body;

    /// <summary>
    /// Source must be set before the first Require, which throws through it, and Joints before
    /// Bones, which asks JointsOf.
    /// </summary>
    private MuscleAction(TableRow line, SceneTable body)
    {
        (Source, this.body, Scene) = (line, body, line.Word("scene"));
        Require(Scene.StartsWith(ScenePrefix, StringComparison.Ordinal), $"the scene's name must begin with \"{ScenePrefix}\"");
        Vector3[] centres = line.ParsePoints(line.Required("centre"), "centre");
        Require(centres.Length <= MostJoints, $"there are more than {MostJoints} joints");
        // With three centres, one range serves all three joints, three are dealt out in order, and
        // two are refused. A lone "moving" passes only when there is one joint.
        string Cell(string column, int joint) => line.Required(column).Split(';') switch
        {
            [var one] when column != "moving" => one,
            var each when each.Length == centres.Length => each[joint],
            _ => throw line.Error($"\"{column}\" must have one value for each of the {centres.Length} joints"),
        };

        Joints = [.. centres.Select((centre, index) =>
        {
            var axis = new Vector3(line.ParseNumbers(Cell("axis", index), "axis", 3));
            float[] range = line.ParseNumbers(Cell("range", index), "range", 2);
            Require(axis.Length() > 0.1f, "an axis has no direction");
            Require(range.All(angle => MathF.Abs(angle) <= 180), "no joint turns by more than 180 degrees");
            return new Joint(centre, axis.Unit(), range[0], range[1], Named(Cell("moving", index), "moving", isRigid: true));
        })];
        Require(Array.Exists(Joints, joint => joint.From != joint.To), "nothing moves");

        Movers = [.. body.Rows.Where(Named(line.Required("movers"), "movers", isRigid: false).Contains)];
        HashSet<SceneRow> shown = Named(line.Required("shown"), "shown", isRigid: true);
        // Bones that a joint carries are taken in even if "shown" leaves them out.
        Bones = [.. body.Rows.Where(row => shown.Contains(row) || JointsOf(row) != 0)];
        Framed = [.. Movers, .. line["frame"] == "" ? [] : Named(line["frame"], "frame", isRigid: true)];
        Require(Framed.IsSubsetOf([.. Movers, .. Bones]), "\"frame\" names a bone that is not in the scene");
        Taut = line.Number("taut");
        Require(Taut is >= 0 and <= 1, "\"taut\" must lie between 0 and 1");
    }

    public TableRow Source { get; }

    public string Scene { get; }

    /// <summary>One that rides on another comes after it.</summary>
    public Joint[] Joints { get; }

    /// <summary>The meshes that change their shape.</summary>
    public SceneRow[] Movers { get; }

    /// <summary>The meshes that keep it, moving or not.</summary>
    public SceneRow[] Bones { get; }

    /// <summary>What the camera keeps in sight all the way.</summary>
    public HashSet<SceneRow> Framed { get; }

    public float Taut { get; }

    /// <summary>The most degrees by which any bone turns against the fixed ones.</summary>
    public float Turn =>
        Bones.Max(bone => Joints.Where(joint => joint.Bones.Contains(bone)).Sum(joint => MathF.Abs(joint.To - joint.From)));

    public static MuscleAction[] ReadAll(Sources sources) =>
        [.. sources.Read(FileName).By("scene").Values.Select(line => new MuscleAction(line, sources.Body))];

    /// <summary>One bit for each joint that turns it.</summary>
    public int JointsOf(SceneRow bone) => Joints.Select((joint, index) => joint.Bones.Contains(bone) ? 1 << index : 0).Sum();

    /// <summary>The place of the bones that these joints turn.</summary>
    public Matrix4x4 PlaceAt(float progress, int joints) => PlaceAt(progress, joint => joints >> joint & 1);

    /// <param name="shareOf">How far something follows the joint of that number.</param>
    public Matrix4x4 PlaceAt(float progress, Func<int, float> shareOf)
    {
        // The leftmost matrix acts first on a vector, so the last joint turns while its centre
        // still lies where it is at rest, and the earlier ones then carry the result. For an
        // elbow, joint 1, on a shoulder, joint 0, the product is elbow times shoulder; reversed,
        // the elbow would turn about a point that the arm has left.
        Matrix4x4 place = Matrix4x4.Identity;
        for (int joint = Joints.Length - 1; joint >= 0; joint--)
        {
            place *= Joints[joint].At(progress, shareOf(joint));
        }

        return place;
    }

    private void Require(bool holds, string otherwise)
    {
        if (!holds)
        {
            throw Source.Error(otherwise);
        }
    }

    private HashSet<SceneRow> Named(string cell, string column, bool isRigid)
    {
        HashSet<SceneRow> meshes = [];
        // Terms work from left to right: one with a minus takes away only what earlier ones added,
        // and a later one can bring it back.
        foreach (string term in cell.Split('|'))
        {
            SceneRow head =
                body.Find(term.TrimStart('-')) ?? throw Source.Error($"scene.tsv has no object {term.TrimStart('-')}");
            SceneRow[] below = [.. head.Subtree()
                .Where(row => row.HasShape && row.Sex != Sex.Female && RigidKinds.Contains(row.MaterialKind) == isRigid)];
            // Applies to terms with a minus too, so one that matches no mesh of the wanted kind is
            // an error.
            Require(below.Length > 0,
                $"{head.DisplayName} in \"{column}\" is no {(isRigid ? "bone" : "muscle")} of the male body");
            (term[0] == '-' ? (Action<SceneRow[]>)meshes.ExceptWith : meshes.UnionWith)(below);
        }

        Require(meshes.Count > 0, $"\"{column}\" chooses nothing");
        return meshes;
    }
}
