/*
 * Reads the list of movies and puts the texts, links, thumbnails and subtitles of each before the
 * shared Findings, which gathers the problems. Links are compared with two sets: the structures
 * that the caller passes in, and the packs read here beforehand. PackChecker joins the returned
 * entry IDs to those of the views, as the content that its later checks go by.
 */
using Orvalis.Views;

namespace Orvalis.ContentKit.Checking;

/// <summary>Checks the list of movies: titles, pictures, packs, structures, and the subtitles in every language.</summary>
internal static class MovieCheck
{
    /// <returns>The entry IDs of the movies.</returns>
    public static HashSet<string> Check(Findings findings, IReadOnlySet<string> structures)
    {
        const string Resource = ContentPaths.Animations;
        List<AnimationJSON> movies = ContentPaths.ReadList<AnimationJSON>(Resource);
        HashSet<string> packs = [.. ContentPaths.ReadList<IAPAssetJSON>(ContentPaths.MoviePacks).Select(pack => pack.GetId())];
        foreach (AnimationJSONFields movie in movies.Select(movie => movie.fields))
        {
            findings.Texts(Resource, movie.nameLink);
            findings.Links(Resource, movie.id ?? "", movie.associatedStructures, structures);
            findings.Links(Resource, movie.id ?? "", movie.iapAssets?.Select(id => new ContentfulReferenceLinkJSON(id)), packs);
            findings.Thumbnails(Resource, [.. movie.thumbnails ?? []]);
            foreach (string language in movie.subtitleData is null ? [] : Languages.All)
            {
                // A language without a string of its own puts its code in place of the path, so
                // the lookup still takes place instead of being skipped.
                string path = movie.subtitleData!.ReturnStringForLocale(language)?.Replace(".json", "") ?? language;
                string? text = findings.Linked(Resource, path, ContentPaths.ReadRecord);
                // Text that was not found passes here, because the lookup above has already dealt
                // with it. Each text gets a new manager, so nothing carries over from the one
                // before.
                findings.Require(text is null
                    || new SubtitlesManager().ReadSubtitles(text), ProblemKind.Unreadable, path, "cannot be read");
            }
        }

        return findings.Unique(Resource, "entry ID", movies.Select(movie => movie.EntryID));
    }
}
