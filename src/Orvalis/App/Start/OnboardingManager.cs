using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Input;

namespace Orvalis.App;

/// <summary>Decides when the slideshow shows, and keeps the body from being drawn behind it.</summary>
public sealed class OnboardingManager : Manager<OnboardingManager>
{
    [Placeholder]
    private static bool IsSlideshowOpen => false;

    /// <summary>The camera starts out drawing nothing; this is what first lets the body show.</summary>
    public void checkModelRendering() => enabledModelRendering(!IsSlideshowOpen);

    public void enabledModelRendering(bool render)
    {
        bool isMale = GenderController.instance.IsGenderMale();
        int cameraMask = !render ? 0 : isMale ? Layers.MaleCameraMask : Layers.FemaleCameraMask;
        ObjectInspectionCamera.instance.mainCamera.CullingMask = cameraMask;
        ObjectInspectionCamera.instance.mainLight.CullingMask = cameraMask & ~(1 << Layers.GlassBody);
        ARModeController.instance?.SetARCullingMask(cameraMask);
    }

    [Placeholder]
    public void activateOnboardingForTopic(string topicID, bool skippable) { }

    [Placeholder]
    public void CheckRegisterReminder() { }
}
