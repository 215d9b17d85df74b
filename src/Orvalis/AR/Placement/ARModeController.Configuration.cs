using Orvalis.Views;

namespace Orvalis.AR;

// What the "arconfig" item of a timeline does.
public sealed partial class ARModeController
{
    private const float LeastRise = 0.05f;

    public string lastConfigString { get; private set; } = "";

    /// <summary>The last item while it is in force. Saved into another view, it would stand that one wrongly.</summary>
    public string ActiveConfigString => GetTargetConfig() is { overrideValues: true } ? lastConfigString : "";

    public float currentLabActivityAnimationTime { get; private set; }

    public float currentLabActivityAnimationDist { get; private set; }

    public static ARConfigurationObject? GetTargetConfig() => KestruneSceneManager.instance?.GetLatestSceneARConfig();

    public static bool ARConfigInitialized() => GetTargetConfig() is not null;

    /// <summary>The places are in the frame of the newest scene's configuration.</summary>
    /// <param name="time">With the distance: how a lab activity rises out of the table.</param>
    public void UpdateConfigValues(
        Vector3 cameraPos, Vector3 bottomPos, float scale, float time, float distance, float overrideARScale)
    {
        // The item may come from a stranger's link.
        if (scale is not (>= 0.001f and <= 1000) || GetTargetConfig() is not { } config)
        {
            Log.Warning($"A placement in the room at scale {Numbers.Format(scale)} cannot be used and is skipped.");
            return;
        }

        lastConfigString = TimelineScript.Item(
            TimelineScript.ARConfig, $"{Numbers.Format(cameraPos)}|{Numbers.Format(bottomPos)}|{Numbers.Format(scale)}");
        config.OverrideValues(addShadow: false, cameraPos, bottomPos, scale);
        currentLabActivityAnimationTime = time;
        currentLabActivityAnimationDist = minScaleModifier * distance * scale + LeastRise;
        UpdateBodyConfiguration(false, overrideARScale);
    }

    public void UpdateConfigValues(Vector3 cameraPos, Vector3 bottomPos, float scale, float overrideARScale) =>
        UpdateConfigValues(cameraPos, bottomPos, scale, 0, 0, overrideARScale);

    public void RestoreDefaultValues(bool shouldUpdate)
    {
        KestruneSceneManager.instance.GetAllSceneARConfigs().ForEach(config => config.RestoreDefaultValues());
        if (shouldUpdate)
        {
            UpdateBodyConfiguration(false, 0);
        }
    }

    /// <summary>Another scene has come: it starts unturned and at its own size, but on the same spot.</summary>
    public void ResetWithNewConfig()
    {
        if (arModeOn)
        {
            (totalManualRotation, totalSecondaryRotation, totalManualScale) = (default, default, 0);
            UpdateBodyConfiguration(false, 0);
        }
    }

    private IEnumerator FitToView(bool isSubview, bool isFirstViewLoaded)
    {
        if (arModeOn && GetTargetConfig()?.FitToWhatShows(staysIfAlike: isSubview) == true)
        {
            totalManualScale = 0;
            UpdateBodyConfiguration(false, 0);
            KestruneSceneManager.instance.GetLatestSceneParent()?.UpdateGlassBodyForARTimelineInit();
        }

        yield break;
    }
}
