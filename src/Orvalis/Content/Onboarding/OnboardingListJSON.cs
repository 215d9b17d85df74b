namespace Orvalis.Content;

/// <summary>The list of all onboarding slideshows.</summary>
public sealed class OnboardingListJSON : ContentRecord<OnboardingListJSON, OnboardingListJSONFields>;
