namespace Orvalis.Anatomy;

/// <summary>
/// The look of one structure: selected or not, and shown, faded or hidden. A state changes at once; the picture follows
/// it over a moment unless the change is forced. The look is the renderer's tint, so materials stay shared.
/// Change it through <see cref="BodyHighlightManager"/>, which keeps the lists.
/// </summary>
public class BodyAppearanceController : Component
{
    /// <summary>The alpha at which a structure on its way out is switched off, and at which it comes back.</summary>
    public const float hiddenValue = 0.3f;

    /// <summary>A change begins with this much time behind it, so that the frame of the click already shows it.</summary>
    private const float HeadStart = 1 / 60f;

    private Routine? currentAnimation;
    private string? texturePath;

    public BodyAppearanceColorState colorState { get; private set; } = BodyAppearanceColorState.NotSelected;

    public BodyAppearanceAlphaState alphaState { get; private set; } = BodyAppearanceAlphaState.Shown;

    public MeshRenderer Renderer => field ??= Owner.Require<MeshRenderer>();

    public bool animating => currentAnimation is { IsRunning: true };

    /// <summary>Whether the structure is see-through even while it is shown.</summary>
    public bool isDefaultTrans { get; private set; }

    public string modelType { get; private set; } = "";

    /// <summary>The scene's own material, shared with the structures of the same tissue.</summary>
    protected Material solidMat { get; private set; } = null!;

    /// <summary>Used while the tint is see-through. For all but skin it is the solid one.</summary>
    protected Material transMat { get; set; } = null!;

    private static BodyHighlightManager Looks => BodyHighlightManager.instance;

    private bool ShowsLandmarks => Renderer.SharedMaterial.HasProperty(QuickviewJSON.landmarkPropertyID);

    public virtual void Initialize(string modelTypePrefix)
    {
        modelType = modelTypePrefix;
        solidMat = transMat = Renderer.SharedMaterial;
        isDefaultTrans = solidMat.Color.A < 1 || solidMat.Shader.Name.Contains("Glass");

        // The queue orders only what is see-through: a faded structure must sort by depth among those that always are.
        solidMat.RenderQueue = Math.Max(solidMat.RenderQueue, Shader.BlendedQueue);
        SecretColorManager.instance.RegisterSecretColors(Owner, registerChildren: false);
    }

    public bool IsSelected() => colorState != BodyAppearanceColorState.NotSelected;

    public bool IsShown() => alphaState == BodyAppearanceAlphaState.Shown;

    public bool IsFaded() => alphaState == BodyAppearanceAlphaState.Faded;

    public bool IsHidden() => alphaState == BodyAppearanceAlphaState.Hidden;

    public bool IsVisible() => !IsHidden();

    public bool IsAnimating() => animating;

    public void SelectObject(bool force) => Become(BodyAppearanceColorState.Selected, force, suppressingOrRestoring: false);

    public void DeselectObject(bool force) => Become(BodyAppearanceColorState.NotSelected, force, suppressingOrRestoring: false);

    public void SuppressObjectSelection(bool force)
    {
        if (IsSelected())
        {
            Become(BodyAppearanceColorState.Suppressed, force, suppressingOrRestoring: true);
        }
    }

    public void RestoreObjectSelection(bool force)
    {
        if (IsSelected())
        {
            Become(BodyAppearanceColorState.Selected, force, suppressingOrRestoring: true);
        }
    }

    public void ShowObject(bool force) => Become(BodyAppearanceAlphaState.Shown, force);

    public void FadeObject(bool force) => Become(BodyAppearanceAlphaState.Faded, force);

    public void HideObject(bool force) => Become(BodyAppearanceAlphaState.Hidden, force);

    public Color DetermineTargetColor()
    {
        Color tint = colorState switch
        {
            BodyAppearanceColorState.Selected => Looks.selectionColor,
            BodyAppearanceColorState.Suppressed => Color.Lerp(Color.White, Looks.selectionColor, Looks.suppressValue),
            _ => Color.White,
        };
        return tint.WithAlpha(alphaState switch
        {
            BodyAppearanceAlphaState.Faded => Looks.fadeValue,
            BodyAppearanceAlphaState.Hidden => hiddenValue,
            _ => 1,
        });
    }

