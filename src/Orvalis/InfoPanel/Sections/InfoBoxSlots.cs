/*
 * Fixes the object names of the info box's sections and the two sequences in which they are
 * handled, which differ from the top-to-bottom order of the enum. Both sequences are built once,
 * when the class is first used, and are shared arrays that callers must not write to. In both,
 * RelatedContent stands before RelatedContentThumbnails, because the strip opens only if the
 * header row is already on and pressed. Keep that order when moving entries.
 */
using static Orvalis.InfoPanel.InfoBoxSlot;

namespace Orvalis.InfoPanel;

/// <summary>
/// What the sections' objects are called, and in which order the box turns to them. Sections rely on the orders; a new one that
/// neither names comes last.
/// </summary>
internal static class InfoBoxSlots
{
    /// <summary>The definitions and the options controls are missing: they follow the buttons above them.</summary>
    public static readonly InfoBoxSlot[] DecisionOrder =
    WithNewcomers(except: [DefinitionsAndDiseases, OptionsDropdownControls],
    [
        VisibilityButtons, TopHeader, MainButtons, SelectedObjectInfo, RelatedContent, RelatedContentThumbnails,
        TimelineControls, QuizBlock, InfoBoxSlot.OptionsDropdownTab, GrossAnatomyLab, StructureTags,
        DrawToolSelector, DrawColorPicker, DrawThicknessFade, DrawEraserPicker, DrawEditOptions, GeneralTextArea,
        SubviewTour, SubviewCrossSection, SubviewBigIcon, SubviewSmallIcon, SubviewFunctionToggle, ARButtons,
    ]);

    /// <summary>The selected structure and the options are missing: deciding has refreshed them already.</summary>
    public static readonly InfoBoxSlot[] UpdateOrder =
    WithNewcomers(except: [SelectedObjectInfo, InfoBoxSlot.OptionsDropdownTab, OptionsDropdownControls],
    [
        TopHeader, MainButtons, VisibilityButtons, DefinitionsAndDiseases, QuizBlock, GrossAnatomyLab,
        RelatedContent, RelatedContentThumbnails, TimelineControls, GrossAnatomyLab, StructureTags,
        DrawToolSelector, DrawColorPicker, DrawThicknessFade, DrawEraserPicker, DrawEditOptions, GeneralTextArea,
        SubviewTour, SubviewCrossSection, SubviewBigIcon, SubviewSmallIcon, SubviewFunctionToggle, ARButtons,
    ]);

    /// <summary>
    /// Slots without a case of their own, such as TopHeader and ARButtons, are called by their enum
    /// name, so renaming such a member renames its object too.
    /// </summary>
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

    /// <summary>
    /// Appends, in enum order, the slots that stand in neither list, so a slot added to the enum is
    /// handled without an edit here. One that must be left out has to be put into the exceptions,
    /// or it lands at the end. If it depends on another section's state, or another on its own, it
    /// needs a place in the known list instead.
    /// </summary>
    private static InfoBoxSlot[] WithNewcomers(InfoBoxSlot[] except, InfoBoxSlot[] known) =>
        [.. known, .. Enum.GetValues<InfoBoxSlot>().Except(known).Except(except)];
}
