/*
 * Adds the session's managers to the scene and connects the slideshow to links, the back key and
 * the keyboard. Links and the back key both go through CloseSlideshow, which tells whether a
 * slideshow was open. The switch for usage reports is registered here too, on the condition that
 * an endpoint is set.
 */
using Orvalis.Accounts;
using Orvalis.Input;
using Orvalis.Menus;

namespace Orvalis.App;

/// <summary>Joins the introduction, resuming, prompts and usage reports to the main scene.</summary>
public static class SessionSetup
{
    public static void Build(SceneObject managers)
    {
        managers.Add<AssetStoreAnalytics>();
        managers.Add<SaveStateManager>();
        // It needs a scene object of its own, since its Close switches off its owner.
        new SceneObject("Startup Screen").Add<StartupScreen>();
        managers.Add<OnboardingManager>();
        managers.Add<RateRegisterDialogBox>();
        managers.Add<UrlManager>();
        managers.Add<EmailAndScreenshotFunctions>();
        CanvasScreens.Add(ScreenSlot.Onboarding, OnboardingTemplate.Path, OnboardingTemplate.Build);
        UIDetection.KeepKeysFor(() => OnboardingScreenController.instance?.IsOpen() == true);
        guiMenu.LeaveForLink(() => CloseSlideshow(animate: false));
        AndroidBackButtonManager.Add(BackKeyRule.Slideshow, () => CloseSlideshow(animate: true));
        ListCallbacks.Register(nameof(ToggleUsageReports), ToggleUsageReports, () => Settings.GetText(UsageClient.EndpointKey) != "");
    }

    /// <summary>
    /// A stored 0 means that reports are on, so it passes true to opt out.
    /// </summary>
    private static void ToggleUsageReports() =>
        AssetStoreAnalytics.storeSetting_disableAnalyticsByUserOptOut(Settings.GetInt(UsageClient.OptOutKey) == 0);

    /// <summary>The one at the start has to be paged through.</summary>
    private static bool CloseSlideshow(bool animate)
    {
        if (OnboardingScreenController.instance is not { } screen || !screen.IsOpen())
        {
            return false;
        }

        // Slides required at the start stay open, yet the result is still true.
        if (!OnboardingManager.IsOnboardingRequiredAtStartup())
        {
            screen.Close(animate);
        }

        return true;
    }
}
