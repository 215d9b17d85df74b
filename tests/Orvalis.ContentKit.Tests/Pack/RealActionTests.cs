using Orvalis.ContentKit.Actions;
using Orvalis.ContentKit.Attachments;
using Orvalis.ContentKit.Tests.Body;
using Stage;
using Stage.Rendering;
using Stage.Scenes;

namespace Orvalis.ContentKit.Tests.Pack;

/// <summary>
/// Plays the real muscle actions from the pack, so that a changed body or a wrong axis cannot spoil one unseen.
/// </summary>
[Collection(Folders.Collection)]
public sealed class RealActionTests
{
    [Fact]
    public void In_every_action_the_muscles_shorten_keep_their_bulk_and_stay_on_their_bones()
    {
        var sources = new Sources(Folders.Content);
        var attachments = new AttachmentTable(sources);
        List<string> faults = [];
        foreach (MuscleAction action in MuscleAction.ReadAll(sources))
        {
            LoadedScene scene = SceneFile.Read(SceneBuilder.PathOf(Folders.RealPack, action.Scene)).Instantiate(looksOnly: true);
            Vector3[] Feet(SceneRow muscle, bool isOrigin) =>
            [
                .. attachments.ByMuscle[Selections.StructureOf(muscle)]
                    .Where(place => place.IsOrigin == isOrigin && action.Bones.Contains(place.Host))
                    .Select(place => scene.Find(place.Host!.Name)!.PointToWorld(SceneFrame.InApplication(place.Point))),
            ];

            (float Span, float Volume, float[] Gaps)[] Measure(float share)
            {
                scene.Animation!.Time = share * scene.Animation.Length;
                return Array.ConvertAll(action.Movers, muscle =>
                {
                    Mesh mesh = scene.Find(muscle.Name)!.Require<MeshRenderer>().Mesh!;
                    (Vector3[] origins, Vector3[] insertions) = (Feet(muscle, true), Feet(muscle, false));
                    var spans = origins.SelectMany(from => insertions.Select(to => Vector3.Distance(from, to)));
                    var gaps = origins.Concat(insertions).Select(foot => mesh.Positions.Min(at => Vector3.Distance(at, foot)));
                    return (spans.DefaultIfEmpty().Min(), VolumeOf(mesh), gaps.ToArray());
                });
            }

            var (start, end) = (Measure(0), Measure(SceneMotion.ArrivedAt));
            if (end.Sum(muscle => muscle.Span) >= start.Sum(muscle => muscle.Span))
            {
                faults.Add($"{action.Scene}: the movement does not bring origins and insertions together");
            }

            foreach ((SceneRow muscle, var before, var after) in action.Movers.Zip(start, end))
            {
                float drift = before.Gaps.Zip(after.Gaps,
                    (first, last) => MathF.Min(first, last) < 0.03f ? MathF.Abs(last - first) : 0)
                    .DefaultIfEmpty().Max() * SceneFrame.MillimetresPerUnit;

                float bulk = after.Volume / before.Volume;
                if (!(bulk > 0.5f && bulk < 2) || drift > 6)
                {
                    faults.Add($"{action.Scene}: {muscle.DisplayName} has {bulk:P0} of its bulk, {drift:F0} mm off");
                }
            }

            scene.Unload();
        }

        World.Clear();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void In_every_action_what_moves_slides_over_the_bones()
    {
        // Muscles rest in their bones here and there; a movement may press no more than a few points this much deeper.
        const float Deepest = 3.5f;
        const int Few = 5;
        List<string> faults = [];
        foreach (MuscleAction action in MuscleAction.ReadAll(new Sources(Folders.Content)))
        {
            LoadedScene scene = SceneFile.Read(SceneBuilder.PathOf(Folders.RealPack, action.Scene)).Instantiate(looksOnly: true);
            (SceneObject Bone, ShapeMesh Mesh)[] bones = [.. action.Bones.Select(row => scene.Find(row.Name)!)
                .Select(bone => (bone, MeshFacts.InMillimetres(bone.Require<MeshRenderer>().Mesh!)))];
            (SceneObject Bone, Bounds Bounds, SurfaceIndex Surface)[] solids =
                Array.ConvertAll(bones, each => (each.Bone, each.Mesh.MeasureBounds(), new SurfaceIndex(each.Mesh)));

            float DepthAt(Vector3 point) => solids.Max(each =>
            {
                (Vector3 place, int guess) = (each.Bone.PointToLocal(point) * SceneFrame.MillimetresPerUnit, 0);
                return each.Bounds.DistanceSquared(place) > 0 ? 0 : MathF.Max(-each.Surface.SignedDistance(place, ref guess), 0);
            });

            float[][][] depths = Array.ConvertAll([0, SceneMotion.ArrivedAt / 2, SceneMotion.ArrivedAt], share =>
            {
                scene.Animation!.Time = share * scene.Animation.Length;
                return Array.ConvertAll(action.Movers,
                    muscle => Array.ConvertAll(scene.Find(muscle.Name)!.Require<MeshRenderer>().Mesh!.Positions, DepthAt));
            });
            foreach ((int mover, SceneRow muscle) in action.Movers.Index())
            {
                float sunk = Enumerable.Range(0, depths[0][mover].Length)
                    .Select(point => depths.Max(time => time[mover][point]) - depths.Min(time => time[mover][point]))
                    .OrderDescending().ElementAt(Few);
                if (sunk > Deepest)
                {
                    faults.Add($"{action.Scene}: {muscle.DisplayName} sinks {sunk:F1} mm into a bone");
                }
            }

            scene.Unload();
        }

        World.Clear();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private static float VolumeOf(Mesh mesh) =>
        mesh.GetTriangles().Select(corner => mesh.Positions[corner] - mesh.Bounds.Center).Chunk(3)
        .Sum(corners => Vector3.Dot(corners[0], Vector3.Cross(corners[1], corners[2])));
}
