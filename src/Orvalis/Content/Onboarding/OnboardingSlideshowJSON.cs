namespace Orvalis.Content;

/// <summary>An onboarding slideshow. Here and in its slides, a member ending in "Link" is a text key.</summary>
public sealed class OnboardingSlideshowJSON : ContentRecord<OnboardingSlideshowJSON, OnboardingSlideshowJSONFields>;
