namespace Orvalis.ContentKit.Pack;

/// <summary>What to build from, where to, and where to keep the meshes and pictures that the next build can use again.</summary>
public sealed record BuildOptions(string ContentFolder, string PackFolder, string CacheFolder)
{
    /// <summary>When false, only the thumbnails and spoken names that the cache has go into the pack.</summary>
    public bool TakesThumbnails { get; init; } = true;

    /// <summary>Gets the progress, a line at a time.</summary>
    public Action<string> Report
    {
        get;
        init => (field, Progress) = (value, new Progress(value));
    } = _ => { };

    public Progress Progress { get; private init; } = new(_ => { });
}
