namespace Orvalis.InfoPanel;

/// <summary>The places that sections can take in the info box, from top to bottom.</summary>
public enum InfoBoxSlot
{
    TopHeader,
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
    TimelineControls,
    GrossAnatomyLab,
    SubviewTour,
    SubviewCrossSection,
    SubviewBigIcon,
    SubviewSmallIcon,
    SubviewFunctionToggle,
    RelatedContent,
    RelatedContentThumbnails,
}