    /// <summary>Takes the place of a change that is under way, and goes on from the colour that shows now.</summary>
    public virtual void BeginAnimating(bool force, bool suppressingOrRestoring)
    {
        bool staysUnseen = IsHidden() && !Renderer.Enabled;
        if (force || staysUnseen || !IsRunning)
        {
            ForceUpdate();
            return;
        }

        StopAnimating();
        Color target = DetermineTargetColor();
        float fadeTime = target.A > Renderer.Tint.A ? Looks.fadeInSpeed : Looks.fadeOutSpeed;
        float duration = suppressingOrRestoring ? Looks.suppressSpeed : fadeTime;
        currentAnimation = StartRoutine(AnimateColorChange(target, duration));
    }

    /// <summary>Leaves the picture where it is.</summary>
    public void StopAnimating()
    {
        currentAnimation?.Stop();
        currentAnimation = null;
    }

    /// <summary>Makes the picture show the states now.</summary>
    public virtual void ForceUpdate()
    {
        StopAnimating();
        Paint(DetermineTargetColor());
        Renderer.Enabled = IsVisible();
    }

    [Promised]
    public Material GetSolidMaterial() => solidMat;

    /// <summary>Gives the renderer its own material, which carries the landmark map until <see cref="ResetShader"/>.</summary>
    public void SwitchToLandmarkShader()
    {
        Renderer.OwnMaterial.Shader = AnatomyShaders.LandmarkSolid;
        ForceUpdate();
    }

    public virtual void ResetShader()
    {
        ResetToSharedMaterial();
        ForceUpdate();
    }

    public virtual void ResetToSharedMaterial() => Renderer.SharedMaterial = solidMat;

    /// <summary>Lays a map of regions from the resources over this structure alone.</summary>
    public void SetMaterialTexture(string path)
    {
        if (path == texturePath)
        {
            Log.Error($"You are trying to set the texture for {Owner.Name} to the same texture it currently has. "
                + "This should never happen.");
        }
        else if (Looks.LoadTexture(path) is { } texture)
        {
            texturePath = path;
            Renderer.SetTexture(AnatomyShaders.Paint, texture);
        }
    }

    /// <summary>Makes up to two regions of the map stand out, by their colours. None makes all alike.</summary>
    public void SingleOutRegions(IReadOnlyList<Color> regions)
    {
        Renderer.SetColor(AnatomyShaders.OwnPatch, regions.ElementAtOrDefault(0));
        Renderer.SetColor(AnatomyShaders.SecondOwnPatch, regions.ElementAtOrDefault(1));
    }

    public void ResetMaterialTextureToOriginal()
    {
        texturePath = null;
        Renderer.ResetProperty(AnatomyShaders.OwnPatch);
        Renderer.ResetProperty(AnatomyShaders.SecondOwnPatch);
        Renderer.ResetProperty(AnatomyShaders.Paint);
    }

    // Routines end with their object's activity, which must not leave a structure half way.
    protected override void OnDisable()
    {
        if (animating && !IsDestroyed)
        {
            ForceUpdate();
        }
    }

    protected override void OnDestroy() => Looks?.Forget(this);

    protected virtual IEnumerator AnimateColorChange(Color target, float duration)
    {
        if (!Renderer.Enabled)
        {
            Renderer.Enabled = true;
            yield return null;
        }

        Color initial = Renderer.Tint;
        for (float elapsed = HeadStart; elapsed < duration; elapsed += Clock.FrameTime)
        {
            Paint(Color.Lerp(initial, target, elapsed / duration));
            yield return null;
        }

        ForceUpdate();
    }

    private void Become(BodyAppearanceColorState state, bool force, bool suppressingOrRestoring)
    {
        if (colorState != state)
        {
            colorState = state;
            BeginAnimating(force, suppressingOrRestoring);
        }
    }

    private void Become(BodyAppearanceAlphaState state, bool force)
    {
        if (alphaState != state)
        {
            alphaState = state;
            BeginAnimating(force, suppressingOrRestoring: false);
        }
    }

    private void Paint(Color tint)
    {
        Material material = Renderer.SharedMaterial;
        if (material == solidMat || material == transMat)
        {
            Renderer.SharedMaterial = tint.A < 1 ? transMat : solidMat;
        }
        else if (ShowsLandmarks)
        {
            // Here it is the chosen landmark that lights up, never the whole structure.
            tint = Color.White.WithAlpha(tint.A);
            material.Shader = tint.A < 1 ? AnatomyShaders.LandmarkTransparent : AnatomyShaders.LandmarkSolid;
        }

        Renderer.Tint = tint;
    }
}
