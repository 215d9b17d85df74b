using Orvalis.Anatomy;
using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

// What the section shows: one text, or the rows of diseases.
public sealed partial class DefinitionsAndDiseasesControl
{
    private const string StandInTextID = "definition_unavailable";

    private DiseaseRow? justOpened;

    /// <summary>For definitions and info texts alike.</summary>
    public required Text definitionText { get; init; }

    /// <summary>The text's place in the list, with its margins.</summary>
    public required LayoutElement TextArea { get; init; }

    /// <summary>Above and below a text, besides what its own rectangle has to spare. Rows reach the section's edges.</summary>
    public float topBottomBorder { get; init; } = 10;

    public List<DiseaseRow> nihObjects { get; } = [];

    private static SceneObject? Selection => SelectionFunctions.instance.LastSelectedObject;

    /// <summary>When all rows have arrived.</summary>
    private float ContentHeight => TextHeight + nihObjects.Sum(row => row.Height);

    private float TextHeight => definitionText.Value == "" ? 0 : definitionText.Rect.Height + 2 * topBottomBorder;

    /// <summary>In the order of the list; empty for a structure that has none.</summary>
    public static List<NIHItem> DiseasesOf(SceneObject? structure) =>
        structure is null ? [] : [.. (LocalizationManager.instance?.readNIH(structure) ?? []).Order(new NIHItemComparer())];

    public void UpdateContentWithDefinitions()
    {
        string id = FindSubjectID();
        string? text = id == "" ? "" : LocalizationManager.instance?.readDefinition(guiMenu.ConvertSpecialIDToNormal(id));
        Log.Info($"Object ID: {id}, definition: {text}");
        UpdateDefintionText(string.IsNullOrWhiteSpace(text) ? $"<i>{LocalizationManager.Text(StandInTextID)}</i>" : text);
    }

    public void UpdateContentWithInfo() =>
        UpdateDefintionText(
            ViewManager.instance.GetCurrentActiveView()?.GetInfo() is { Length: > 0 } text
                ? WithHeading(text)
                : GraphicBlocks.MissingText);

    /// <param name="nihNeedsUpdate">The same diseases stay open, wherever the new language sorts them.</param>
    public void UpdateContentWithDiseases(bool nihNeedsUpdate = false)
    {
        HashSet<string?> open = [.. nihObjects.Where(row => nihNeedsUpdate && row.IsOpen).Select(row => row.Item.id)];
        DestroyDiseasesContent();
        foreach (NIHItem item in DiseasesOf(Selection))
        {
            DiseaseRow row = Templates.Instantiate(() => DefinitionsAndDiseasesTemplate.BuildRow(item), scrollRect.Content.Owner)
                .Require<DiseaseRow>();
            row.Header.OnClick(() => ToggleRow(row));
            nihObjects.Add(row);
        }

        float nameSize = nihObjects.Select(row => row.LargestNameSize()).DefaultIfEmpty().Min();
        foreach (DiseaseRow row in nihObjects)
        {
            row.Show(nameSize, isOpen: open.Contains(row.Item.id), isLast: row == nihObjects[^1]);
        }
    }

    public void DestroyDiseasesContent()
    {
        nihObjects.ForEach(row => row.Owner.Destroy());
        nihObjects.Clear();
    }

    /// <summary>Empties the text, be it a definition or an info text.</summary>
    public void DestroyDefinitionContent() => UpdateDefintionText("");

    /// <summary>The stop of a tour brings a heading of its own.</summary>
    private static string WithHeading(string info) =>
        info.StartsWith("<b>", StringComparison.Ordinal) ? info
            : $"<b>{LocalizationManager.Text("label_about_view")}</b>\n{info}";

    private static string FindSubjectID()
    {
        GenericLandmarkManager landmarks = GenericLandmarkManager.instance;
        string id = landmarks.m_isActive && (Selection is null || landmarks.DoesObjectHaveLandmarkShader(Selection))
            ? UtilityFunctions.getID(ViewManager.instance.GetTrackedObject()).Split('_')[0]
            : UtilityFunctions.getID(Selection);
        id = id.IndexOf('-') is > 0 and var dash ? id[..dash] : id;
        return id.Contains('@') && LocalizationManager.instance?.HasDefinition(id[1..]) == true ? id[1..] : id;
    }

    private void UpdateDefintionText(string text)
    {
        InfoBoxTextFormattingUtility.UpdateBoxText(text, definitionText);
        TextArea.Sized(height: TextHeight);
    }

    private void ToggleRow(DiseaseRow row)
    {
        row.IsOpen = !row.IsOpen;
        justOpened = row.IsOpen ? row : null;
        Resize();
    }

    /// <summary>As much of the explanation as there is room for, but never at the cost of the name.</summary>
    private float OffsetShowingOpenedRow(float offset)
    {
        if (justOpened is null)
        {
            return offset;
        }

        float top = nihObjects.TakeWhile(row => row != justOpened).Sum(row => row.Height);
        float seen = GivenHeight - Sizes.Line;
        return Math.Min(top, Math.Max(offset, top + justOpened.Height - seen));
    }
}
