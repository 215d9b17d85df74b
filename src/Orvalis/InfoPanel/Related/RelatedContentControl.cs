using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>The strip of views and movies that go with the selected structure and with the view on screen.</summary>
public sealed class RelatedContentControl : InfoBoxSection<RelatedContentControl>
{
    internal const float Margin = 20;
    internal const float Gap = 16;

    private readonly Stack<RelatedContentElement> pool = [];

    public required ScrollView scrollRect { get; init; }

    public List<RelatedContentElement> relatedContentThumbs { get; } = [];

    public override HeightRank Rank => HeightRank.Pictures;

    protected override bool FollowsLanguage => true;

    public void Open(bool force = false) => SetOn(true, force);

    public void Close(bool force = false) => SetOn(false, force);

    public override void DetermineActiveState(bool force = false) =>
        SetOn(RelatedContentButton.instance is { isPressed: true } header && header.IsOn() && relatedContentThumbs.Count > 0, force);

    public override void UpdateFromSelectionChange()
    {
        DestroyThumbnails();
        LoadThumbnails();
        DetermineActiveState();
    }

    /// <summary>The structure's entries come first. None comes twice, and the view on screen is not offered.</summary>
    public void LoadThumbnails()
    {
        ViewManager views = ViewManager.instance;
        IEnumerable<ContentfulEntryJSON> entries =
        [
            .. StructureManager.GetStructureRelatedContent(SelectionFunctions.instance.LastSelectedObject) ?? [],
            .. views.GetCurrentRelatedContent() ?? [],
        ];
        string?[] onScreen = [views.GetCurrentActiveView()?.GetViewID(), views.GetCurrentRootView()?.GetViewID()];
        float x = Margin;
        foreach (ContentfulEntryJSON entry in entries.Distinct().Where(entry => !onScreen.Contains(entry.GetEntryID())))
        {
            RelatedContentElement thumb = pool.TryPop(out RelatedContentElement? spare)
                ? spare
                : Templates.Instantiate(RelatedContentTemplate.Thumbnail, scrollRect.Content.Owner)
                    .Require<RelatedContentElement>();
            thumb.Owner.SetActive(true);
            thumb.Owner.Rect.AnchoredPosition = new Vector2(x, 0);
            thumb.SetContentEntry(entry);
            relatedContentThumbs.Add(thumb);
            x += thumb.Owner.Rect.Width + Gap;
        }

        scrollRect.Content.Width = x;
        scrollRect.StopMovement();
        scrollRect.Offset = Vector2.Zero;
    }

    public void DestroyThumbnails()
    {
        // Last one first, so that each comes back to the place that it had, and mostly to the same picture.
        foreach (RelatedContentElement thumb in Enumerable.Reverse(relatedContentThumbs))
        {
            thumb.Owner.SetActive(false);
            pool.Push(thumb);
        }

        relatedContentThumbs.Clear();
    }

    /// <summary>Shows downloads that were begun or removed elsewhere.</summary>
    public void RefreshRelatedContentThumbs() => relatedContentThumbs.ForEach(thumb => thumb.UpdateStyle());
}
