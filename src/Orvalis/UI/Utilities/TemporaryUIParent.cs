namespace Orvalis.UI;

/// <summary>Marks the one container for pieces of interface that come and go.</summary>
public sealed class TemporaryUIParent : Component
{
    public const string TemplatePath = "universal_assets/prefabs/CanvasPrefabs/Shared/TemporaryUIParent";

    public static TemporaryUIParent? instance
    {
        get => field.OrNull();
        private set;
    }

    public static SceneObject Template() =>
        new SceneObject("TemporaryUIParent").Rect.Stretch().Owner.Add<TemporaryUIParent>().Owner;

    protected override void OnCreate() => instance = this;
}
