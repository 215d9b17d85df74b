using Orvalis.Anatomy;
using Orvalis.InfoPanel;
using Orvalis.Views;

namespace Orvalis.Overlays;

/// <summary>
/// Shows the landmarks of a view and knows the selected one. A landmark is a region of one colour in the view's map, and that
/// colour is what a tap, the shader and the record know it by.
/// </summary>
public sealed partial class GenericLandmarkManager : Manager<GenericLandmarkManager>
{
    /// <summary>Summed over the channels.</summary>
    private const float ColorTolerance = 0.135f;

    private GenericLandmarkJSON? m_currentLandmark;

    /// <summary>A script is about to select it.</summary>
    private GenericLandmarkJSON? coming;

    private QuickviewJSON? view;
    private Routine? setUp, colorAnimation;

    /// <summary>The active view shows landmarks.</summary>
    public bool m_isActive { get; private set; }

    /// <summary>The selected landmark's place in the view's list, or -1.</summary>
    public int currentLandmarkID { get; private set; } = -1;

    /// <summary>The colour that <see cref="PerformSelect"/> will select by.</summary>
    public Color m_selectionColor { get; private set; } = Color.Black;

    /// <summary>The map is still on its way to the view's objects.</summary>
    public bool IsSettingUp =>
        setUp is { IsRunning: true }
            || AssetAddressLoader.instance?.IsLoadingAssetType(AssetAddressLoader.ASSET_RAINBOWMAP) == true;

    private List<GenericLandmarkJSON> Landmarks => view?.GetLandmarks() ?? [];

    private IEnumerable<SceneObject> LandmarkMeshes => (view?.GetObjectsThatNeedRainbowTexture() ?? [])
        .SelectMany(structure => structure.SelfAndDescendants()).Where(DoesObjectHaveLandmarkShader);

    private List<Material> Materials => [.. LandmarkMeshes.Select(mesh => mesh.Require<MeshRenderer>().SharedMaterial)];

    [Promised]
    public static Shader GetLandmarkSolidShader() => AnatomyShaders.LandmarkSolid;

    [Promised]
    public static Shader GetLandmarkTransparentShader() => AnatomyShaders.LandmarkTransparent;

    [Promised]
    public static Shader? GetSecretLandmarkShader() => Shader.Find("Secret-Shader-Landmark");

    /// <summary>The first landmark whose colour is near enough, or -1. Black and white stand for none.</summary>
    public static int IndexOfColor(List<GenericLandmarkJSON> landmarks, Color color) =>
        color == Color.Black || color == Color.White
        ? -1
        : landmarks.FindIndex(landmark => IsNear(landmark.GetColor(), color));

    /// <param name="wanted">A landmark's ID, which is told by its number; or a place in the list.</param>
    /// <returns>-1 when it names none.</returns>
    public static int IndexOfID(List<GenericLandmarkJSON> landmarks, string? wanted)
    {
        int number = Numbers.ParseIntOr(wanted?[(wanted.LastIndexOf('_') + 1)..], -1);
        return number < 0 ? -1
            : wanted!.Contains('_') ? landmarks.FindIndex(landmark => landmark.GetID() == number)
            : number < landmarks.Count ? number : -1;
    }

    public bool IsActive() => m_isActive;

    public bool HasSelectedLandmark() => currentLandmarkID >= 0;

    public string GetCurrentLandmarkName() =>
        m_currentLandmark?.fields.name?.ReturnStringForLocale(LocalizationManager.Language) ?? "";

    public string GetCurrentLandmarkLatin() => m_currentLandmark?.fields.latinName ?? "";

    public string GetCurrentLandmarkText() =>
        m_currentLandmark?.fields.text?.ReturnStringForLocale(LocalizationManager.Language) ?? "";

    public string? GetCurrentLandmarkID() => m_currentLandmark?.GetIDString();

    /// <summary>The selected one, or the one that will be in a moment.</summary>
    public string? IDOnceSelected => (coming ?? m_currentLandmark)?.GetIDString();

    public ContentfulReferenceLinkJSON? GetDefinition() => m_currentLandmark?.fields.definition;

    public string? GetPronunciationString() => m_currentLandmark?.fields.pronunciationFile?.GetFileName();

    [Promised]
    public Color GetCurrentLandmarkColor() => m_selectionColor;

    /// <summary>Around the selected landmark's region, in the world; none when it holds no corner of the surface.</summary>
    public Bounds? BoundsOfCurrentLandmark()
    {
        Bounds? all = null;
        foreach (MeshRenderer part in LandmarkMeshes.Select(mesh => mesh.Require<MeshRenderer>()))
        {
            if (part.GetTexture(QuickviewJSON.landmarkPropertyID) is not { } map || part.Mesh?.TextureCoordinates is not { } places)
            {
                continue;
            }

            var last = new Vector2(map.Width - 1, map.Height - 1);
            foreach ((Vector2 place, Vector3 vertex) in places.Zip(part.Mesh.Positions))
            {
                Vector2 texel = Vector2.Clamp(place, Vector2.Zero, Vector2.One) * last;
                if (IsNear(map.GetPixel((int)texel.X, (int)(last.Y - texel.Y)), m_selectionColor))
                {
                    Vector3 point = part.Owner.PointToWorld(vertex);
                    all = new Bounds(point, point) is var here && all is { } others ? others.Including(here) : here;
                }
            }
        }

        return all;
    }

    public bool DoesObjectHaveLandmarkShader(SceneObject? structure) =>
        structure.OrNull()?.Get<MeshRenderer>()?.SharedMaterial.Shader.Name.Contains("Landmark") == true;

