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
        SceneObject section = PickerBlocks.PickerSection(PickerBlocks.RowHeight, out SceneObject content);
        SceneObject row = content.PickerRow("Colors");
        DrawColorPickerControl control = section.Add(new DrawColorPickerControl
        {
            colorButtons = [.. ColorIDs.Select(id => row.ColorButton(id, ColorManager.instance.GetColor(id)))],
        });
        control.colorButtons.ForEach(choice => choice.Button.OnClick(() => control.ColorButton(choice)));
        return section;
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
            Pen.SetDrawingColor(Theme.Current == Theme.Black ? Color.White : Color.Black);
        }

        Color current = Pen.GetDrawingColor().WithAlpha(1);
        colorButtons.Select(choice => choice.Button)
            .Light(colorButtons.Find(choice => choice.color.ToHex() == current.ToHex())?.Button);
        DrawThicknessFadeControl.instance?.SetSelectedThicknessColor(current);
    }
}
