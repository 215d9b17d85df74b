/*
 * Answers null for every entry ID, so callers must handle null.
 */
namespace Orvalis.Content;

/// <summary>Knows the movies.</summary>
[Placeholder]
public sealed class AnimationsLoader : ComponentSingleton<AnimationsLoader>
{
    public ContentfulEntryJSON? GetAnimationByContentfulID(string entryID) => null;
}
