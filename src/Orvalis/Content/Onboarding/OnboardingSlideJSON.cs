namespace Orvalis.Content;

/// <summary>One slide of an onboarding slideshow.</summary>
public sealed class OnboardingSlideJSON : ContentRecord<OnboardingSlideJSON, OnboardingSlideJSONFields>;
