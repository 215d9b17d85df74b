/*
 * Offers three eraser widths while the eraser is the tool in edit mode. Each button carries its
 * width and its name in a FloatButtonData, from which the press handler takes both the pen's new
 * value and the label it reports.
 */
namespace Orvalis.Drawing;

/// <summary>The sizes of the eraser.</summary>
public sealed class DrawEraserPickerControl : DrawSection<DrawEraserPickerControl>
{
    public required List<AnimatedButton> eraserButtons { get; init; }

    protected override bool ShouldBeOpen => Pen.IsInEditMode() && Pen.GetDrawingType() == DrawingType.Eraser;

    public static SceneObject Template()
    {
        SceneObject section = PickerBlocks.PickerSection(PickerBlocks.PanelRowHeight, out SceneObject content);
        SceneObject row = content.PickerRow("Eraser Sizes", "label_eraser");
        // The dot grows by only a third of the eraser's width: 24 adds 8 to Space.Medium.
        AnimatedButton Size(string id, float pixels) => row.ValueButton(id, pixels, Space.Medium + pixels / 3, Color.White);

        DrawEraserPickerControl control = section.Add(new DrawEraserPickerControl
        {
            eraserButtons = [Size("Small", 24), Size("Middling", 65), Size("Large", DrawSettingsData.WidestEraser)],
        });
        control.eraserButtons.ForEach(button => button.OnClick(() => control.EraserSizeButtonPressed(button)));
        return section;
    }

    public void EraserSizeButtonPressed(AnimatedButton pressed)
    {
        Report("Eraser Thickness", pressed.Data().floatButtonID);
        Pen.SetEraserThickness(pressed.Data().floatVal);
        eraserButtons.Light(pressed);
    }

    protected override void ShowCurrentSetting()
    {
        eraserButtons.Light(null);
        // Only an exactly equal width counts. Without one, all buttons stay off and the pen keeps
        // its width; a match goes the same way as a press, report included.
        if (eraserButtons.Find(button => button.Data().floatVal == Pen.GetEraserThickness()) is { } current)
        {
            EraserSizeButtonPressed(current);
        }
    }
}
