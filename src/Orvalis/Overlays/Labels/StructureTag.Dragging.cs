using Orvalis.Views;

namespace Orvalis.Overlays;

// One finger moves a label, two change its width.
public sealed partial class StructureTag : IBeginDragHandler, IDragHandler, IEndDragHandler
{
    private const float ResizeStep = 10;

    /// <summary>In the order in which they came down.</summary>
    private readonly List<Finger> fingers = [];

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (!fingers.Exists(finger => finger.ID == pointer.PointerId))
        {
            fingers.Add(new Finger(pointer.PointerId) { X = pointer.Position.X });
        }

        fingers.ForEach(finger => finger.AppliedX = finger.X);
        Want(NormalizeScreenCoordinates(Place));
        FocusTag();
    }

    public void OnDrag(PointerEvent pointer)
    {
        fingers.Find(finger => finger.ID == pointer.PointerId)?.X = pointer.Position.X;
        if (fingers.Count == 1)
        {
            Place = TagArea.Current.Inside(Place + pointer.Delta / ScalingManager.ScaleFactor, Size);
            Want(NormalizeScreenCoordinates(Place));
            UpdateDisplay();
        }
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        FollowFingers();
        StructureTagManager.instance.DetermineObscuredStructuresWithTags();
        ViewNavigationController.NoteAnnotation();
        fingers.RemoveAll(finger => finger.ID == pointer.PointerId);
    }

    [Promised]
    public void ResizeHorizontally() => MoveEdges(-ResizeStep, ResizeStep);

    protected override void OnUpdate() => FollowFingers();

    protected override void OnDisable() => fingers.Clear();

    private void FollowFingers()
    {
        if (fingers is not [var first, var second, ..] || (first.Way == 0 && second.Way == 0))
        {
            return;
        }

        if (first.X != second.X)
        {
            (Finger left, Finger right) = first.X < second.X ? (first, second) : (second, first);
            MoveEdges(left.Way, right.Way);
        }

        (first.AppliedX, second.AppliedX) = (first.X, second.X);
    }

    private void MoveEdges(float left, float right)
    {
        (float x, float width) = (Place.X + left, Size.X + right - left);
        if (width < StructureTagTemplate.LeastWidth && Math.Min(left, right) > 0)
        {
            x += width - StructureTagTemplate.LeastWidth;
        }

        TagArea area = TagArea.Current;
        manualWidthOverride = Math.Min(Math.Max(width, StructureTagTemplate.LeastWidth), area.Free.Width);
        Owner.Rect.Size = MeasureCard();
        Place = area.Inside(Place with { X = x }, Size);
        Want(NormalizeScreenCoordinates(Place));
        UpdateDisplay();
    }

    private sealed class Finger(int id)
    {
        public int ID => id;

        /// <summary>In pixels, which a resize takes for canvas units.</summary>
        public float X { get; set; }

        public float AppliedX { get; set; }

        public float Way => X - AppliedX;
    }
}
