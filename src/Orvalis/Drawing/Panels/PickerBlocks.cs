using Orvalis.InfoPanel;

namespace Orvalis.Drawing;

/// <summary>The rows of choices that the drawing panel and the notes are made of.</summary>
internal static class PickerBlocks
{
    public const float RowHeight = 84;

    /// <summary>Of the drawing panel, which has a row more on a phone and little height for it.</summary>
    public static float PanelRowHeight => UniversalAppMaster.IsIPhone() ? Sizes.Pressable + 2 * Space.Hair + Sizes.Line : RowHeight;

    private const float LabelWidth = 190;

    /// <summary>A row with a line above it. Its label is left out where the box is narrow.</summary>
    public static SceneObject PickerRow(this SceneObject content, string name, string? labelID = null, float height = RowHeight)
    {
        content.Divider();
        float margin = Math.Min(Space.Tight, (height - Sizes.Line - Sizes.Pressable) / 2);
        SceneObject row = content.FilledRow(name, Space.Hair, new Edges(Space.Tight, margin)).Sized(height: height - Sizes.Line);
        if (labelID is not null && UniversalAppMaster.IsIPad())
        {
            row.Row("Label", padding: new Edges(Space.Medium, 0)).Sized(LabelWidth)
                .Label(labelID, TextStyle.Caption with { Alignment = Alignment.MiddleLeft, Wraps = true }, Tone.Ink);
        }

        return row;
    }

    public static SceneObject PickerSection(float height, out SceneObject content)
    {
        SceneObject section = SectionBlocks.Section(height);
        content = section.SectionContent();
        return section;
    }

    /// <summary>One of several, of which exactly one is on.</summary>
    public static AnimatedButton AsChoice(this AnimatedButton button)
    {
        button.AsSwitch().ShareWidth().onceOnStaysOn = true;
        return button;
    }

    /// <summary>A choice that shows a round dot.</summary>
    public static AnimatedButton DotButton(this SceneObject row, string name, float size, Color color)
    {
        SceneObject button = row.Row(name, alignment: Alignment.MiddleCenter);
        button.Dot(size, color);
        return button.MakeButton().AsChoice();
    }

    /// <summary>With a hairline, so that white shows on white and black on black.</summary>
    public static Image Dot(this SceneObject parent, float size, Color color)
    {
        Image dot = parent.Box("Dot").Sized(size, size).Add(new Image
        {
            Color = color,
            Radii = CornerRadii.Full,
            BorderWidth = Sizes.Line,
            CatchesPointer = false,
        });
        Themed.Follow(dot, theme => dot.BorderColor = Tone.Quiet.ColorFor(theme).WithAlpha(0.5f));
        return dot;
    }

    public static Image GetDot(this Component button) =>
        button.Owner.GetAllInChildren<Image>(true).Last(image => image.Owner.Name == "Dot");

    public static AnimatedButton ValueButton(this SceneObject row, string id, float value, float dotSize, Color color) =>
        row.DotButton(id, dotSize, color).Owner.Add(new FloatButtonData { floatVal = value, floatButtonID = id }).Owner
            .Require<AnimatedButton>();

    public static ColorButtonData ColorButton(this SceneObject row, string colorID, Color color) =>
        row.DotButton(colorID, Sizes.SmallIcon + Space.Hair, color)
            .Owner.Add(new ColorButtonData { color = color, colorID = colorID });

    public static FloatButtonData Data(this AnimatedButton button) => button.Owner.Require<FloatButtonData>();

    /// <summary>Turns the chosen one on and all others off.</summary>
    public static void Light(this IEnumerable<AnimatedButton> buttons, AnimatedButton? chosen)
    {
        foreach (AnimatedButton button in buttons.Where(button => button.IsOn() != (button == chosen)))
        {
            (button == chosen ? (Action<bool, bool>)button.TurnOn : button.TurnOff)(false, false);
        }
    }
}
