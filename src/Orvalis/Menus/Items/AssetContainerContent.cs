using Orvalis.Search;

namespace Orvalis.Menus;

/// <summary>One item of a list: it knows a piece of content, fills the cell that shows it, and answers a click.</summary>
public class AssetContainerContent(string system = "", string id = "")
{
    private bool needsUpdate;

    public string system { get; } = system;

    public string id { get; } = id;

    /// <summary>None until its cell has been made.</summary>
    public AssetContainerContentElement? myElement { get; set; }

    /// <summary>Goes before the title: "1. ".</summary>
    public string numberStr { get; set; } = "";

    /// <summary>It cannot be opened before it <see cref="IsDownloaded"/>.</summary>
    public virtual bool NeedsDownload => false;

    /// <summary>A click meant for a cell that is sliding by would hit another.</summary>
    protected static bool IsListSliding => MainMenuScreen.instance.IsAnimating() || SearchScreen.instance?.IsAnimating() == true;

    /// <summary>Its text is stale and is written anew before it shows again.</summary>
    public bool NeedsUpdate() => needsUpdate;

    public void MarkExpired() => needsUpdate = true;

    public void MarkUpToDate() => needsUpdate = false;

    public virtual void OnClick() { }

    public virtual void OnEditButtonClick() { }

    public virtual QuickviewJSON? GetContentQuickview() => null;

    /// <summary>Fills the cell. An override calls this first.</summary>
    public virtual void UpdateDisplay(SceneObject elementObject)
    {
        var cell = elementObject.Require<AssetContainerContentElement>();
        cell.button.RemoveAllListeners();
        cell.button.Clicked += OnClick;
        cell.ActivateTourIcon(IsTour());
        cell.ActivateEditButton(UseEditButton());
    }

    /// <summary>Writes the cell's words in the current language.</summary>
    public virtual void UpdateText(SceneObject elementObject) { }

    public virtual bool WithinBounds(float topPos, float bottomPos, float currPos, float elementHeight) =>
        topPos <= currPos + elementHeight && bottomPos >= currPos;

    public virtual bool IsDownloading() => false;

    public virtual bool IsDownloaded() => false;

    public virtual bool IsTour() => false;

    public virtual bool UseEditButton() => false;

    /// <summary>From 0 to 1; -1 when it is not known.</summary>
    public virtual float GetDownloadProgress() => -1;
}
