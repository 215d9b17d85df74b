namespace Orvalis.Content;

/// <summary>The stored members of <see cref="QuickviewJSON"/>. Absent and empty are different everywhere.</summary>
public sealed class QuickviewJSONFields : IMapped
{
    public string? id;

    /// <summary>The plain name, as a user gave it. Views of the content pack use <see cref="nameLink"/>.</summary>
    public string? name;

    public string? nameLink;
    public string? system;
    public string? scene;

    /// <summary>"male", "female", or empty for a view of an ungendered structure.</summary>
    public string? gender;

    public string? app;

    /// <summary>The text key of the information text. A favourite keeps the text itself here.</summary>
    public string? infoLink;

    public string? timeline;
    public LocalizedString? associatedWords;
    public LocalizedString? secondarySearchTerm;
    public ContentfulReferenceLinkJSON[]? associatedStructures;
    public List<string>? thumbnails;

    /// <summary>"tour", "cross_section", "toggle_buttons" or "toggle_buttons_with_function_toggle".</summary>
    public string? subviewSelectionInterface;

    public ContentfulReferenceLinkJSON[]? relatedContentQuickviews;
    public List<QuickviewJSON>? subviews;

    /// <summary>The JSON text of an object whose keys override the view's flags. Stale once the view has changed a key.</summary>
    public string? customData;

    public List<string>? rainbowMaps;
    public List<ContentfulReferenceLinkJSON>? genericLandmarkNodes;
    public List<ContentfulReferenceLinkJSON>? objectsToReceiveRainbowMap;
    public string? emptySelectionTextLink;
    public ContentfulReferenceLinkJSON? viewSettings;
    public List<QuizQuestionJSON>? quizQuestions;
    public string? structureTagData;
    public string? drawingData;
    public string? notepadData;
    public ContentfulReferenceLinkJSON? trackedStructure;

    public List<string> getAssociatedStructureContentfulEntryIDs() => ContentfulReferenceLinkJSON.EntryIDs(associatedStructures);

    public void Map(RecordMap map)
    {
        map.OmitsEmptyLists = true;
        map.Text("id", ref id);
        if (map.IsReading || name != "")
        {
            map.Text("name", ref name);
        }

        map.Text("nameLink", ref nameLink);
        map.Text("system", ref system);
        map.Text("scene", ref scene);
        map.Text("gender", ref gender);
        map.Text("app", ref app);
        map.Text("infoLink", ref infoLink);
        map.Text("timeline", ref timeline);
        MapAllLanguages(map, "associatedWords", ref associatedWords);
        MapAllLanguages(map, "secondarySearchTerm", ref secondarySearchTerm);
        map.Links("associatedStructures", ref associatedStructures);
        map.Texts("thumbnails", ref thumbnails);
        map.Text("subviewSelectionInterface", ref subviewSelectionInterface);
        map.Links("relatedContentQuickviews", ref relatedContentQuickviews);
        map.Records("subviews", ref subviews);
        map.Text("customData", ref customData);
        map.Text("structureTagData", ref structureTagData);
        map.Text("drawingData", ref drawingData);
        map.Text("notepadData", ref notepadData);
        map.Link("trackedStructure", ref trackedStructure);
        map.Texts("rainbowMaps", ref rainbowMaps);
        map.Links("genericLandmarkNodes", ref genericLandmarkNodes);
        map.Links("objectsToReceiveRainbowMap", ref objectsToReceiveRainbowMap);
        map.Text("emptySelectionTextLink", ref emptySelectionTextLink);
        map.Link("viewSettings", ref viewSettings);
        map.Records("quizQuestions", ref quizQuestions);
        if (map.IsReading)
        {
            viewSettings ??= new ContentfulReferenceLinkJSON(null);
        }
    }

    /// <summary>Shares the texts and nothing else. Custom data and the flag link are the owning view's to copy.</summary>
    internal QuickviewJSONFields Copy()
    {
        QuickviewJSONFields copy = WithCustomData(null);
        copy.associatedWords = associatedWords?.Copy();
        copy.secondarySearchTerm = secondarySearchTerm?.Copy();
        copy.associatedStructures = associatedStructures?.Select(link => link.Copy()).ToArray();
        copy.thumbnails = thumbnails?.ToList();
        copy.relatedContentQuickviews = relatedContentQuickviews?.Select(link => link.Copy()).ToArray();
        copy.subviews = subviews?.ConvertAll(subview => QuickviewJSON.CreateFromQuickviewJSON(subview));
        copy.trackedStructure = trackedStructure?.getLinkEntryID() is null ? null : trackedStructure.Copy();
        copy.rainbowMaps = rainbowMaps?.ToList();
        copy.genericLandmarkNodes = genericLandmarkNodes?.ConvertAll(link => link.Copy());
        copy.objectsToReceiveRainbowMap = objectsToReceiveRainbowMap?.ConvertAll(link => link.Copy());
        copy.viewSettings = null;
        copy.quizQuestions = quizQuestions?.ConvertAll(question => new QuizQuestionJSON { fields = question.fields.Copy() });
        return copy;
    }

    /// <summary>A shallow copy with other custom data.</summary>
    internal QuickviewJSONFields WithCustomData(string? text)
    {
        var copy = (QuickviewJSONFields)MemberwiseClone();
        copy.customData = text;
        return copy;
    }

    private static void MapAllLanguages(RecordMap map, string member, ref LocalizedString? text)
    {
        if (map.IsReading)
        {
            map.Nested(member, ref text);
        }
        else if (text is { } written)
        {
            LocalizedString? filled = LocalizedString.From(language => written.ReturnStringForLocale(language) ?? "");
            map.Nested(member, ref filled);
        }
    }
}
