/*
 * Walks the screens from the data root: first the slideshows, then three list screens with their
 * nested children, and last the tree of menu nodes. The order matters, because rows of the lists
 * are checked against the slideshow IDs gathered at the start, and menu names are compared once
 * the whole tree has been visited. The fields hold what one walk has gathered, so an instance
 * serves a single call of Check. The set called views also contains movies when PackChecker makes
 * it.
 */
using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Checking;

/// <summary>Checks the screens that are made of content: the main menu, the lists and the introductions.</summary>
internal sealed class ScreenCheck(Findings findings, IReadOnlySet<string> views)
{
    /// <summary>
    /// The start of a row's callback; what follows it is the slideshow's own ID, not its entry ID.
    /// </summary>
    private const string OpensSlideshow = "HelpLaunchOnboarding|";

    /// <summary>
    /// Paths of the nodes visited so far, by which a second parent or a loop in the menu is
    /// noticed.
    /// </summary>
    private readonly HashSet<string> menuFiles = [];
    private readonly List<string?> menuNames = [];
    private HashSet<string> slideshows = [];

    public void Check(AppDataRootJSONFields root)
    {
        var listed = findings.Present(ContentPaths.OnboardingList, OnboardingListJSON.Load)?.fields.slideshows;
        List<string> entryIds = ContentfulReferenceLinkJSON.EntryIDs(listed);
        // Building this list is what checks the slideshows. Two kinds of ID come out of it: their
        // own IDs, which callbacks use, and the entry IDs, which the links of the data root use.
        slideshows = findings.Unique(ContentPaths.OnboardingList, "slideshow", [.. entryIds.Select(CheckSlideshow)]);
        ContentfulReferenceLinkJSON?[] atStart = [root.firstTimeOnboardingSlideshow, root.newVersionOnboardingSlideshow];
        findings.Links(ContentPaths.AppDataRoot, "it", [.. atStart, .. root.onboardingSlideshows ?? []], entryIds.ToHashSet());

        foreach (string path in (string[])[ContentPaths.SettingsScreen, ContentPaths.HelpScreen, ContentPaths.RegionPickerScreen])
        {
            CheckList(path, findings.Present(path, ContentDrivenListScreenJSON.Load));
        }

        CheckMenuNode(ContentPaths.AppDataRoot, root.mainMenuRoot?.getLinkEntryID());
        findings.Unique(ContentPaths.ContentBucket(MenuRecords.Root), "menu node", menuNames);
    }

    /// <returns>Its own ID.</returns>
    private string? CheckSlideshow(string entryId)
    {
        string path = ContentPaths.Slideshow(entryId);
        OnboardingSlideshowJSONFields? slideshow =
            findings.Linked(ContentPaths.OnboardingList, path, OnboardingSlideshowJSON.Load)?.fields;
        var slides = (slideshow?.slides ?? []).Select(slide => slide.fields).ToList();
        findings.Texts(path, [slideshow?.helpTitleLink, .. slides.Select(slide => slide.titleLink)]);
        foreach (OnboardingBulletJSON bullet in slides.SelectMany(slide => slide.bullets ?? []))
        {
            findings.Texts(path, bullet.fields.titleLink, bullet.fields.descriptionLink);
            findings.Icons(path, ContentPaths.OnboardingIcon(bullet.fields.icon));
        }

        return slideshow?.id;
    }

    /// <summary>
    /// Calls itself for the list nested in a row and keeps the same path, as the child stands in
    /// the same file. It ends at a row without a child, where there are no more rows to visit.
    /// </summary>
    private void CheckList(string path, ContentDrivenListScreenJSON? screen)
    {
        findings.Texts(path, screen?.fields.title, screen?.fields.topInstructionsText, screen?.fields.closeButtonTitle);
        foreach (ContentDrivenListElementJSONFields row in (screen?.fields.listElements ?? []).Select(element => element.fields))
        {
            findings.Texts(path, row.title, row.subtitle);
            findings.Colour(path, row.iconColorId, row.titleColorId, row.subtitleColorId, row.rightColorId);
            findings.Icons(path, Path.ChangeExtension(row.icon, null));
            // "HelpLaunchOnboarding|intro" splits into an empty piece and "intro", which becomes
            // the topic. A callback without the prefix stays in one piece, and one with text
            // before it has a first piece that is not empty, so neither matches.
            if (row.buttonCallback?.Split(OpensSlideshow) is ["", var topic])
            {
                findings.Require(slideshows.Contains(topic), ProblemKind.DeadLink, path, $"there is no slideshow \"{topic}\"");
            }

            CheckList(path, row.childListScreen);
        }
    }

    private void CheckMenuNode(string namedIn, string? entryId)
    {
        string path = ContentPaths.ContentBucket(entryId);
        // The path is added before the children are visited, so a link back to an ancestor is
        // reported and ends the recursion instead of running on for ever.
        if (!menuFiles.Add(path))
        {
            findings.Require(false, ProblemKind.UsedTwice, namedIn, $"the menu node \"{entryId}\" already has a parent");
            return;
        }

        JsonNode? node = findings.Linked(namedIn, path, ContentPaths.ReadJson).Member("fields");
        menuNames.Add(node.Member("id").Text());
        findings.Texts(path, node.Member("titleLink").Text(),
            node.Member("instructionsArea").Member("fields").Member("description").Text());
        // An icon that the node does not give is left out, so only those it names are looked for.
        string?[] icons = [node.Member("upIcon").Text(), node.Member("downIcon").Text()];
        findings.Icons(path, [.. icons.OfType<string>().Select(icon => "Contentful/" + icon)]);
        foreach (JsonNode? link in node.Member("content").Elements().Select(link => link.Member("sys")))
        {
            // Another bucket is a submenu and is followed; any other type is taken for content and
            // has to be in the given set.
            if (link.Member("contentType").Text() == "contentBucket")
            {
                CheckMenuNode(path, link.Member("id").Text());
            }
            else
            {
                findings.Links(path, "the menu", [new(link.Member("id").Text())], views);
            }
        }
    }
}
