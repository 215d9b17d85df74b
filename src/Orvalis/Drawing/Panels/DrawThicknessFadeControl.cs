/*
 * Sets the pen's line width and opacity from two rows of buttons, each of which carries its value
 * in a FloatButtonData. A press writes that value to the pen and lights the button, and on opening
 * the pen's values are matched back to buttons. The dots' colour comes from outside:
 * DrawColorPickerControl passes it in whenever it shows its own setting.
 */
namespace Orvalis.Drawing;

/// <summary>Width and opacity of the line, each shown as dots of the drawing colour.</summary>
public sealed class DrawThicknessFadeControl : DrawSection<DrawThicknessFadeControl>
{
    /// <summary>An alpha is stored as one byte.</summary>
    private const float SameAlpha = 1f / 255;

    public required List<AnimatedButton> thicknessButtons { get; init; }

    public required List<AnimatedButton> fadeButtons { get; init; }

    protected override bool ShouldBeOpen => IsDrawingLines;

    public static SceneObject Template()
    {
        SceneObject section = PickerBlocks.PickerSection(2 * PickerBlocks.PanelRowHeight, out SceneObject content);
        SceneObject widths = content.PickerRow("Widths", "label_line_width", PickerBlocks.PanelRowHeight);
        SceneObject fades = content.PickerRow("Opacities", "label_opacity", PickerBlocks.PanelRowHeight);
        // The dot is wider than the line it stands for: 18 gives 23.4 plus Space.Tight. Black
        // holds only until SetSelectedThicknessColor is called.
        AnimatedButton Width(string id, float pixels) => widths.ValueButton(id, pixels, Space.Tight + 1.3f * pixels, Color.Black);
        AnimatedButton Fade(string id, float alpha) => fades.ValueButton(id, alpha, Sizes.SmallIcon, Color.Black);

        DrawThicknessFadeControl control = section.Add(new DrawThicknessFadeControl
        {
            thicknessButtons =
                [Width("Fine", 3), Width("Thin", 8), Width("Medium", 18), Width("Thick", DrawSettingsData.WidestLine)],
            fadeButtons = [Fade("25%", 0.25f), Fade("50%", 0.5f), Fade("75%", 0.75f), Fade("100%", 1)],
        });
        control.thicknessButtons.ForEach(button => button.OnClick(() => control.ThicknessButton(button)));
        control.fadeButtons.ForEach(button => button.OnClick(() => control.FadeButton(button)));
        return section;
    }

    public void ThicknessButton(AnimatedButton pressed)
    {
        Report("Line Thickness", pressed.Data().floatButtonID);
        Pen.SetDrawingThickness(pressed.Data().floatVal);
        thicknessButtons.Light(pressed);
    }

    public void FadeButton(AnimatedButton pressed)
    {
        Report("Line Opacity", pressed.Data().floatButtonID);
        Pen.SetDrawingAlpha(pressed.Data().floatVal);
        fadeButtons.Light(pressed);
    }

    /// <summary>
    /// Each opacity dot keeps its own button's alpha, so the row goes on showing its four steps
    /// whatever alpha comes in.
    /// </summary>
    public void SetSelectedThicknessColor(Color color)
    {
        thicknessButtons.ForEach(button => button.GetDot().Color = color);
        fadeButtons.ForEach(button => button.GetDot().Color = color.WithAlpha(button.Data().floatVal));
    }

    protected override void ShowCurrentSetting()
    {
        AnimatedButton? width = thicknessButtons.Find(button => button.Data().floatVal == Pen.GetDrawingThickness());
        // Some width must always be lit, so an unknown one is replaced by the second button's, 8,
        // and written to the pen to make both agree.
        if (width is null)
        {
            Log.Error("Did not find a Drawing Thickness button with a matching thikcness to: "
                + Numbers.Format(Pen.GetDrawingThickness()));
            width = thicknessButtons[1];
            Pen.SetDrawingThickness(width.Data().floatVal);
        }

        thicknessButtons.Light(width);
        // A stored byte seldom gives back the exact fraction: 0.5 may return as 128 / 255, about
        // 0.502, which is within the tolerance of about 0.004. With no match all opacity buttons
        // go off, and the pen's alpha is left alone.
        fadeButtons.Light(fadeButtons.Find(button => Math.Abs(button.Data().floatVal - Pen.GetDrawingAlpha()) <= SameAlpha));
    }
}
