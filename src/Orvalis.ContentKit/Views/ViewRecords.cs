using System.Collections.Concurrent;
using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Views;

/// <summary>Writes the list of prepared views and the explore views, and notes which thumbnails they name.</summary>
public sealed class ViewRecords(Sources sources, ViewLinks links)
{
    public const string ThumbnailFolder = "Contentful/views/thumbs/";
    private const int MenuPixels = 320;
    private const int ButtonPixels = 160;
    private const int IconPixels = 96;

    private readonly ConcurrentBag<Thumbnail> thumbnails = [];
    private readonly Dictionary<PreparedView, QuickviewJSON> prepared = [];

    /// <summary>Makes the records of prepared views, which must be all that stage something.</summary>
    public IReadOnlyList<Thumbnail> Prepare(IEnumerable<PreparedView> views)
    {
        views.ToList().ForEach(view => prepared[view] = RootOf(view));
        return TakeThumbnails();
    }

    public IReadOnlyList<Thumbnail> WriteExploreViews(IEnumerable<PreparedView> views, PackFiles files)
    {
        Together.ForEach([.. views.Distinct()], view => files.AddRecord(ContentPaths.ExploreView(view.EntryId), ExploreViewOf(view)));
        return TakeThumbnails();
    }

    public void WriteList(IEnumerable<PreparedView> views, PackFiles files) => files.AddRecord(ContentPaths.Quickviews,
        new JsonArray([.. views.Select(view => (prepared.GetValueOrDefault(view) ?? RootOf(view)).ConvertToJSONObject())]));

    private static IEnumerable<PreparedView> Staged(PreparedView view) =>
        view.WithSubviews().Where(inner => inner.Staging is not null);

    private Thumbnail[] TakeThumbnails()
    {
        Thumbnail[] noted = [.. thumbnails.OrderBy(thumbnail => thumbnail.Resource, StringComparer.Ordinal)];
        thumbnails.Clear();
        return noted;
    }

    private QuickviewJSON RootOf(PreparedView view)
    {
        QuickviewJSON record = RecordOf(view, links.RelatedTo(view));

        // Of a view in layers the second says more than the first, which is all surface. One that stages nothing brings its own.
        if (Staged(view).Take(2).LastOrDefault() is { } pictured)
        {
            record.fields.thumbnails = [Picture(ThumbnailFolder + view.Id, pictured, view.Sex, MenuPixels)];
            if (view.HasThumbnailForEachSex)
            {
                string female = Picture($"{ThumbnailFolder}{view.Id}_female", pictured, Sex.Female, MenuPixels);
                record.AddCustomDataKeyVal("thumbFemale", female);
            }
        }

        view.Finish?.Invoke(record);
        var structures = sources.Selections.Topmost(ViewLinks.AboutOf(view)).Select(Selections.StructureOf);
        record.fields.associatedStructures = EntryIds.Links(structures
            .Where(structure => structure.HasRecord)
            .DistinctBy(structure => SidedName.Of(structure).Name)
            .Select(structure => EntryIds.Structure(structure.Id)));
        return record;
    }

    private QuickviewJSON SubviewOf(PreparedView view, IEnumerable<PreparedView> related)
    {
        QuickviewJSON record = RecordOf(view, related);

        // The box holds the controls that lead to the other subviews, so it must not wait for a selection.
        record.AddCustomDataKeyVal(ViewSettings.INFO_BOX_IS_ALWAYS_ON, true);

        // Subview buttons look among the pictures of structures, by name alone.
        bool isPictured = view.Icon is null && Staged(view).Any();
        if (isPictured)
        {
            Picture(ContentPaths.StructureThumb(view.Id), Staged(view).First(), view.Sex, ButtonPixels);
        }

        if (isPictured && view.HasThumbnailForEachSex)
        {
            string female = view.Id + "_female";
            Picture(ContentPaths.StructureThumb(female), Staged(view).First(), Sex.Female, ButtonPixels);
            record.AddCustomDataKeyVal("thumbFemale", female);
        }

        record.fields.thumbnails = isPictured ? [view.Id] : view.Icon is { } icon ? [icon] : null;
        view.Finish?.Invoke(record);
        return record;
    }

    private QuickviewJSON ExploreViewOf(PreparedView view)
    {
        SceneRow structure = view.Explored!;
        QuickviewJSON record = RecordOf(view, links.RelatedTo(structure));
        record.fields.name = sources.Names.WithSide(structure, "en");
        record.fields.trackedStructure = new(EntryIds.Structure(structure.Id));
        record.fields.timeline = view.Subviews.Count > 0 ? "" : record.fields.timeline + $"{{0||select|~{structure.Id}}}";
        view.Finish?.Invoke(record);
        record.fields.thumbnails = [Picture(ContentPaths.StructureThumb(view.Id), view, structure.Sex, IconPixels)];
        return record;
    }

    private QuickviewJSON RecordOf(PreparedView view, IEnumerable<PreparedView> related) => new()
    {
        EntryID = view.EntryId,
        fields =
        {
            id = view.Id,
            name = sources.Texts.English(view.NameKey),
            nameLink = view.NameKey,
            system = view.System,
            scene = view.Staging?.Scene.Name ?? SceneBuilder.DefaultSceneName,
            gender = view.Sex == Sex.Both ? "" : view.Sex.ToString().ToLowerInvariant(),
            infoLink = view.InfoKey ?? "",
            timeline = view.Staging?.Timeline(sources.Selections) ?? "",
            subviewSelectionInterface = view.SubviewInterface,
            relatedContentQuickviews = EntryIds.Links(related.Select(other => other.EntryId)),
            subviews = [.. view.Subviews.Select(subview => SubviewOf(subview, related))],
            customData = CustomDataOf(view),
            emptySelectionTextLink = "label_select_structure",
            viewSettings = new(EntryIds.ViewSettings(view.Settings)),
            quizQuestions = [.. view.Questions.Select(question => QuestionOf(question.TextKey, question.Answers))],
        },
    };

    private string? CustomDataOf(PreparedView view)
    {
        string subject = string.Join('|', view.Staging?.Subject(view.About, sources.Selections) ?? []);
        if (subject == "")
        {
            return view.CustomData;
        }

        JsonObject data = view.CustomData is { } text ? JsonNode.Parse(text)!.AsObject() : [];
        data[ViewSettings.SUBJECT] = subject;
        return data.ToText();
    }

    private QuizQuestionJSON QuestionOf(string textKey, IReadOnlyList<SceneRow> answers) => new()
    {
        fields =
        {
            id = textKey,
            question = sources.Texts.English(textKey),
            answers = EntryIds.Links(answers.Select(answer => EntryIds.Structure(answer.Id))),
            answerIds = string.Join('|', answers.Select(answer => answer.Id)),
        },
    };

    private string Picture(string resource, PreparedView view, Sex sex, int pixels)
    {
        thumbnails.Add(new Thumbnail(resource, view.Staging!, sex == Sex.Both ? Sex.Male : sex, pixels));
        return resource;
    }
}
