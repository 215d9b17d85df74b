namespace Orvalis.Overlays;

/// <summary>The label of the selected muscle pin.</summary>
[Placeholder]
public static class PinLabel
{
    public const string TemplatePath = "universal_assets/prefabs/CanvasPrefabs/Shared/PinLabel";

    public static SceneObject Template() => new("PinLabel", active: false);
}
