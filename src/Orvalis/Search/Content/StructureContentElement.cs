using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>The row that shows a structure: icon, name, Latin name and the beginning of its definition.</summary>
public sealed class StructureContentElement : AssetContainerContentElement
{
    public required KestruneImageCS background { get; init; }

    public required Text latinText { get; init; }

    /// <summary>One line, which can be dragged sideways when it is longer than the row.</summary>
    public required Text definitionText { get; init; }

    public void SetBGToggle(bool isShaded) => background.Toned(isShaded ? ListTones.AlternateRow : ListTones.Row);
}
