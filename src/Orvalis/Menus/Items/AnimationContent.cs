using Orvalis.Accounts;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.Menus;

/// <summary>A movie in a list. A click plays it, or first fetches it.</summary>
public sealed class AnimationContent(string system, string id) : AssetContainerContent(system, id)
{
    public AnimationsObject? animation => AnimationsLoader.instance?.animationsByID.GetValueOrDefault(id);

    public override bool NeedsDownload => true;

    public override bool IsDownloaded() => animation?.IsDownloaded() == true;

    public override bool IsDownloading() => animation?.IsDownloading() == true;

    public override float GetDownloadProgress() => animation?.GetDownloadProgress() ?? -1;

    public override bool UseEditButton() => animation?.CanBeRemoved() == true;

    public override void UpdateDisplay(SceneObject elementObject)
    {
        base.UpdateDisplay(elementObject);
        UpdateText(elementObject);
        var cell = elementObject.Require<AssetContainerContentElement>();
        if (animation is { } movie)
        {
            cell.LoadPicture(movie.GetThumbnail);
            cell.animationVideoLength?.Value = movie.videoLength;
            cell.animationVideoLength?.Owner.Parent!.SetActive(!string.IsNullOrEmpty(movie.videoLength));
        }
    }

    public override void UpdateText(SceneObject elementObject) => elementObject.Require<AssetContainerContentElement>()
        .SetTitle(numberStr + (animation is { } movie ? LocalizationManager.Text(movie.fullName) : id));

    public override void OnClick()
    {
        if (animation is not { } movie)
        {
            return;
        }

        AssetStoreAnalytics.changeScreen("Animation View");
        KestruneAnalyticsWrapper.doEventHit("Media via Menu", $"Pack: {system}, ID: {id}", movie.name);
        if (SearchScreen.instance?.IsOpen() == true)
        {
            KestruneAnalyticsWrapper.doEventHit("Search", "Search: Animations");
        }

        if (IsDownloaded())
        {
            movie.Watch();
        }
        else if (!IsDownloading())
        {
            Download(movie);
        }
    }

    public override void OnEditButtonClick()
    {
        if (animation is { } movie)
        {
            OrvalisContentDrivenListManager.instance.OpenAnimationEditMenu(movie, ShowStyle);
        }
    }

    private void Download(AnimationsObject movie)
    {
        if (!ServerAddress.IsReachable)
        {
            OrvalisPopupManager.instance.OpenNoConnectionPopup();
            return;
        }

        UniversalAppMaster.instance.StartRoutine(
            AnimationsLoader.instance!.CheckAvailableSpaceAndDownloadAnimation(movie, ShowStyle));
    }

    private void ShowStyle() => myElement.OrNull()?.UpdateDisplayStyle();
}
