using Orvalis.InfoPanel;

namespace Orvalis.Drawing;

// Beside the steps of a tour a phone has no room for the body and a note, which waits at the edge with nothing but its title.
public partial class NotepadBox
{
    /// <summary>As it is when it is open; none while it is.</summary>
    private (Vector2 Size, Vector2 Place)? unfolded;

    public bool IsFolded => unfolded is not null;

    private SceneObject[] Contents => [parts.OptionsRow, parts.ColorsRow.Owner, parts.SizesRow.Owner, parts.Page.View.Owner, parts.Resize.Owner];

    /// <summary>At the lower edge, beside an info box that reaches down to there. It may be asked for in every frame.</summary>
    public void Fold()
    {
        if (!IsFolded)
        {
            unfolded = (Owner.Rect.Size, Place);
            ClosePickers();
            Array.ForEach(Contents, part => part.SetActive(false));
        }

        float end = IsUpright ? FreeArea.Max.X : InfoBoxPositioner.instance?.GetInfoBoxLeftmostEdgePosition() ?? FreeArea.Max.X;
        Owner.Rect.Size = new Vector2(parts.Resize.minWidth, Sizes.HeaderHeight);
        Owner.Rect.AnchoredPosition = new Vector2(end - Space.Small - Owner.Rect.Width, FreeArea.Y);
    }

    /// <summary>Over the body, for as long as it is read.</summary>
    public void Unfold()
    {
        if (unfolded is not var (size, place))
        {
            return;
        }

        unfolded = null;
        Array.ForEach(Contents, part => part.SetActive(true));
        (Owner.Rect.Size, Owner.Rect.AnchoredPosition) = (size, place);
        StandOffSteps();
    }

    /// <summary>Beside or below the info box of a tour.</summary>
    public void StandOffSteps()
    {
        KeepOnScreen();
        if (IsUpright)
        {
            StandBelowBody();
        }
        else if (InfoBoxPositioner.instance is { } box)
        {
            KeepLeftOf(box.GetInfoBoxLeftmostEdgePosition());
        }
    }
}
