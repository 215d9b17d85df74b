using static Orvalis.InfoPanel.InfoBoxSlot;

namespace Orvalis.InfoPanel;

/// <summary>
/// What the sections' objects are called, and in which order the box turns to them. Sections rely on the orders.
/// </summary>
internal static class InfoBoxSlots
{
    /// <summary>The definitions and the options controls are missing: they follow the buttons above them.</summary>
    public static readonly InfoBoxSlot[] DecisionOrder =
    [
        VisibilityButtons, TopHeader, MainButtons, SelectedObjectInfo, RelatedContent, RelatedContentThumbnails,
        TimelineControls, QuizBlock, InfoBoxSlot.OptionsDropdownTab, GrossAnatomyLab, StructureTags,
        DrawToolSelector, DrawColorPicker, DrawThicknessFade, DrawEraserPicker, DrawEditOptions, GeneralTextArea,
        SubviewTour, SubviewCrossSection, SubviewBigIcon, SubviewSmallIcon, SubviewFunctionToggle, ARButtons,
    ];

    /// <summary>The selected structure and the options are missing: deciding has refreshed them already.</summary>
    public static readonly InfoBoxSlot[] UpdateOrder =
    [
        TopHeader, MainButtons, VisibilityButtons, DefinitionsAndDiseases, QuizBlock, GrossAnatomyLab,
        RelatedContent, RelatedContentThumbnails, TimelineControls, GrossAnatomyLab, StructureTags,
        DrawToolSelector, DrawColorPicker, DrawThicknessFade, DrawEraserPicker, DrawEditOptions, GeneralTextArea,
        SubviewTour, SubviewCrossSection, SubviewBigIcon, SubviewSmallIcon, SubviewFunctionToggle, ARButtons,
    ];

    public static readonly InfoBoxSlot[] ColorOrder =
    [
        TopHeader, SelectedObjectInfo, MainButtons, DefinitionsAndDiseases, TimelineControls, RelatedContent,
        RelatedContentThumbnails, GrossAnatomyLab, QuizBlock, VisibilityButtons, InfoBoxSlot.OptionsDropdownTab,
        OptionsDropdownControls,
        StructureTags, DrawToolSelector, DrawColorPicker, DrawThicknessFade, DrawEraserPicker, DrawEditOptions, GeneralTextArea,
        SubviewTour, SubviewCrossSection, SubviewBigIcon, SubviewSmallIcon, SubviewFunctionToggle, ARButtons,
    ];

    /// <summary>They open only where there is height to spare.</summary>
    public static readonly InfoBoxSlot[] LesserRows =
        [InfoBoxSlot.OptionsDropdownTab, OptionsDropdownControls, StructureTags, RelatedContent, RelatedContentThumbnails];

    /// <summary>A low box shows them without pictures, and they give way to a selection that lacks the room.</summary>
    public static readonly InfoBoxSlot[] SubviewButtons = [SubviewBigIcon, SubviewSmallIcon, SubviewFunctionToggle];

    /// <summary>The sections that take what height the others leave.</summary>
    public static readonly InfoBoxSlot[] ResizeOrder = [DefinitionsAndDiseases, GeneralTextArea];

    public static string ObjectName(this InfoBoxSlot slot) => slot switch
    {
        MainButtons => "Main Buttons",
        DefinitionsAndDiseases => "Definitions and Diseases Area",
        QuizBlock => "Quiz Block",
        GeneralTextArea => "General Text Area",
        DrawToolSelector => "Draw Tool Selector",
        DrawColorPicker => "Draw Color Picker",
        DrawThicknessFade => "Draw Thickness and Fade Picker",
        DrawEraserPicker => "Draw Eraser Picker",
        DrawEditOptions => "Draw Edit Options",
        VisibilityButtons => "Visibility Buttons",
        InfoBoxSlot.OptionsDropdownTab => "Options Dropdown Tab",
        OptionsDropdownControls => "Options Dropdown Controls",
        StructureTags => "StructureTagsControl",
        TimelineControls => "Timeline Controls",
        GrossAnatomyLab => "Gross Anatomy Lab Control",
        SubviewTour => "Subview Tour Controls",
        SubviewCrossSection => "Subview Cross Section Control",
        SubviewBigIcon => "Subview Big Icon Control",
        SubviewSmallIcon => "Subview Small Icon Control",
        SubviewFunctionToggle => "Subview Function Toggle Control",
        RelatedContent => "Related Content",
        RelatedContentThumbnails => "Related Content Thumbnails",
        _ => slot.ToString(),
    };
}
