/*
 * Shows one entry of the strip and acts on a press. RelatedContentControl takes a thumbnail from
 * its pool or builds one, and hands it an entry through SetContentEntry, which sets picture, name
 * and cell width. The movie behind the entry is looked up anew at each use, so UpdateStyle and
 * UI_ButtonPress go by its present download state. While a download runs, a routine redraws the
 * pie frame by frame and restyles the cell at the end.
 */
using Orvalis.Accounts;
using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>One picture of the related content. A press opens the view, or plays the movie once it has been fetched.</summary>
public sealed class RelatedContentElement : Component
{
    /// <summary>
    /// Ends the widening in SetTitle, but a single word that needs more still gets its full width.
    /// </summary>
    private const float WidestCell = 320;

    private Routine? downloadWatch;

    public ContentfulEntryJSON? contentEntry { get; private set; }

    public required Image thumbnail { get; init; }

    public required Text title { get; init; }

    public required SceneObject downloadableImageObj { get; init; }

    public required SceneObject downloadingIconObj { get; init; }

    public required Image downloadingIconPie { get; init; }

    /// <summary>None for a view.</summary>
    private AnimationsObject? Movie => contentEntry is QuickviewJSON or null
        ? null
        : AnimationsLoader.instance?.GetAnimationsObjectByContentfulID(contentEntry.EntryID ?? "");

    public void SetContentEntry(ContentfulEntryJSON entry)
    {
        contentEntry = entry;
        // The old picture goes before the new one is asked for, so that one delivered at once is
        // not wiped.
        RemoveSprite();

        // A picture that arrives late may be for the entry that this thumbnail had before.
        entry.GetThumbnail(null, picture =>
        {
            if (contentEntry == entry && !IsDestroyed)
            {
                (thumbnail.Sprite, thumbnail.Enabled) = (picture, true);
            }
        });
        SetTitle((entry as QuickviewJSON)?.GetName() ?? (Movie is { } movie ? LocalizationManager.Text(movie.fullName) : ""));
        UpdateStyle();
    }

    public void RemoveSprite() => (thumbnail.Sprite, thumbnail.Enabled) = (null, false);

    /// <summary>
    /// A view, or an entry whose movie is not found, counts as ready and has no badge.
    /// </summary>
    public void UpdateStyle()
    {
        (bool isReady, bool isComing) = Movie is { } movie ? (movie.IsDownloaded(), movie.IsDownloading()) : (true, false);
        downloadableImageObj.SetActive(!isReady && !isComing);
        downloadingIconObj.SetActive(isComing);
        thumbnail.Tint = Color.White.WithAlpha(isReady ? 1 : 0.6f);
        // This may run several times during one download; a watch that is still running is kept,
        // so that two never turn the same pie.
        if (isComing && downloadWatch is not { IsRunning: true })
        {
            downloadWatch = StartRoutine(UpdateAnimationThumbDuringDownload());
        }
    }

    public void UI_ButtonPress()
    {
        if (CrossSectionController.instance?.m_isAnimating == true || ViewManager.instance.CurrentlyLoadingView())
        {
            return;
        }

        if (Movie is not { } movie)
        {
            KestruneAnalyticsWrapper.doEventHit("Content Box", "Related Content Usage", "RC: Related quickviews");
            contentEntry?.LaunchAsRelatedContent();
        }
        else if (movie.IsDownloaded())
        {
            contentEntry!.LaunchAsRelatedContent();
        }
        else if (!ServerAddress.IsReachable)
        {
            OrvalisPopupManager.instance.OpenNoConnectionPopup();
        }
        else if (!movie.IsDownloading())
        {
            // The routine runs on the app master, because this thumbnail may go back to the pool
            // before the download ends.
            UniversalAppMaster.instance.StartRoutine(
                AnimationsLoader.instance!.CheckAvailableSpaceAndDownloadAnimation(movie, UpdateStyle));
        }
    }

    private IEnumerator UpdateAnimationThumbDuringDownload()
    {
        while (Movie is { } movie && movie.IsDownloading())
        {
            // The pie shrinks as the download proceeds: at a progress of 0.25, three quarters are
            // left.
            downloadingIconPie.FillAmount = 1 - Maths.Clamp01(movie.GetDownloadProgress());
            yield return null;
        }

        UpdateStyle();
    }

    // The cell grows until the name fits with no word broken. The picture grows with it and is cut above and below.
    private void SetTitle(string name)
    {
        // Larger type is kept by all names alike, up to the size of which two lines fit.
        int ownSize = TextStyle.Caption.Size;
        title.FontSize = Math.Min(UniversalAppMaster.GetAppSettingScaledFontSize(ownSize), TextStyle.Row.Size);
        // Enlarged type is measured as it is, other type at the least size to which it may shrink.
        TextSettings smallest = title.Settings with
        {
            Size = title.FontSize > ownSize ? title.FontSize : title.MinFontSize,
            Overflow = TextOverflow.Overflow,
            Width = float.PositiveInfinity,
        };
        float width = RelatedContentTemplate.PictureSize;
        if (LocalizationManager.Language is not (Languages.Japanese or Languages.Chinese))
        {
            float longestWord = name.Replace("\u00AD", "- ", StringComparison.Ordinal).Split(' ')
                .Max(word => TextLayout.Of(word, smallest).Width);
            width = Math.Max(width, MathF.Ceiling(longestWord) + Sizes.Line);
        }

        while (width < WidestCell && TextLayout.Of(name, smallest with { Width = width }).Height > title.Rect.Height)
        {
            width += Space.Tight;
        }

        // LoadThumbnails reads this width right after SetContentEntry to place the next cell.
        Owner.Rect.Width = width;
        thumbnail.Rect.Place(new Vector2(0.5f), Vector2.Zero, new Vector2(width));
        title.Value = name;
    }
}
