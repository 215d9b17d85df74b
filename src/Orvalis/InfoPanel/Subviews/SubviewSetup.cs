/*
 * Registers the template of each section in its own info box slot, and adds the component that
 * opens a view's text to the managers object. Templates are passed as methods, not built here.
 * Which subview section opens is settled later, when each compares its subviewType with the
 * current views.
 */
namespace Orvalis.InfoPanel;

/// <summary>Joins the info box's sections for a view and its subviews to the main scene.</summary>
public static class SubviewSetup
{
    public static void Build(SceneObject managers)
    {
        managers.Add<ViewTextOpener>();
        InfoBoxTemplate.AddSection(InfoBoxSlot.OptionsDropdownTab, OptionsDropdownTab.Template);
        InfoBoxTemplate.AddSection(InfoBoxSlot.OptionsDropdownControls, OptionsDropdownControl.Template);
        InfoBoxTemplate.AddSection(InfoBoxSlot.GeneralTextArea, GeneralTextAreaControl.Template);
        InfoBoxTemplate.AddSection(InfoBoxSlot.SubviewTour, SubviewTourControl.Template);
        InfoBoxTemplate.AddSection(InfoBoxSlot.SubviewCrossSection, SubviewCrossSectionControl.Template);
        InfoBoxTemplate.AddSection(InfoBoxSlot.SubviewBigIcon, SubviewBigIconControl.Template);
        InfoBoxTemplate.AddSection(InfoBoxSlot.SubviewSmallIcon, SubviewSmallIconControl.Template);
        InfoBoxTemplate.AddSection(InfoBoxSlot.SubviewFunctionToggle, SubviewFunctionToggleControl.Template);
    }
}
