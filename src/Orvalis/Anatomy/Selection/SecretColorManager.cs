using Orvalis.AR;
using Orvalis.Overlays;

namespace Orvalis.Anatomy;

/// <summary>
/// Finds the structure, or the landmark, at a point of the screen. Points are pixels from the lower left corner. A pick
/// is answered inside the call and changes neither the picture nor the camera.
/// </summary>
public sealed class SecretColorManager
{
    /// <summary>Landmark colours are multiples of this, out of 255, so that a slightly altered map still reads true.</summary>
    private const int KeyStep = 5;

    private static readonly Vector2[] Surroundings =
        [new(0, 0), new(5, 0), new(-5, 0), new(0, 5), new(0, -5), new(5, 5), new(-5, -5), new(-5, 5), new(5, -5)];

    private readonly HashSet<SceneObject> pickable = [];

    static SecretColorManager() => World.Cleared += instance.pickable.Clear;

    private SecretColorManager() { }

    public static SecretColorManager instance { get; } = new();

    /// <summary>The nearest colour key, on the scale to 255. Alpha plays no part.</summary>
    public static Vector3 GetVectorFromColor(Color color) =>
        Vector3.Round(new Vector3(color.R, color.G, color.B) * 255 / KeyStep) * KeyStep;

    public static Color GetColorFromVector(Vector3 key)
    {
        static float Channel(float value) => (float)Math.Round(value / 255.0, 6);

        return new Color(Channel(key.X), Channel(key.Y), Channel(key.Z));
    }

    /// <summary>Makes an object something that a pick can answer with.</summary>
    public void RegisterSecretColors(SceneObject root, bool registerChildren)
    {
        foreach (SceneObject structure in Meshes(root, registerChildren))
        {
            pickable.Add(structure);
        }
    }

    public void UnregisterSecretColors(SceneObject root, bool unregisterChildren)
    {
        foreach (SceneObject structure in Meshes(root, unregisterChildren))
        {
            pickable.Remove(structure);
        }
    }

    /// <param name="ignoreFadedObjects">Reaches through faded structures to what is behind them.</param>
    public SceneObject? GetStructureAtScreenPoint(Vector2 point, Camera camera, bool ignoreFadedObjects) =>
        GetStructuresAtScreenPoints([point], camera, ignoreFadedObjects)[0];

    /// <summary>One answer for each point, at less than the cost of a call for each.</summary>
    /// <param name="counts">What it refuses is as if it were not there.</param>
    public SceneObject?[] GetStructuresAtScreenPoints(
        IEnumerable<Vector2> points, Camera camera, bool ignoreFadedObjects, Func<SceneObject, bool>? counts = null)
    {
        MeshRenderer?[] met = Picking.At(camera, [.. points.Select(OnScreen)],
            found => counts?.Invoke(found.Owner) != false && StopsAPick(found, ignoreFadedObjects));
        return Array.ConvertAll(met, found => found is not null && pickable.Contains(found.Owner) ? found.Owner : null);
    }

    /// <summary>
    /// Tells for each point whether it shows the structure that is expected there, or else what it shows. Where several
    /// entries have the same point, the answer is one of their structures if any of them shows.
    /// </summary>
    /// <param name="points">By the ID of the expected structure.</param>
    /// <param name="checkSurroundingPoints">The expected structure also counts when it shows five pixels away.</param>
    public Dictionary<Vector2, SceneObject?> GetStructuresAtScreenPoints(
        IReadOnlyDictionary<string, Vector2> points, Camera camera, bool ignoreFadedObjects, bool checkSurroundingPoints)
    {
        Vector2[] offsets = checkSurroundingPoints ? Surroundings : [Vector2.Zero];
        SceneObject?[] found = GetStructuresAtScreenPoints(
            points.SelectMany(entry => offsets.Select(offset => entry.Value + offset)), camera, ignoreFadedObjects);

        Dictionary<Vector2, SceneObject?> answers = [];
        foreach (((string id, Vector2 point), SceneObject?[] samples) in points.Zip(found.Chunk(offsets.Length)))
        {
            if (KestruneSceneManager.instance.GetStructureByID(id) is { } expected && samples.Contains(expected))
            {
                answers[point] = expected;
            }
            else
            {
                answers.TryAdd(point, samples[0]);
            }
        }

        return answers;
    }

    /// <summary>Hands the landmark manager the map's colour there: black on a plain surface, white beside the model.</summary>
    public void SelectLandmarkAtScreenPoint(Vector2 point, Camera camera, bool ignoreFadedObjects)
    {
        if (GenericLandmarkManager.instance is not { m_isActive: true } landmarks)
        {
            return;
        }

        Identity? IdentityOf(MeshRenderer renderer) => StopsAPick(renderer, ignoreFadedObjects)
            ? new Identity(Color.Black, renderer.GetTexture(QuickviewJSON.landmarkPropertyID))
            : null;

        Color tapped = Picking.ColorsAt(camera, [OnScreen(point)], IdentityOf, Color.White)[0];
        landmarks.SaveSelectionColorFromTap(GetColorFromVector(GetVectorFromColor(tapped)));
    }

    private static IEnumerable<SceneObject> Meshes(SceneObject root, bool withDescendants) =>
        (withDescendants ? root.SelfAndDescendants() : [root]).Where(UtilityFunctions.Renders);

    private static Vector2 OnScreen(Vector2 point) => Vector2.Clamp(point, Vector2.Zero, Screen.Size - Vector2.One);

    // Of what is no structure, solid things such as the lab table hide what lies behind them; the glass body, shadows,
    // pen strokes and the arrows of AR mode do not.
    private bool StopsAPick(MeshRenderer renderer, bool ignoreFadedObjects)
    {
        if (pickable.Contains(renderer.Owner))
        {
            // What was just hidden is still drawn while it fades out, and would take the next tap of a quick dissection.
            BodyHighlightManager looks = BodyHighlightManager.instance;
            return !looks.IsHidden(renderer.Owner) && !(ignoreFadedObjects && looks.IsFaded(renderer.Owner));
        }

        return renderer.SharedMaterial is { Shader: { Shading: Shading.Lit, IsBlended: false }, Color.A: >= 1 }
            && renderer.Owner.GetInParents<ARArrowObject>() is null;
    }
}
