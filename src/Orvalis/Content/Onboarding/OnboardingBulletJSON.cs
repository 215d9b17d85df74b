namespace Orvalis.Content;

/// <summary>One point on an onboarding slide.</summary>
public sealed class OnboardingBulletJSON : ContentRecord<OnboardingBulletJSON, OnboardingBulletJSONFields>;
