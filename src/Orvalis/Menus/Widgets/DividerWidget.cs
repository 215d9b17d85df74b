namespace Orvalis.Menus;

/// <summary>A gap between the tabs and a list directly below them.</summary>
public sealed class DividerWidget : MenuWidget
{
    public static SceneObject Template() => LayoutBlocks.Box(null, "Divider").Add<DividerWidget>().Owner;

    public void SetHeight(int height) => Owner.GetOrAdd<LayoutElement>().MinHeight = height;

    /// <summary>It stays while its list fades, or that would jump.</summary>
    public override IEnumerator Release()
    {
        yield return Wait.Seconds(LevelFade.OutSeconds);
        Owner.Destroy();
    }
}
