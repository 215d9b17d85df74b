namespace Orvalis.Content;

public partial class QuickviewJSON
{
    /// <summary>The name of the material texture that holds the landmark colours.</summary>
    public const string landmarkPropertyID = "_LandmarkTex";

    /// <summary>The objects that receive the landmark colours; the landmark overlay fills it.</summary>
    public List<SceneObject>? m_objectsThatNeedRainbowMap;

    private List<GenericLandmarkJSON>? m_landmarks;

    /// <summary>Decodes the first landmark map anew: the caller owns the texture.</summary>
    public Texture? GetRainbowMap() =>
        fields.rainbowMaps is [string name, ..] && Resources.LoadBytes(ContentPaths.LandmarkMap(name), ".png", ".jpg") is { } file
            ? Texture.TryDecode(file)
            : null;

    /// <summary>True also when only a subview has them.</summary>
    public bool HasLandmarks() =>
        fields.genericLandmarkNodes is { Count: > 0 } || (fields.subviews?.Exists(subview => subview.HasLandmarks()) ?? false);

    /// <summary>This view's own landmarks: empty when only its subviews have some, null when none has.</summary>
    public List<GenericLandmarkJSON>? GetLandmarks() => m_landmarks ??= HasLandmarks() ? LoadLandmarks() : null;

    public bool IsLandmarkWithIDInView(string id) => GetLandmarkWithIDInView(id) is not null;

    /// <summary>Subviews are not searched.</summary>
    public GenericLandmarkJSON? GetLandmarkWithIDInView(string id) => GetLandmarks()?.Find(landmark => landmark.fields.id == id);

    /// <summary>A view without landmarks of its own answers with those of its first subview.</summary>
    public GenericLandmarkJSON? GetLandmarkByIndex(int index) => FindLandmark(index, nameof(GetLandmarkByIndex));

    public string? GetLandmarkName(int index) =>
        FindLandmark(index, nameof(GetLandmarkName)) is { } landmark
            ? landmark.fields.name?.ReturnStringForLocale(LocalizationManager.Language)
            : "ERROR";

    public string? GetLandmarkLatin(int index) =>
        FindLandmark(index, nameof(GetLandmarkLatin)) is { } landmark ? landmark.fields.latinName : "ERROR";

    private List<GenericLandmarkJSON> LoadLandmarks()
    {
        List<GenericLandmarkJSON> landmarks = [];
        foreach (string entryID in ContentfulReferenceLinkJSON.EntryIDs(fields.genericLandmarkNodes))
        {
            string path = ContentPaths.Landmark(entryID);
            if (GenericLandmarkJSON.Load(path) is { } landmark)
            {
                landmarks.Add(landmark);
                continue;
            }

            Log.Error($"Landmark file missing: {path}");
        }

        return landmarks;
    }

    private GenericLandmarkJSON? FindLandmark(int index, string operation)
    {
        if (GetLandmarks() is not { } landmarks)
        {
            Log.Error($"QuickviewJSON - {operation}: landmarks are null for{EntryID}");
            return null;
        }

        if (landmarks.Count == 0 && GetSubviewAtIndex(GetFirstSubviewIndex()) is { } subview)
        {
            return subview.FindLandmark(index, operation);
        }

        if (index < 0 || index >= landmarks.Count)
        {
            Log.Error($"QuickviewJSON - {operation}: invalid index for {EntryID}: {index}, Name: {fields.id}");
            return null;
        }

        return landmarks[index];
    }
}
