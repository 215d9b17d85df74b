using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>The cell of an item in the library's lists. Its edit button opens the item's options.</summary>
public sealed class LibraryContentElement : AssetContainerContentElement
{
    [Promised]
    public void ToggleEditMode(bool isEditing) => button.Interactable = !isEditing;

    public override void ChangeToReadyStyle() { }

    public override void ChangeToDownloadableStyle() { }
}
