/*
 * Checks the landmarks of one view at a time: their texts, their numbers, whether their colours
 * can be told apart, and whether each can be seen on the bone. Check loads the landmark records,
 * passes each to CheckRecord, and then looks for the colours of the landmark map on the meshes,
 * once for the male and once for the female body. Maps and finished looks are remembered between
 * calls, so one instance should serve all views.
 */
using Stage;
using Stage.Rendering;
using Stage.Storage;

namespace Orvalis.ContentKit.Checking;

/// <summary>Checks that each landmark of a view has its texts, and can be seen and clicked in both bodies.</summary>
internal sealed class LandmarkCheck(Findings findings)
{
    /// <summary>The side of the smallest square that can be clicked, as a share of the bone: ten pixels of a window.</summary>
    private const float LeastSide = 1 / 70f;

    /// <summary>
    /// Null is kept too, so a map that is missing or cannot be decoded is tried only once. Every
    /// view that links to it still gets its own problem.
    /// </summary>
    private readonly Dictionary<string, Texture?> maps = [];

    /// <summary>A bone's mirror image lies on the same texels, and so shows the same.</summary>
    private readonly HashSet<(string Map, Vector2 FirstPlace, int Landmarks)> looked = [];

    public void Check(string resource, QuickviewJSON view, IReadOnlyDictionary<string, SceneObject> objects)
    {
        List<GenericLandmarkJSON> landmarks = [.. ContentfulReferenceLinkJSON.EntryIDs(view.fields.genericLandmarkNodes)
            .Select(entryId => findings.Linked(resource, ContentPaths.Landmark(entryId), GenericLandmarkJSON.Load))
            .OfType<GenericLandmarkJSON>()];
        if (landmarks.Count == 0)
        {
            return;
        }

        findings.Unique(resource, "landmark number", landmarks.Select(landmark => Numbers.Format(landmark.GetID())));
        foreach (GenericLandmarkJSON landmark in landmarks)
        {
            CheckRecord(resource, landmark, landmarks);
        }

        string path = ContentPaths.LandmarkMap(view.fields.rainbowMaps?.FirstOrDefault());
        if (findings.Linked(resource, path, MapAt) is not { } map)
        {
            return;
        }

        // The object's ID is what follows the last underscore: "a_b_12" gives "12". Without an
        // underscore LastIndexOf returns -1, and the whole entry ID is used. IDs without an object
        // are passed over.
        List<SceneObject> owners = [.. ContentfulReferenceLinkJSON.EntryIDs(view.fields.objectsToReceiveRainbowMap)
            .Select(entryId => objects.GetValueOrDefault(entryId[(entryId.LastIndexOf('_') + 1)..]))
            .SelectMany(owner => owner?.SelfAndDescendants() ?? [])];
        foreach ((string body, string other) in ((string, string)[])[("male", "#female"), ("female", "#male")])
        {
            // Only objects marked for the other sex are left out, so unmarked ones are checked in
            // both bodies.
            List<Mesh> meshes = [.. owners.Where(owner => !owner.Name.Contains(other))
                .Select(owner => owner.Get<MeshRenderer>()?.Mesh).OfType<Mesh>()];
            if (looked.Add((path, meshes.FirstOrDefault()?.TextureCoordinates?[0] ?? default, landmarks.Count)))
            {
                List<Color> colours = landmarks.ConvertAll(landmark => landmark.GetColor());
                // Without meshes every landmark counts as hidden. The case must be kept apart,
                // since Max in LeastAreaOn throws on an empty list.
                List<Color> hidden = meshes.Count == 0 ? colours : SightLines.Unseen(meshes, map, colours, LeastAreaOn(meshes));
                foreach (Color unseen in hidden)
                {
                    findings.Require(false, ProblemKind.HiddenLandmark, resource,
                        $"\"{landmarks[colours.IndexOf(unseen)].fields.id}\" cannot be seen on the {body} body");
                }
            }
        }
    }

    /// <summary>
    /// The largest diagonal counts, in millimetres: a bone of 140 gives a side of 140 / 70 = 2, and
    /// so an area of 4.
    /// </summary>
    private static float LeastAreaOn(List<Mesh> meshes) =>
        MathF.Pow(meshes.Max(mesh => mesh.Bounds.Size.Length()) * SceneFrame.MillimetresPerUnit * LeastSide, 2);

    private Texture? MapAt(string path) => maps.TryGetValue(path, out Texture? map)
        ? map
        : maps[path] = Resources.LoadBytes(path, ".png") is { } file ? Texture.TryDecode(file) : null;

    private void CheckRecord(string resource, GenericLandmarkJSON landmark, List<GenericLandmarkJSON> ofView)
    {
        string path = ContentPaths.Landmark(landmark.EntryID);
        findings.Written(path, "the Latin name", landmark.fields.latinName);
        foreach (string language in Languages.All)
        {
            findings.Written(path, $"the name in \"{language}\"", landmark.fields.name?.ReturnStringForLocale(language));
            findings.Written(path, $"the description in \"{language}\"", landmark.fields.text?.ReturnStringForLocale(language));
        }

        // Follows a click: the colour is turned into a vector and back, then looked up among all
        // landmarks of the view. The landmark passes only if the lookup returns its own index, not
        // that of a neighbour with a similar colour.
        Color tapped = SecretColorManager.GetColorFromVector(SecretColorManager.GetVectorFromColor(landmark.GetColor()));
        bool isFound = GenericLandmarkManager.IndexOfColor(ofView, tapped) == ofView.IndexOf(landmark);
        findings.Require(isFound, ProblemKind.HiddenLandmark, resource,
            $"a click on \"{landmark.fields.id}\" does not select it: its colour is too near another's");
    }
}
