namespace Orvalis.Anatomy;

/// <summary>The one way to change or ask about the look of a structure.</summary>
[Placeholder]
public sealed class BodyHighlightManager : Manager<BodyHighlightManager>
{
    public void AttachBACs(IReadOnlyList<MeshRenderer> renderers, string modelTypePrefix) { }

    public bool IsHidden(SceneObject structure) => false;

    public bool IsFaded(SceneObject structure) => false;

    public bool IsVisible(SceneObject structure) => true;

    public void ShowObject(SceneObject structure, bool force) { }

    public void FadeObject(SceneObject structure, bool force) { }

    public void HideObject(SceneObject structure, bool force) { }
}
