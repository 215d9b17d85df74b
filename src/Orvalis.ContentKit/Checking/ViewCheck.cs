/*
 * Follows what prepared views and explore views refer to and passes what is missing to the
 * Findings. The constructor loads the list of views and settles EntryIds, against which links
 * between views are checked. Check and CheckExploreView both lead to CheckView, which calls itself
 * for subviews and runs the landmark, pin and slice checks where the scene could be had. The set
 * of checked files is shared by explore views, settings and the slice check, and lasts as long as
 * the object.
 */
using System.Text.RegularExpressions;
using Orvalis.App;

namespace Orvalis.ContentKit.Checking;

/// <summary>Checks the prepared views and the explore views: scenes, timelines, settings, texts, questions and links.</summary>
internal sealed partial class ViewCheck
{
    private static readonly string[] KnownSettings =
        [ViewSettings.DefaultEntryID, ViewSettings.QuizEntryID, ViewSettings.TourEntryID, ViewSettings.CrossSectionEntryID];

    private readonly Findings findings;
    private readonly SceneCheck scenes;
    private readonly IReadOnlySet<string> structures;
    private readonly QuickviewJSON[] views;
    private readonly HashSet<string> checkedFiles = [];
    private readonly LandmarkCheck landmarks;

    public ViewCheck(Findings findings, SceneCheck scenes, IReadOnlySet<string> structures)
    {
        (this.findings, this.scenes, this.structures) = (findings, scenes, structures);
        landmarks = new LandmarkCheck(findings);
        var list = findings.Present(ContentPaths.Quickviews, ContentPaths.ReadJson);
        views = [.. list.Elements().Select(QuickviewJSON.GetQuickviewJSON)];
        EntryIds = findings.Unique(ContentPaths.Quickviews, "entry ID", views.Select(view => view.EntryID));

        // The slices of a series all have the same subviews.
        var shared = views.Where(view => view.IsCrossSection()).SelectMany(view => view.fields.subviews ?? [])
            .DistinctBy(subview => subview.fields.id);
        // A slice adds only its own ID here, and the subviews that slices share are added once.
        // Twenty slices with the same three subviews thus give 23 IDs; counted in full, they would
        // look like duplicates.
        findings.Unique(ContentPaths.Quickviews, "view ID", views
            .SelectMany(view => view.IsCrossSection() ? [view] : WithSubviews(view)).Concat(shared).Select(view => view.fields.id));
    }

    public IReadOnlySet<string> EntryIds { get; }

    public void Check()
    {
        // The application's default view is wrapped in a link, so that it is tested like a link in
        // a record.
        findings.Links(ContentPaths.Quickviews, "the start", [new(SystemLoader.DefaultViewID)], EntryIds);
        foreach (string entryId in KnownSettings)
        {
            // These are loaded whether or not a view names them.
            findings.Present(ContentPaths.ViewSettings(entryId), ContentPaths.ReadJson);
        }

        foreach (QuickviewJSON view in views)
        {
            findings.Thumbnails(ContentPaths.Quickviews, [.. ThumbnailsOf(view)]);
            CheckView(ContentPaths.Quickviews, view);
        }
    }

    public List<QuestionSight> CheckQuizzes() => new QuizCheck(findings, scenes).Check(views);

    public void CheckExploreView(string namedIn, string entryId)
    {
        string path = ContentPaths.ExploreView(entryId);
        // Add is both the test and the mark, and it runs before the load. An explore view that
        // several structures share is therefore read once, under the resource that named it first,
        // even if loading fails.
        if (checkedFiles.Add(path) && findings.Linked(namedIn, path, QuickviewJSON.Load) is { } view)
        {
            CheckView(path, view);
        }
    }

    /// <summary>
    /// Gives the view itself first and then its subviews, to any depth. A null list ends the
    /// descent.
    /// </summary>
    private static IEnumerable<QuickviewJSON> WithSubviews(QuickviewJSON view) =>
        (view.fields.subviews ?? []).SelectMany(WithSubviews).Prepend(view);

    /// <summary>
    /// Captures what stands between a tilde and the next bar or closing brace: "x~12|y" gives "12".
    /// </summary>
    [GeneratedRegex(@"~([^|}]*)")]
    private static partial Regex StructureArgument();

    private static IEnumerable<string?> ThumbnailsOf(QuickviewJSON view) =>
        [.. view.fields.thumbnails ?? [], view.GetCustomData().Member("thumbFemale").Text()];

    private void CheckView(string resource, QuickviewJSON view)
    {
        QuickviewJSONFields fields = view.fields;
        string owner = $"the view \"{fields.id}\"";
        var questions = (fields.quizQuestions ?? []).Select(question => question.fields).ToList();
        findings.Written(resource, $"the name of {owner}", fields.nameLink);
        findings.Texts(resource,
            [fields.nameLink, fields.infoLink, fields.emptySelectionTextLink, .. questions.Select(question => question.id)]);
        findings.Links(resource, owner, fields.relatedContentQuickviews, EntryIds);
        findings.Links(resource, owner, [fields.trackedStructure, .. fields.associatedStructures ?? []], structures);
        findings.Links(resource, owner, questions.SelectMany(question => question.answers ?? []), structures);
        // The "is var" part matches whatever the path is and only names it; Add decides. Settings
        // used by many views are loaded for the first one only.
        if (ContentPaths.ViewSettings(fields.viewSettings?.getLinkEntryID()) is var settings && checkedFiles.Add(settings))
        {
            findings.Linked(resource, settings, ContentPaths.ReadJson);
        }

        // The checks inside compare the view with the objects of its scene, so they are left out
        // when there are none to compare with. Texts, links and subviews are checked regardless.
        if (scenes.Objects(fields.scene ?? "", resource) is { } objects)
        {
            foreach (string id in StructureArgument().Matches(fields.timeline ?? "").Select(match => match.Groups[1].Value))
            {
                findings.Require(
                    objects.ContainsKey(id), ProblemKind.DeadLink, resource, $"{owner} shows {id}, which its scene lacks");
            }

            landmarks.Check(resource, view, objects);
            PinCheck.CheckView(findings, resource, view);
            SliceCheck.Check(findings, resource, view, objects, checkedFiles);
        }

        foreach (QuickviewJSON subview in fields.subviews ?? [])
        {
            // Thumbnails of subviews are given as names, which StructureThumb turns into paths,
            // while those of the listed views are passed on as they stand. OfType drops the null
            // left by a missing "thumbFemale".
            findings.Thumbnails(resource, [.. ThumbnailsOf(subview).OfType<string>().Select(ContentPaths.StructureThumb)]);
            // The resource stays the same, so findings about a subview name the file that holds
            // it.
            CheckView(resource, subview);
        }
    }
}
