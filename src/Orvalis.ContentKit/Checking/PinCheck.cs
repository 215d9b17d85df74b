/*
 * Tests paint maps and pins against the body scene and hands the outcome to Findings. Check first
 * looks for the map of each paint group, then walks the pin files, finds the host of each pin by
 * its name, and measures how far the foot is from the host's surface. Without a body the maps are
 * still checked and the pins are passed over. CheckView is separate: it asks whether the pin sets
 * that a view's timeline shows can be found.
 */
using Orvalis.Views;
using Stage;
using Stage.Rendering;
using Stage.Storage;

namespace Orvalis.ContentKit.Checking;

/// <summary>Checks the maps of paint, and that each pin belongs to a muscle and sticks in what its name says.</summary>
internal static class PinCheck
{
    /// <summary>In millimetres.</summary>
    private const float FarthestFoot = 1;

    public static void CheckView(Findings findings, string resource, QuickviewJSON view)
    {
        foreach (TimelineItem item in TimelineScript.Items(view.fields.timeline ?? "").Where(item => item.Command == TimelineScript.ShowPins))
        {
            findings.Require(PinSetJSON.Locate(item.Argument) is not null, ProblemKind.DeadLink, resource,
                $"the view \"{view.fields.id}\" shows the pins of {item.Argument}, which has none");
        }
    }

    public static void Check(Findings findings, IReadOnlyDictionary<string, SceneObject>? body)
    {
        foreach (string group in PaintGroups.Names)
        {
            findings.Present(PaintGroups.MapPath(group), path => Resources.Locate(path, ".png"));
        }

        // Building an index joins all meshes of a structure, so one is kept per host and shared by
        // the pins of all files.
        Dictionary<SceneObject, SurfaceIndex> surfaces = [];
        // On Windows GetDirectoryName answers with backslashes, while resource paths are written
        // with forward slashes.
        string folder = Path.GetDirectoryName(PinSetJSON.pinsPath)!.Replace('\\', '/');
        foreach (string path in body is null ? [] : Resources.List(folder, ".json"))
        {
            foreach (PinJSON pin in findings.Present(path, PinSetJSON.Load)?.Pins ?? [])
            {
                // A pin whose name gives no bone is measured against its muscle instead.
                string muscle = PinNames.MuscleIn(pin.Name), bone = PinNames.BoneIn(pin.Name) is { Length: > 0 } id ? id : muscle;
                if (!body!.ContainsKey(muscle) || !body.TryGetValue(bone, out SceneObject? host))
                {
                    findings.Require(false, ProblemKind.DeadLink, path, $"\"{pin.Name}\" names what is not in the scene");
                    continue;
                }

                SurfaceIndex surface = surfaces.TryGetValue(host, out SurfaceIndex? known)
                    ? known
                    : surfaces[host] = SurfaceOf(host);
                // Foot and surface are both scaled to millimetres before they meet. The sign is
                // dropped, so a foot may lie on either side. A gap of exactly 1 passes; one of 1.4
                // fails, though the message rounds it to "1 mm".
                float gap = MathF.Abs(surface.Measure(pin.Foot * SceneFrame.MillimetresPerUnit).Distance);
                findings.Require(gap <= FarthestFoot, ProblemKind.PinOffItsBone, path,
                    $"\"{pin.Name}\" is {gap:0} mm off {host.Name.Split('#')[0]}");
            }
        }
    }

    /// <summary>
    /// Takes the positions as the meshes hold them, without the transform of any part, so a pin's
    /// foot has to be given in that same space.
    /// </summary>
    private static SurfaceIndex SurfaceOf(SceneObject structure) => new(ShapeMesh.Join(structure.SelfAndDescendants()
        .Select(part => part.Get<MeshRenderer>()?.Mesh).OfType<Mesh>()
        .Select(mesh => new ShapeMesh(
            Array.ConvertAll(mesh.Positions, point => new Vertex { Position = point * SceneFrame.MillimetresPerUnit }),
            mesh.GetTriangles()))));
}
