using Orvalis.App;
using Orvalis.ContentKit.Tests.Body;

namespace Orvalis.ContentKit.Tests.Pack;

/// <summary>Where the real sources and the pack that the build made of them lie.</summary>
internal static class Folders
{
    /// <summary>There is one world in a process, and one cache: tests that use either belong to this collection.</summary>
    public const string Collection = "Pack";

    public static string Content => Path.GetDirectoryName(BodySources.Folder)!;

    public static string Project => Path.GetDirectoryName(Content)!;

    public static string Cache => Path.Combine(Project, "artifacts", "content-cache");

    public static string RealPack => ContentPack.Locate();
}
