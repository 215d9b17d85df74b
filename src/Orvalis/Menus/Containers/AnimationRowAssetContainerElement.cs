/*
 * Offers one button for a whole row of movies, shown only if at least one of them is outside the
 * pack. Pressing it makes the cells still missing, sorts them into movies to fetch and movies to
 * remove, and hands both sizes and callbacks to a menu. The callbacks work on those lists as they
 * stood when the menu opened.
 */
using Orvalis.Views;

namespace Orvalis.Menus;

/// <summary>A row of movies, with a button that downloads or removes them all.</summary>
public sealed class AnimationRowAssetContainerElement : SingleRowAssetContainerElement
{
    public override void FinishInitialize(bool animate, float topPos, float bottomPos, float currPos, bool isLight)
    {
        base.FinishInitialize(animate, topPos, bottomPos, currPos, isLight);
        editButton?.SetActive(container.contents.Exists(item => item is AnimationContent { animation.IsInPack: false }));
    }

    public override void UI_EditButton() => AnimationGroupEditMenu();

    public void AnimationGroupEditMenu()
    {
        // Cells are otherwise made only as they come into sight, so without this the menu would
        // miss movies not yet scrolled to.
        MakeCells(container.contents.Count, m_scrollRect.Content.Owner);
        UpdateSize();
        if (contents.Exists(cell => MovieOf(cell) is null))
        {
            Log.Error("Animation reference error");
        }

        List<AssetContainerContentElement> movies = contents.FindAll(cell => MovieOf(cell) is not null);
        // A movie already downloading falls outside this list, so it is not requested twice.
        var missing = movies.FindAll(cell => !cell.content.IsDownloaded() && !cell.content.IsDownloading());
        var present = movies.FindAll(cell => MovieOf(cell)!.CanBeRemoved());
        OrvalisContentDrivenListManager.instance.OpenAnimationGroupEditMenu(
            SizeOf(missing), () => Download(missing), SizeOf(present), () => Remove(present));
    }

    private static AnimationsObject? MovieOf(AssetContainerContentElement cell) => (cell.content as AnimationContent)?.animation;

    /// <summary>
    /// Rounds the sum, not each movie: 1.004 and 1.004 give 2.01, not 2.
    /// </summary>
    private static float SizeOf(List<AssetContainerContentElement> cells) =>
        MathF.Round(cells.Sum(cell => MovieOf(cell)!.GetAnimationFileSizeInMB()), 2);

    private static void Download(List<AssetContainerContentElement> cells)
    {
        if (AnimationsLoader.instance is { } loader)
        {
            loader.StartRoutine(loader.DownloadAnimationGroup(cells, SizeOf(cells)));
        }
    }

    private static void Remove(List<AssetContainerContentElement> cells)
    {
        // Checked again because files may have changed since the menu opened.
        foreach (AssetContainerContentElement cell in cells.Where(cell => cell.content.IsDownloaded()))
        {
            AnimationsLoader.instance?.RemoveAnimationFile(MovieOf(cell)!);
            cell.OrNull()?.UpdateDisplayStyle();
        }
    }
}
