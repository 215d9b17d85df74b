/*
 * Each state says which row of choices is open, and entering it eases both rows to their heights
 * on the one clip of the box.
 */
namespace Orvalis.Drawing;

/// <summary>Which of the two rows of choices is open below a note's options.</summary>
public abstract class NotepadBoxState(NotepadBox notepad, bool showsColors, bool showsSizes) : State
{
    public override void BeginEnter()
    {
        FillClip().Play();
        FinishEnter();
    }

    public override void ForceEnter() => FillClip().Finish();

    private ClipPlayer FillClip()
    {
        ClipPlayer clip = notepad.animation;
        // An easing left over from the last state would pull the rows the other way.
        clip.Stop();
        clip.Clear();
        (LayoutElement, bool)[] rows = [(notepad.parts.ColorsRow, showsColors), (notepad.parts.SizesRow, showsSizes)];
        // Both rows are set each time: from colours to sizes, one goes to 0 and the other to
        // RowHeight.
        foreach ((LayoutElement row, bool isOpen) in rows)
        {
            clip.EaseTo(row, CanvasProperties.PreferredHeight, isOpen ? PickerBlocks.RowHeight : 0, defaultAnimationSpeed);
        }

        return clip;
    }
}

public sealed class NotepadBoxStandardState(NotepadBox notepad) : NotepadBoxState(notepad, false, false);

public sealed class NotepadBoxChoosingTextColorState(NotepadBox notepad) : NotepadBoxState(notepad, true, false);

public sealed class NotepadBoxChoosingFontSizeState(NotepadBox notepad) : NotepadBoxState(notepad, false, true);
