using Quorvane.EventSystem.Controls;

namespace Orvalis.Anatomy;

/// <summary>
/// The one way to change or ask about the look of a structure. It acts on exactly the object given: groups, twins and
/// history are its callers' business. A forced change shows at once; any other is animated.
/// </summary>
public sealed class BodyHighlightManager : Manager<BodyHighlightManager>
{
    private readonly OrderedSet<BodyAppearanceController> selected = new(), transparent = new(), hidden = new();
    private readonly Dictionary<string, WeakReference<Texture>> textures = [];
    private int m_rotationCount;
    private int m_panCount;
    private bool hasVisibilityChanged;

    /// <summary>
    /// Something was shown, faded or hidden, by whomever. It comes once for all that happened in a frame, and only after it.
    /// </summary>
    public event Action? onVisibilityChange;

    public Color selectionColor { get; set; } = Color.FromBytes(0, 224, 255);

    /// <summary>The alpha of a faded structure.</summary>
    public float fadeValue { get; set; } = 0.5f;

    /// <summary>The seconds that a change takes whose alpha rises.</summary>
    public float fadeInSpeed { get; set; } = 0.5f;

    /// <summary>The seconds that a change takes whose alpha falls or stays.</summary>
    public float fadeOutSpeed { get; set; } = 0.2f;

    /// <summary>The seconds that muting and restoring the selection colour take.</summary>
    public float suppressSpeed { get; set; } = 0.3f;

    /// <summary>The share of the selection colour that is left while it is muted.</summary>
    public float suppressValue { get; set; } = 0.5f;

    public bool suppressingSelections { get; private set; }

    /// <summary>In the order in which they got there. The view is live: copy it before changing its members.</summary>
    public IReadOnlyCollection<BodyAppearanceController> Selected => selected;

    /// <inheritdoc cref="Selected"/>
    public IReadOnlyCollection<BodyAppearanceController> Transparent => transparent;

    /// <inheritdoc cref="Selected"/>
    public IReadOnlyCollection<BodyAppearanceController> Hidden => hidden;

    private bool IsStillAndFree => m_rotationCount == 0 && m_panCount == 0 && Main_ZQ.instance.SafeToHandleInput();

    /// <summary>Skin, and whatever has "#" in its name, is a structure; other renderers get no look of their own.</summary>
    public void AttachBACs(IReadOnlyList<MeshRenderer> renderers, string modelTypePrefix)
    {
        foreach (SceneObject structure in renderers.Select(renderer => renderer.Owner))
        {
            if (UtilityFunctions.findSystem(structure)?.Name.Contains("Integumentary") == true)
            {
                structure.Add<SkinAppearanceController>().Initialize(modelTypePrefix);
            }
            else if (structure.Name.Contains('#'))
            {
                structure.Add<BodyAppearanceController>().Initialize(modelTypePrefix);
            }
        }
    }

    public void SelectObject(SceneObject? structure, bool force = false)
    {
        if (LookOf(structure) is { } look && !look.IsSelected())
        {
            look.SelectObject(force);
            selected.SetMember(look, true);
        }
    }

    public void DeselectObject(SceneObject? structure, bool force = false)
    {
        if (LookOf(structure) is { } look)
        {
            look.DeselectObject(force);
            selected.SetMember(look, false);
        }
    }

    public void ShowObject(SceneObject? structure, bool force = false) => ChangeAlpha(structure, look => look.ShowObject(force));

    public void FadeObject(SceneObject? structure, bool force = false) => ChangeAlpha(structure, look => look.FadeObject(force));

    public void HideObject(SceneObject? structure, bool force = false) => ChangeAlpha(structure, look => look.HideObject(force));

    public void SuppressObjectSelection(SceneObject? structure, bool force = false) =>
        LookOf(structure)?.SuppressObjectSelection(force);

    public void RestoreObjectSelection(SceneObject? structure, bool force = false) =>
        LookOf(structure)?.RestoreObjectSelection(force);

    public void SwitchObjectToLandmarkShader(SceneObject? structure) => LookOf(structure)?.SwitchToLandmarkShader();

    public void ResetShader(SceneObject? structure) => LookOf(structure)?.ResetShader();

    public bool IsSelected(SceneObject? structure) => LookOf(structure)?.IsSelected() ?? false;

    public bool IsShown(SceneObject? structure) => LookOf(structure)?.IsShown() ?? false;

