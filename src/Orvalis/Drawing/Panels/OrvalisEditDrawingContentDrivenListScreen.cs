using Orvalis.Menus;

namespace Orvalis.Drawing;

/// <summary>The list of the view's drawings, each by its picture, from which one is opened again or deleted.</summary>
public sealed class OrvalisEditDrawingContentDrivenListScreen : OrvalisContentDrivenListScreen
{
    public const string TemplatePath = ListTemplates.Folder + nameof(OrvalisEditDrawingContentDrivenListScreen);
    public const string ID = "editDrawing";

    public OrvalisEditDrawingContentDrivenListElement CreateAndAddEditDrawingListElement() =>
        (OrvalisEditDrawingContentDrivenListElement)AddElement(OrvalisEditDrawingContentDrivenListElement.TemplatePath);
}
