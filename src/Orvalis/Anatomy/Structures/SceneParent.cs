using System.Text.Json.Nodes;
using Orvalis.AR;
using Orvalis.Views;

namespace Orvalis.Anatomy;

/// <summary>The root of an anatomy scene. It also shows the glass body: the see-through outline of the current sex.</summary>
public sealed class SceneParent : Component
{
    private const float GlassBodyAlpha = 150 / 255f;
    private const float GlassBodyFadeSeconds = 1;

    private bool lastSetting;
    private Routine? GlassBodyAnimation;

    /// <summary>The root that was made last; absent once that scene has been unloaded.</summary>
    public static SceneParent? instance
    {
        get => field.OrNull();
        private set;
    }

    public SceneObject? maleSkin { get; init; }

    public SceneObject? femaleSkin { get; init; }

    public SceneObject? arPositionObject { get; init; }

    public ARConfigurationObject? arConfig { get; init; }

    public bool glassBodyDefaultState { get; init; } = true;

    /// <summary>Whether the glass body comes and goes with AR mode.</summary>
    public bool showGlassBodyDuringAR { get; init; }

    /// <summary>Makes the component from its settings in a scene file, in which objects go by their names.</summary>
    public static void AddFromScene(SceneObject owner, JsonObject settings, LoadedScene scene)
    {
        SceneObject? Named(string key) => settings[key]?.GetValue<string>() is { } name ? scene.Find(name) : null;

        owner.Add(new SceneParent
        {
            maleSkin = Named(nameof(maleSkin)),
            femaleSkin = Named(nameof(femaleSkin)),
            arPositionObject = Named(nameof(arPositionObject)),
            arConfig = (Named(nameof(arConfig)) ?? scene.Find("ARConfig"))?.GetOrAdd<ARConfigurationObject>(),
            glassBodyDefaultState = settings[nameof(glassBodyDefaultState)]?.GetValue<bool>() ?? true,
            showGlassBodyDuringAR = settings[nameof(showGlassBodyDuringAR)]?.GetValue<bool>() ?? false,
        });
    }

    public void EnableGlassBody(bool isOn)
    {
        lastSetting = isOn;
        string gender = GenderController.instance.getGender();
        maleSkin.OrNull()?.SetActive(isOn && gender == "male");
        femaleSkin.OrNull()?.SetActive(isOn && gender == "female");
    }

    public void ShowSkinOutline() => EnableGlassBody(true);

    [Promised]
    public void HideSkinOutline() => EnableGlassBody(false);

    public void UpdateGlassBodyForGender(string gender) => EnableGlassBody(lastSetting);

    /// <summary>Round an enlarged organ it would fill the room.</summary>
    public void UpdateGlassBodyForAR(bool isAROn) =>
        EnableGlassBody(isAROn && ViewSettings.IsFeatureOn(ViewSettings.AR_GLASS_BODY) && arConfig is not { StandsAsPart: true });

    public void UpdateGlassBodyForARTimelineInit()
    {
        if (ARModeController.arSupported)
        {
            UpdateGlassBodyForAR(ARModeController.instance is { arModeOn: true });
        }
    }

    /// <summary>Of several loaded scenes only the newest casts a shadow in the room.</summary>
    public void UpdateARDropShadow()
    {
        if (ARModeController.instance is not { arModeOn: true })
        {
            return;
        }

        bool castsShadow = KestruneSceneManager.instance.GetLatestSceneParent() == this;
        Log.Info($"Scene Parent: {Owner.Name} activate AR Drop Shadow: {castsShadow}");
        arConfig?.EnableDropShadow(castsShadow);
    }

    /// <summary>A fade that is running goes on: call <see cref="StopGlassBodyAnimation"/> first.</summary>
    public void StartAnimateGlassBodyIn(float delay) => GlassBodyAnimation = StartRoutine(AnimateGlassBodyIn(delay));

    /// <inheritdoc cref="StartAnimateGlassBodyIn"/>
    public void StartAnimateGlassBodyOut() => GlassBodyAnimation = StartRoutine(AnimateGlassBodyOut());

    public void StopGlassBodyAnimation() => GlassBodyAnimation?.Stop();

    protected override void OnCreate() => instance = this;

    protected override void OnFirstFrame()
    {
        EnableGlassBody(glassBodyDefaultState);
        GenderController.instance.genderChangeEvent += UpdateGlassBodyForGender;
        if (showGlassBodyDuringAR)
        {
            ARModeController.instance?.arModeOnChangeEvent += UpdateGlassBodyForAR;
            TimelineManagerFunctions.instance.onInitTimelinePermanent += UpdateGlassBodyForARTimelineInit;
        }

        TimelineManagerFunctions.instance.onInitTimelinePermanent += UpdateARDropShadow;
    }

    // When the whole world goes, the managers may have gone first.
    protected override void OnDestroy()
    {
        // Or its scene would stay in memory.
        instance = instance == this ? null : instance;
        GenderController.instance?.genderChangeEvent -= UpdateGlassBodyForGender;
        ARModeController.instance?.arModeOnChangeEvent -= UpdateGlassBodyForAR;
        TimelineManagerFunctions.instance?.onInitTimelinePermanent -= UpdateGlassBodyForARTimelineInit;
        TimelineManagerFunctions.instance?.onInitTimelinePermanent -= UpdateARDropShadow;
    }

    private IEnumerator AnimateGlassBodyIn(float delay)
    {
        while (delay > 0)
        {
            delay -= Clock.FrameTime;
            yield return null;
        }

        EnableGlassBody(true);
        yield return FadeGlassBody(0, GlassBodyAlpha, elapsed: -delay);
    }

    private IEnumerator AnimateGlassBodyOut()
    {
        yield return FadeGlassBody(GlassBodyAlpha, 0, elapsed: 0);
        yield return null;
        EnableGlassBody(false);
    }

    private IEnumerator FadeGlassBody(float from, float to, float elapsed)
    {
        for (; elapsed < GlassBodyFadeSeconds; elapsed += Clock.FrameTime)
        {
            SetGlassAlpha(float.Lerp(from, to, elapsed / GlassBodyFadeSeconds));
            yield return null;
        }

        SetGlassAlpha(to);
    }

    // Both bodies, so that a change of sex finds the other one as far faded as this one.
    private void SetGlassAlpha(float alpha)
    {
        foreach (SceneObject? skin in (SceneObject?[])[maleSkin, femaleSkin])
        {
            if (skin.OrNull()?.Get<MeshRenderer>()?.OwnMaterial is { } material)
            {
                material.Color = material.Color.WithAlpha(alpha);
            }
        }
    }
}
