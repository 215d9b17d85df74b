/*
 * Keeps the pen's colour, the lit button and the dots of the width and opacity section in step. A
 * press sets the pen first, and ShowCurrentSetting then reads the colour back from it, as it also
 * does whenever the section opens.
 */
namespace Orvalis.Drawing;

/// <summary>The colours to draw in.</summary>
public sealed class DrawColorPickerControl : DrawSection<DrawColorPickerControl>
{
    private static readonly string[] ColorIDs =
        ["draw_black", "draw_white", "draw_red", "draw_orange", "draw_yellow", "draw_green", "draw_blue", "draw_purple"];

    private bool hasBeenOpened;

    public required List<ColorButtonData> colorButtons { get; init; }

    protected override bool ShouldBeOpen => IsDrawingLines;

    public static SceneObject Template()
    {
        // Eight in a row of a phone's box would be closer together than fingers can tell apart.
        string[][] rows = [.. ColorIDs.Chunk(UniversalAppMaster.IsIPhone() ? ColorIDs.Length / 2 : ColorIDs.Length)];
        SceneObject section = PickerBlocks.PickerSection(rows.Length * PickerBlocks.PanelRowHeight, out SceneObject content);
        DrawColorPickerControl control = section.Add(new DrawColorPickerControl
        {
            colorButtons = [.. rows.SelectMany(ids => RowOf(content, ids))],
        });
        control.colorButtons.ForEach(choice => choice.Button.OnClick(() => control.ColorButton(choice)));
        return section;
    }

    /// <summary>
    /// The row is made at once, but its buttons only while the result is enumerated. The caller's
    /// spread does that once; a second pass would add the buttons again.
    /// </summary>
    private static IEnumerable<ColorButtonData> RowOf(SceneObject content, string[] ids)
    {
        SceneObject row = content.PickerRow("Colors", height: PickerBlocks.PanelRowHeight);
        return ids.Select(id => row.ColorButton(id, ColorManager.instance.GetColor(id)));
    }

    public void ColorButton(ColorButtonData pressed)
    {
        Report("Line Color", pressed.colorID.Replace("draw_", ""));
        Pen.SetDrawingColor(pressed.color);
        ShowCurrentSetting();
    }

    protected override void ShowCurrentSetting()
    {
        if (!hasBeenOpened)
        {
            hasBeenOpened = true;
            // Done only at the first showing, so a colour chosen later outlasts closing and
            // reopening the section.
            Pen.SetDrawingColor(Theme.Current == Theme.Black ? Color.White : Color.Black);
        }

        // Opacity is chosen in another section, so it is left out of the comparison. A colour that
        // matches no button turns them all off.
        Color current = Pen.GetDrawingColor().WithAlpha(1);
        colorButtons.Select(choice => choice.Button)
            .Light(colorButtons.Find(choice => choice.color.ToHex() == current.ToHex())?.Button);
        DrawThicknessFadeControl.instance?.SetSelectedThicknessColor(current);
    }
}
