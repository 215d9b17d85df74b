using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>An item of the library in a list. A click opens it.</summary>
/// <param name="id">The item's place in the library, which holds only now: it is looked up at once.</param>
public class ShareableContainerContent(string system, string id) : AssetContainerContent(system, id)
{
    public ShareableContent? content { get; } = ShareableContentManager.instance.GetShareableContentByIndex(id);

    public override QuickviewJSON? GetContentQuickview() => content?.View;

    public ShareableNotecard? GetContentNotecard() => content?.m_content as ShareableNotecard;

    public override bool IsTour() => content?.IsTour ?? false;

    public override bool UseEditButton() => true;

    public override void UpdateDisplay(SceneObject elementObject)
    {
        base.UpdateDisplay(elementObject);
        UpdateText(elementObject);
        var cell = elementObject.Require<AssetContainerContentElement>();
        cell.LoadPicture((_, show) => content?.LoadThumbSprite(show));
    }

    public override void UpdateText(SceneObject elementObject) =>
        elementObject.Require<AssetContainerContentElement>().SetTitle(numberStr + content?.m_contentName);

    public override void OnClick()
    {
        if (!IsListSliding)
        {
            content?.Open();
        }
    }

    public override void OnEditButtonClick() => OrvalisContentDrivenListManager.instance.OpenEditCustomContentOptionsWindow(
        this, myElement?.title, content?.m_contentName, AfterRenaming, afterDeleting: () => myElement.OrNull()?.Disable());

    // The shelf or the results may have been made anew meanwhile, and this cell with them.
    private void AfterRenaming()
    {
        if (myElement.OrNull() is { } cell)
        {
            UpdateText(cell.Owner);
        }

        MainMenuScreen.instance.RefreshCurrentMenu();
    }
}
