using System.Text.Json.Nodes;
using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.Content;

/// <summary>A view that can be launched: a prepared one, a structure's own, a favourite, a tour or a quiz.</summary>
public partial class QuickviewJSON : ContentRecord<QuickviewJSON, QuickviewJSONFields>
{
    public bool m_launchedFromDeepLink { get; set; }

    public static QuickviewJSON GetQuickviewJSON(JsonNode? node) => RecordMap.Read<QuickviewJSON>(node);

    /// <summary>A deep copy that shares only the flag record with its source. An empty override keeps the timeline.</summary>
    public static QuickviewJSON CreateFromQuickviewJSON(QuickviewJSON source, string? timelineOverride = "")
    {
        var copy = new QuickviewJSON
        {
            sys = new ContentfulSystemDataJSON { id = source.sys is null ? "customView" : source.sys.id },
            fields = source.fields.Copy(),
            currentSubviewIndex = source.currentSubviewIndex,
        };
        copy.fields.timeline = timelineOverride == "" ? source.fields.timeline : timelineOverride;
        copy.fields.customData = source.GetCustomData()?.ToText();
        copy.SetViewSettingsJSON(source.GetViewSettings());
        return copy;
    }

    /// <summary>Custom data is written with all its changes; the flag record only as its entry ID.</summary>
    public override JsonObject ConvertToJSONObject()
    {
        if (EntryID is null)
        {
            Log.Warning("Warning! View has no sys.id!");
        }

        QuickviewJSONFields written = m_customData is null ? fields : fields.WithCustomData(m_customData.ToText());
        return RecordMap.Write(new QuickviewJSON { sys = sys, fields = written });
    }

    public override string? GetEntryID() => fields.id;

    public string? GetViewID() => fields.id;

    public string? GetScene() => fields.scene;

    public string? GetGender() => fields.gender;

    public string? GetSystem() => fields.system;

    public string? GetTimeline() => fields.timeline;

    public void SetTimeline(string? timeline) => fields.timeline = timeline;

    public string? GetSubviewSelectionInterface() => fields.subviewSelectionInterface;

    public bool IsCrossSection() => fields.subviewSelectionInterface == "cross_section";

    public bool IsLabActivity() => fields.system == "lab_activity";

    public string? GetName(bool localized = true, bool useNameField = false)
    {
        if (useNameField)
        {
            return fields.name;
        }

        return fields.nameLink is null ? "Missing Text" : TextOrKey(fields.nameLink, localized);
    }

    /// <summary>For a copy that goes to others: what has a name in each language is to show the one of its reader.</summary>
    public void ForgetTranslatedNames() => ForEach(view =>
    {
        if (LocalizationManager.HasText(view.fields.nameLink) || view.GetCustomData().Has(ViewSettings.NAMED_AFTER_STRUCTURE))
        {
            view.fields.name = "";
        }
    });

    public string? GetInfo(bool localized = true) => TextOrKey(fields.infoLink, localized);

    public string? GetUnselectedTextID(bool localized = true) => TextOrKey(fields.emptySelectionTextLink, localized);

    public List<string>? GetThumbnailPaths() => fields.thumbnails;

    /// <summary>When the picture is missing, the first subview's stands in; without one there is no callback.</summary>
    public override void GetThumbnail(Action? onDownloadStart, Action<Sprite>? onLoadComplete)
    {
        if (ChooseThumbnail() is not { } address)
        {
            return;
        }

        AssetAddressLoader.instance?.StartGetAddressableAsset<Sprite>(address, onDownloadStart, Loaded, showSpinner: false, "");

        void Loaded(Sprite? picture)
        {
            if (picture is not null)
            {
                onLoadComplete?.Invoke(picture);
                return;
            }

            GetSubviewAtIndex(GetFirstSubviewIndex())?.GetThumbnail(null, onLoadComplete);
        }
    }

    public bool IsQuiz() => GetQuizQuestionCount() > 0;

    public int GetQuizQuestionCount() => fields.quizQuestions?.Count ?? 0;

    public List<QuizQuestionJSON>? GetAllQuizQuestions() => IsQuiz() ? fields.quizQuestions : null;

    public QuizQuestionJSON? GetQuizQuestion(int index) => fields.quizQuestions?.ElementAtOrDefault(index);

    public bool HasRelatedContent() => fields.relatedContentQuickviews is { Length: > 0 };

    public List<string> GetRelatedContentIDs() => ContentfulReferenceLinkJSON.EntryIDs(fields.relatedContentQuickviews);

    public override void LaunchAsRelatedContent() => ViewManager.instance.LaunchQuickview(this);

    /// <summary>The entry ID of the tracked structure, or empty text.</summary>
    public virtual string GetTrackedStructureID() => fields.trackedStructure?.getLinkEntryID() ?? "";

    public virtual string? GetTrackedStructureObjectID() =>
        GetTrackedStructureID() is { Length: > 0 } entryID
            ? StructureManager.GetStructureJSONByEntryID(entryID)?.GetObjectID()
            : null;

    /// <summary>Of the body on screen, if the view has one for each.</summary>
    public string? ChooseThumbnail()
    {
        string? key = CurrentGender() switch
        {
            "male" => "thumbMale",
            "female" => "thumbFemale",
            _ => null,
        };
        return key is not null && ContainsSettingField(key) ? GetStringValue(key) : fields.thumbnails?.FirstOrDefault();
    }

    private static string? TextOrKey(string? key, bool localized) =>
        localized && !string.IsNullOrEmpty(key) ? LocalizationManager.Text(key) : key;

    private static string CurrentGender() => GenderController.instance?.m_gender ?? "male";
}
