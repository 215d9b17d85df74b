/*
 * Takes the two faces of a slice from the view's custom data and checks titles, pictures and pins
 * against the given scene. For each face it loads the image record, looks up the scan and the
 * photograph, and then tests whether the place of each pin falls in a triangle of its piece, in
 * texture coordinates. The caller owns the set of checked files and can pass it again for further
 * views.
 */
using Stage;
using Stage.Rendering;
using Stage.Storage;

namespace Orvalis.ContentKit.Checking;

/// <summary>Checks the two faces of a slice: their titles, their pictures, and that each pin stands within its piece.</summary>
internal static class SliceCheck
{
    public static void Check(Findings findings, string resource, QuickviewJSON view,
        IReadOnlyDictionary<string, SceneObject> scene, HashSet<string> checkedFiles)
    {
        string? Setting(string key) => view.GetCustomData().Member(key).Text();
        findings.Texts(resource, Setting(ViewSettings.BOTTOM_FLIP_NAME), Setting(ViewSettings.TOP_FLIP_NAME),
            Setting(ViewSettings.SLICE_VIEWER_IMAGE));
        string?[] faces = [Setting(ViewSettings.SLICE_VIEWER_BOTTOM), Setting(ViewSettings.SLICE_VIEWER_TOP)];
        // Add is false for a path already in the set, so a face shared by several views is checked
        // once, with the scene of the first.
        foreach (string path in faces.OfType<string>().Select(ContentPaths.SliceImage).Where(checkedFiles.Add))
        {
            if (findings.Linked(resource, path, SliceImageJSON.Load) is not { } image)
            {
                continue;
            }

            foreach (string picture in (string[])[image.Scan, image.Photograph])
            {
                findings.Linked(path, picture, name => Resources.Locate(name, SliceImageJSON.PictureExtension));
            }

            foreach (SlicePin pin in image.Pins)
            {
                // A pin whose piece is not in the scene fails in the same way as one that stands
                // outside it.
                findings.Require(scene.GetValueOrDefault(pin.Id) is { } piece && Covers(piece, pin.Place),
                    ProblemKind.PinOutsideItsPiece, path, $"the pin of {pin.Id} stands outside that piece");
            }
        }
    }

    /// <summary>A piece wears the photograph, so its texture coordinates say what part of the picture it is.</summary>
    private static bool Covers(SceneObject piece, Vector2 place) => piece.SelfAndDescendants()
        .Select(part => part.Get<MeshRenderer>()?.Mesh)
        .Any(mesh => mesh?.TextureCoordinates is { } places && mesh.GetTriangles().Chunk(3)
            .Any(corners => Surrounds(places[corners[0]] - place, places[corners[1]] - place, places[corners[2]] - place)));

    /// <summary>
    /// The corners are given relative to the place, which is therefore the origin. It lies inside
    /// when the three cross products share a sign, whichever way the triangle winds: (-1,-1),
    /// (1,-1), (0,1) give 2, 1, 1. A zero means that it lies in line with an edge, and is allowed.
    /// </summary>
    private static bool Surrounds(Vector2 a, Vector2 b, Vector2 c)
    {
        var turns = new Vector3(Vector2.Cross(a, b), Vector2.Cross(b, c), Vector2.Cross(c, a));
        // Three zeros come from a triangle collapsed onto a line through the place, which would
        // otherwise pass both comparisons.
        return turns != Vector3.Zero
            && (Vector3.GreaterThanOrEqualAll(turns, Vector3.Zero) || Vector3.LessThanOrEqualAll(turns, Vector3.Zero));
    }
}
