using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>A group of structures among the results of a search.</summary>
[Placeholder]
public sealed class StructureAssetContainer(List<AssetContainerContent> contents, string title) : AssetContainer(contents, title);

/// <summary>A structure of the body among the results of a search.</summary>
[Placeholder]
public sealed class StructureContent(string system, string id) : AssetContainerContent(system, id);

/// <summary>The row that shows a structure.</summary>
[Placeholder]
public sealed class StructureContentElement : AssetContainerContentElement
{
    public Text latinText { get; set; } = null!;

    public Text definitionText { get; set; } = null!;
}
