/*
 * Chooses the pen's tool in edit mode, or leaves that mode's tools for moving the body. The tool
 * buttons are found by the number of their DrawingType, both to tie up presses and to light the
 * current one. Because other sections open or close by the tool, a press also has the whole info
 * box decide again.
 */
using Orvalis.InfoPanel;

namespace Orvalis.Drawing;

/// <summary>The five tools, and the button that lets go of the drawing to move the body.</summary>
public sealed class DrawToolSelectorControl : DrawSection<DrawToolSelectorControl>
{
    private const float Height = 96;

    /// <summary>In the order of <see cref="DrawingType"/>.</summary>
    public required IReadOnlyList<AnimatedButton> toolButtons { get; init; }

    /// <summary>
    /// Kept out of toolButtons, so it is never lit as the current tool.
    /// </summary>
    public required AnimatedButton moveToolButton { get; init; }

    protected override bool ShouldBeOpen => Pen.IsInEditMode();

    public static SceneObject Template()
    {
        SceneObject section = PickerBlocks.PickerSection(Height, out SceneObject content);
        SceneObject row = content.PickerRow("Drawing Tools", height: Height);
        AnimatedButton Tool(string name, string icon, ButtonLook? look = null)
        {
            SceneObject button = row.Row(name + " Tool", alignment: Alignment.MiddleCenter).ShareWidth();
            return button.MakeButton(look, button.Icon<Image>(icon, Sizes.Icon));
        }

        DrawToolSelectorControl control = section.Add(new DrawToolSelectorControl
        {
            toolButtons =
            [
                Tool("Pencil", "draw").AsChoice(), Tool("Rectangle", "rectangle").AsChoice(),
                Tool("Ellipse", "ellipse").AsChoice(), Tool("Arrow", "arrow").AsChoice(), Tool("Eraser", "eraser").AsChoice(),
            ],
            moveToolButton = Tool("Move", "move_body", ButtonLook.Special),
        });
        foreach (DrawingType tool in Enum.GetValues<DrawingType>())
        {
            // The enum's value is the index, so each DrawingType needs a button at its own place
            // in the list; a new value without one would throw here.
            control.toolButtons[(int)tool].OnClick(() => control.ToolButton(tool));
        }

        control.moveToolButton.OnClick(control.MoveBodyButton);
        return section;
    }

    public void ToolButton(DrawingType tool)
    {
        Report("Tool", tool.ToString());
        // The pen must have the new tool before the next two calls, as both the lit button and the
        // sections' ShouldBeOpen are read from it. Choosing the eraser, for instance, closes the
        // colours and opens the eraser sizes.
        Pen.SetDrawingType(tool);
        ShowCurrentSetting();
        InfoBox.instance?.DetermineActiveState(force: true);
    }

    public void MoveBodyButton()
    {
        Report("Tool", "Move Tool");
        Pen.EnterMoveBodyMode(fromButton: true);
    }

    protected override void ShowCurrentSetting() => toolButtons.Light(toolButtons[(int)Pen.GetDrawingType()]);
}
