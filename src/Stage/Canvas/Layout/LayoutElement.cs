namespace Stage.Canvas;

/// <summary>
/// Tells groups and fitters how large its object wants to be. A negative value leaves that to the object's content.
/// </summary>
public sealed class LayoutElement : CanvasComponent
{
    public const float Unset = -1;

    public float MinWidth
    {
        get;
        set => SetLayout(ref field, value);
    } = Unset;

    public float MinHeight
    {
        get;
        set => SetLayout(ref field, value);
    } = Unset;

    public float PreferredWidth
    {
        get;
        set => SetLayout(ref field, value);
    } = Unset;

    public float PreferredHeight
    {
        get;
        set => SetLayout(ref field, value);
    } = Unset;

    public float FlexibleWidth
    {
        get;
        set => SetLayout(ref field, value);
    } = Unset;

    public float FlexibleHeight
    {
        get;
        set => SetLayout(ref field, value);
    } = Unset;

    /// <summary>The parent's group neither places the object nor leaves room for it.</summary>
    public bool IgnoreLayout
    {
        get;
        set => SetLayout(ref field, value);
    }

    internal LayoutSize Override(LayoutSize content, Axis axis) => axis == Axis.Horizontal
        ? new(Or(MinWidth, content.Min), Or(PreferredWidth, content.Preferred), Or(FlexibleWidth, content.Flexible))
        : new(Or(MinHeight, content.Min), Or(PreferredHeight, content.Preferred), Or(FlexibleHeight, content.Flexible));

    private static float Or(float own, float content) => own >= 0 ? own : content;
}
