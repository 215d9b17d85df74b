/*
 * Builds the scene's drawing parent with its plane, then hooks drawing into the view events, the
 * info box, the templates, the clean picture, the room claims and the back key. Most of what is
 * registered is a function that asks for the current state when it is called, so Build itself
 * needs no drawing or note to exist.
 */
using Orvalis.Accounts;
using Orvalis.InfoPanel;
using Orvalis.Menus;
using Orvalis.Views;

namespace Orvalis.Drawing;

/// <summary>Joins drawing to the main scene.</summary>
public static class DrawingSetup
{
    public static void Build()
    {
        new SceneObject("DrawingParent").Add(new DrawingParent { positionPlane = DrawingPositionPlane.Build() });
        // Initializing puts one empty series in place and turns drawing off; launching then loads
        // the stored drawings over it. Both use the DrawingParent made above, and both bind the
        // manager of this moment, which World.Cleared drops.
        ViewManager.instance.onInitializeQuickview += DrawManager.Instance.OnInitializeQuickview;
        ViewManager.instance.onLaunchQuickview += DrawManager.Instance.OnLaunchQuickview;

        InfoBoxTemplate.AddSection(InfoBoxSlot.DrawToolSelector, DrawToolSelectorControl.Template);
        InfoBoxTemplate.AddSection(InfoBoxSlot.DrawColorPicker, DrawColorPickerControl.Template);
        InfoBoxTemplate.AddSection(InfoBoxSlot.DrawThicknessFade, DrawThicknessFadeControl.Template);
        InfoBoxTemplate.AddSection(InfoBoxSlot.DrawEraserPicker, DrawEraserPickerControl.Template);
        InfoBoxTemplate.AddSection(InfoBoxSlot.DrawEditOptions, DrawEditOptionsControl.Template);
        Templates.Register(OrvalisEditDrawingContentDrivenListScreen.TemplatePath,
            () => ListTemplates.Screen<OrvalisEditDrawingContentDrivenListScreen>().Owner);
        Templates.Register(OrvalisEditDrawingContentDrivenListElement.TemplatePath,
            OrvalisEditDrawingContentDrivenListElement.Template);

        // While the user draws, there is nothing in the box but tools.
        CleanPicture.LeaveOut(() => DrawManager.Instance.IsOff() ? [] : [InfoBox.instance?.Owner]);
        RoomClaim.Add(new RoomClaim
        {
            Card = () => NotepadManager.instance?.PlaceBesideBody,
            FoldedCard = () => NotepadManager.instance is { IsNoteFolded: true } ? Sizes.HeaderHeight + Space.Small : 0,
            HasToolsInBox = () => DrawManager.Instance.IsInEditMode(),
        });
        AndroidBackButtonManager.Add(BackKeyRule.Drawing, StopDrawing);
    }

    private static bool StopDrawing()
    {
        // The draw button begins drawing when the mode is off, so the back key must stop here and
        // report that it did nothing.
        if (DrawManager.Instance.IsOff())
        {
            return false;
        }

        BarActions.Draw();
        BottomBarIPhone.instance?.TurnOffDrawButton();
        return true;
    }
}