    public bool IsFaded(SceneObject? structure) => LookOf(structure)?.IsFaded() ?? false;

    /// <summary>Even while it is shown, as a membrane is. True for a group.</summary>
    public bool IsSeeThrough(SceneObject structure) => LookOf(structure)?.isDefaultTrans ?? true;

    /// <summary>Shown or faded. False for a group.</summary>
    public bool IsVisible(SceneObject? structure) => LookOf(structure)?.IsVisible() ?? false;

    /// <summary>A group counts as hidden as soon as anything below it is.</summary>
    public bool IsHidden(SceneObject? structure) => LookOf(structure)?.IsHidden() ?? structure?.Children.Any(IsHidden) ?? false;

    public void SuppressSelectedObjectColors()
    {
        if (!suppressingSelections)
        {
            suppressingSelections = true;
            SelectionFunctions.instance.SelectedObjects.ForEach(structure => SuppressObjectSelection(structure));
        }
    }

    public void RestoreSelectedObjectColors()
    {
        if (suppressingSelections)
        {
            suppressingSelections = false;
            SelectionFunctions.instance.SelectedObjects.ForEach(structure => RestoreObjectSelection(structure));
        }
    }

    public void RotateStartHandler() => BeginMove(ref m_rotationCount);

    public void PanStartHandler() => BeginMove(ref m_panCount);

    public void RotateEndHandler() => EndMove(ref m_rotationCount);

    public void PanEndHandler() => EndMove(ref m_panCount);

    internal void Forget(BodyAppearanceController look)
    {
        selected.SetMember(look, false);
        transparent.SetMember(look, false);
        hidden.SetMember(look, false);
    }

    /// <summary>Decodes several pictures side by side, ahead of their use. They last for as long as the answer is held.</summary>
    internal List<Texture?> LoadTextures(IEnumerable<string> paths)
    {
        var files = paths.Distinct().Where(path => KnownTexture(path) is null)
            .Select(path => (Path: path, File: Resources.LoadBytes(path, ".png", ".jpg"))).ToList();
        var decoded = files.AsParallel()
            .Select(each => (each.Path, Texture: each.File is null ? null : Texture.TryDecode(each.File))).ToList();
        return decoded.ConvertAll(each => Remember(each.Path, each.Texture));
    }

    /// <summary>Many structures share one picture, so it is decoded once for as long as any of them wears it.</summary>
    internal Texture? LoadTexture(string path)
    {
        if ((KnownTexture(path) ?? LoadTextures([path]).FirstOrDefault()) is { } texture)
        {
            return texture;
        }

        Log.Error($"The texture is missing or damaged: {path}");
        return null;
    }

    protected override void OnCreate()
    {
        Controls.OnRotateStart += RotateStartHandler;
        Controls.OnPanStart += PanStartHandler;
        Controls.OnRotateEnd += RotateEndHandler;
        Controls.OnPanEnd += PanEndHandler;
    }

    protected override void OnAfterUpdate()
    {
        if (hasVisibilityChanged)
        {
            hasVisibilityChanged = false;
            onVisibilityChange?.Invoke();
        }
    }

    private static BodyAppearanceController? LookOf(SceneObject? structure) => structure?.Get<BodyAppearanceController>();

    private void ChangeAlpha(SceneObject? structure, Action<BodyAppearanceController> change)
    {
        if (LookOf(structure) is { } look)
        {
            (bool, bool) before = (look.IsFaded(), look.IsHidden());
            change(look);
            hasVisibilityChanged |= before != (look.IsFaded(), look.IsHidden());
            transparent.SetMember(look, look.IsFaded());
            hidden.SetMember(look, look.IsHidden());
        }
    }

    private void BeginMove(ref int count)
    {
        if (IsStillAndFree)
        {
            SuppressSelectedObjectColors();
        }

        count++;
    }

    private void EndMove(ref int count)
    {
        count = Math.Max(0, count - 1);
        if (IsStillAndFree)
        {
            RestoreSelectedObjectColors();
        }
    }

    private Texture? KnownTexture(string path) =>
        textures.TryGetValue(path, out WeakReference<Texture>? held) && held.TryGetTarget(out Texture? known) ? known : null;

    private Texture? Remember(string path, Texture? texture)
    {
        if (texture is not null)
        {
            textures[path] = new WeakReference<Texture>(texture);
        }

        return texture;
    }
}
