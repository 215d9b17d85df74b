namespace Orvalis.Overlays;

// New labels take the free places in their order, which need not be that of their structures. Those that nobody has dragged
// exchange them if lines would cross. That happens only when one is added: labels do not jump while the body turns.
public sealed partial class StructureTagManager
{
    private bool isNewInColumn;

    private void Untangle()
    {
        StructureTag[] own =
        [
            .. Tags.Where(tag => tag.Owner.IsActive
                && (tag.IsInColumn ?? Math.Abs(tag.Place.X - GetDefaultTagPosition(tag).X) < 1)),
        ];
        if (isNewInColumn && own.Length > 1)
        {
            Vector2[] before = Array.ConvertAll(own, tag => tag.Place);
            int[] order = TagOrder.Untangled(own.Length, order => PathsIn(order, own, before));
            PathsIn(order, own, before);
            Array.ForEach(own, tag => tag.UpdateDisplay());
        }

        isNewInColumn = false;
    }

    /// <summary>Puts them there.</summary>
    private Vector2[][] PathsIn(int[] order, StructureTag[] own, Vector2[] before)
    {
        bool isUnchanged = order.SequenceEqual(order.Order());
        TagArea area = TagArea.Current;
        List<Rect> taken = TakenBesides(own);
        foreach (int index in order)
        {
            StructureTag tag = own[index];
            Vector2 size = tag.Card.Size;
            tag.Place = isUnchanged
                ? before[index] : area.Inside(columns.FreePlace(area, GetDefaultTagPosition(tag), size, taken), size);
            taken.Add(tag.Card);
        }

        return Array.ConvertAll(own, tag => TagLeaderLine.PathFrom(tag.GetLeaderLineAttachmentPoint(), tag.leaderLine.Target));
    }
}
