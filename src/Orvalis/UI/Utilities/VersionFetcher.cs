namespace Orvalis.UI;

/// <summary>Has a text show the application's version.</summary>
[Promised]
public sealed class VersionFetcher : Component
{
    public required Text versionNum { get; init; }

    protected override void OnCreate() => versionNum.Value = AssetStoreAnalytics.appVersion;
}
