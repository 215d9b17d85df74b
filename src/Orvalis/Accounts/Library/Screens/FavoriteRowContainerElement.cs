using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>One line of the items of the kind that its node stands for, or a word that there are none.</summary>
public sealed class FavoriteRowContainerElement : SingleRowAssetContainerElement
{
    private const float EmptyHeight = 216;

    private Text? noContentText;

    public override string containerTitle => Shelf.TitleKey;

    private LibraryShelf Shelf => LibraryShelf.Of(m_mNode?.containerType);

    public List<KestruneAsset> GetAssetList() => Shelf.Assets();

    public override AssetContainer GetAssetContainer()
    {
        var items = new FavoriteAssetContainer(GetAssetList(), containerTitle, editableContents: true);
        items.contentHeight = items.contents.Count == 0 ? EmptyHeight : items.contentHeight;
        return items;
    }

    public override void Initialize(MenuNode? node, bool animate, float topPos, float bottomPos, float currPos, bool isLight)
    {
        editButton?.SetActive(true);
        base.Initialize(node, animate, topPos, bottomPos, currPos, isLight);
        Shelf.OfferInstructionsIn(this);
    }

    public override void LanguageChange()
    {
        base.LanguageChange();
        UpdateNoContentElements();
    }

    public override void UpdateSafeAreas()
    {
        base.UpdateSafeAreas();
        noContentText?.Rect.Stretch(SideMargin, TopAreaHeight, SideMargin, Space.Large);
    }

    public override void UI_EditButton() =>
        OrvalisContentDrivenListManager.instance.OpenUserContentContainerEditListScreen(m_mNode?.containerType);

    public void UpdateNoContentElements()
    {
        if (container.contents.Count == 0)
        {
            noContentText ??= Owner.Words("No Content", TextStyle.Body.Centred with { Size = 28 }, Tone.Quiet);
            noContentText.Value = Shelf.Message("custom_content_text_menu_nothing_to_display_short");
        }
    }
}
