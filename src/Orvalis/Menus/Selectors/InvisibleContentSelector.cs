namespace Orvalis.Menus;

/// <summary>A level that shows nothing. Widgets switch between its children: the list of tours and the making of one.</summary>
public sealed class InvisibleContentSelector : ContentSelector
{
    public static SceneObject Template()
    {
        SceneObject level = LayoutBlocks.Box(null, "Invisible").Sized(height: 0);
        return level.Add(new InvisibleContentSelector
        {
            instantiationArea = level,
            elementPrefab = () => LayoutBlocks.Box(null, "Element").Add<InvisibleSelectorElement>().Owner,
        }).Owner;
    }

    private sealed class InvisibleSelectorElement : SelectorElement;
}
