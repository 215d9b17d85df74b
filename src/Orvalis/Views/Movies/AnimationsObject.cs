using Orvalis.Menus;

namespace Orvalis.Views;

/// <summary>One movie.</summary>
[Placeholder]
public sealed class AnimationsObject : MenuObject
{
    /// <summary>The text key of its title.</summary>
    public string fullName = "";

    public string fileName = "";

    public string videoLength = "";

    /// <summary>Must also test that the file is still there.</summary>
    public bool IsDownloaded() => false;

    public bool IsDownloading() => false;

    public float GetDownloadProgress() => -1;

    public float GetAnimationFileSizeInMB() => 0;

    public void GetThumbnail(Action? onDownloadStart, Action<Sprite>? onLoadComplete) { }
}
