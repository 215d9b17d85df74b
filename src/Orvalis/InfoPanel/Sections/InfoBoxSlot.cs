namespace Orvalis.InfoPanel;

/// <summary>The places that sections can take in the info box, from top to bottom.</summary>
public enum InfoBoxSlot
{
    TopHeader,

    // Right below the title these stay under the pointer, however the selection or the text of a stop changes the rest.
    SubviewTour,
    SubviewCrossSection,
    SubviewBigIcon,
    SubviewSmallIcon,
    SubviewFunctionToggle,
    TimelineControls,

    SelectedObjectInfo,
    MainButtons,
    DefinitionsAndDiseases,
    QuizBlock,
    GeneralTextArea,
    DrawToolSelector,
    DrawColorPicker,
    DrawThicknessFade,
    DrawEraserPicker,
    DrawEditOptions,
    VisibilityButtons,
    OptionsDropdownTab,
    OptionsDropdownControls,
    StructureTags,
    GrossAnatomyLab,
    ARButtons,
    RelatedContent,
    RelatedContentThumbnails,
}