    public void SetUpLandmarksForView(string? objID, int subviewIndex, string? selectedLandmarkID)
    {
        ClearCurrentData();
        view = ViewManager.instance.GetCurrentActiveView();
        m_isActive = view is not null;
        setUp = m_isActive ? StartRoutine(SetUp(view!, selectedLandmarkID)) : null;
    }

    public void ClearCurrentData()
    {
        setUp?.Stop();
        colorAnimation?.Stop();
        view?.SetObjectsToNormalTextures();
        (view, m_isActive, m_currentLandmark, coming, currentLandmarkID, m_selectionColor) = (null, false, null, null, -1, Color.Black);
    }

    public void SaveSelectionColorFromTap(Color color) => m_selectionColor = color.WithAlpha(1);

    /// <summary>Selects the landmark of the stored colour. If that is the selected one already, or none, it deselects.</summary>
    public void PerformSelect(bool fromLandmarkInSearch, bool updateInfoBox)
    {
        int index = IndexOfColor(Landmarks, m_selectionColor);
        Select(index == currentLandmarkID ? -1 : index, updateInfoBox);
    }

    public void ClearCurrentSelection(bool updateInfoBox = true) => Select(-1, updateInfoBox);

    /// <summary>Unlike a tap it never deselects: undo plays a script again that names the landmark already selected.</summary>
    public IEnumerator WaitToSelectLandmark(GenericLandmarkJSON landmark)
    {
        coming = landmark;

        // Until it is selected, the view that comes back notes that nothing is being read.
        string text = ViewManager.instance.CurrentlyLoadingView() ? MainButtonsControl.NotedText : "";
        yield return Wait.While(() => ViewManager.instance.CurrentlyLoadingView() || IsSettingUp);
        yield return Wait.EndOfFrame;
        coming = null;
        if (Landmarks.FindIndex(own => own.GetIDString() == landmark.GetIDString()) is >= 0 and var index
            && index != currentLandmarkID)
        {
            Select(index, updateInfoBox: true);
            if (text != "")
            {
                MainButtonsControl.instance?.OpenAgain(text);
            }
        }
    }

    public IEnumerator AnimateSelectionColor(Color from, Color to)
    {
        BodyHighlightManager looks = BodyHighlightManager.instance;
        float duration = to == Color.Black ? looks.fadeOutSpeed : looks.fadeInSpeed;
        for (float elapsed = 0; elapsed < duration; elapsed += Clock.FrameTime)
        {
            SetSelectionColor(Color.Lerp(from, to, elapsed / duration), end: false);
            yield return null;
        }

        SetSelectionColor(to, end: true);
    }

    public void SetSelectionColor(Color color, bool end)
    {
        foreach (Material material in Materials)
        {
            material.SetColor(AnatomyShaders.CurrentSelection, color);
            if (end && color == Color.Black)
            {
                material.SetColor(AnatomyShaders.TargetSelection, Color.Black);
            }
        }
    }

    private static bool IsNear(Color key, Color color) =>
        MathF.Abs(key.R - color.R) + MathF.Abs(key.G - color.G) + MathF.Abs(key.B - color.B) <= ColorTolerance;

    protected override void OnFirstFrame()
    {
        ViewManager.instance.onCleanAppForNewView += _ => ClearCurrentData();
        ViewManager.instance.onFinishLaunchQuickview += OnFinishLaunchQuickview;
    }

    private IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded)
    {
        ViewManager views = ViewManager.instance;
        if (views.GetCurrentActiveView()?.HasLandmarks() == true)
        {
            SetUpLandmarksForView(views.GetTrackedStructureObjectID(), views.GetCurrentSubviewIndex(), "");
        }

        yield break;
    }

    private IEnumerator SetUp(QuickviewJSON shown, string? selectedLandmarkID)
    {
        yield return shown.SetObjectsToRainbowTextures();
        guiMenu.instance?.UpdateButtonAvailability();
        InfoBox.instance?.DetermineActiveState(false);
        if (IndexOfID(Landmarks, selectedLandmarkID) is >= 0 and var index)
        {
            Select(index, updateInfoBox: true);
        }
    }

    private void Select(int index, bool updateInfoBox)
    {
        coming = null;
        if (Materials is not [var first, ..] materials)
        {
            return;
        }

        if (index >= 0)
        {
            // The info box speaks of one thing.
            SelectionFunctions.instance.deselectAll(ContentBoxMode.DoNotUpdate);
            InfoBox.UncoverBody();
        }

        (currentLandmarkID, m_currentLandmark) = (index, Landmarks.ElementAtOrDefault(index));
        m_selectionColor = m_currentLandmark?.GetColor() ?? Color.Black;
        Color lit = first.GetColor(AnatomyShaders.CurrentSelection);
        foreach (Material material in materials)
        {
            material.SetColor(AnatomyShaders.LastSelection, index < 0 ? Color.Black : lit);
            if (index >= 0)
            {
                material.SetColor(AnatomyShaders.TargetSelection, m_selectionColor);
            }
        }

        colorAnimation?.Stop();
        colorAnimation = StartRoutine(AnimateSelectionColor(index < 0 ? lit : Color.Black, m_selectionColor));
        SelectedObjectInfoControl.instance?.UpdateTextForLandmark(
            GetCurrentLandmarkName(), GetCurrentLandmarkLatin(), GetCurrentLandmarkText());
        if (updateInfoBox)
        {
            InfoBox.instance?.UpdateAfterSelectionChange();
        }

        HistoryManager.instance.StopRepeating(TimelineScript.SelectLandmark);
        ViewNavigationController.UpdateViewNavigatorData();
    }
}
