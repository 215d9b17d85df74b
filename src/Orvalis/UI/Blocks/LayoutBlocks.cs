namespace Orvalis.UI;

/// <summary>
/// The building blocks that arrange: each adds a child to the object that it is called on, or sizes that object.
/// </summary>
public static class LayoutBlocks
{
    /// <summary>What a scrollbar takes at a list's edge, wider than its handle so that a finger finds it.</summary>
    public const float ScrollbarGutter = Space.Medium;

    /// <summary>An empty rectangle. Without a parent it is the top of a template.</summary>
    public static SceneObject Box(this SceneObject? parent, string name) => new SceneObject(name, parent).Rect.Owner;

    /// <summary>Children side by side at the sizes they ask for, centred in height.</summary>
    public static SceneObject Row(this SceneObject? parent, string name, float spacing = 0, Edges padding = default,
        Alignment alignment = Alignment.MiddleLeft) =>
        parent.Box(name).Add(new RowLayout { Spacing = spacing, Padding = padding, ChildAlignment = alignment }).Owner;

    /// <summary>A row whose children fill it in both directions, unless they are sized.</summary>
    public static SceneObject FilledRow(this SceneObject? parent, string name, float spacing = 0, Edges padding = default) =>
        parent.Box(name).Add(new RowLayout { Spacing = spacing, Padding = padding, ExpandsWidth = true, ExpandsHeight = true })
            .Owner.Grow(height: 0);

    /// <summary>Children below each other, each as wide as the column.</summary>
    public static SceneObject Column(this SceneObject? parent, string name, float spacing = 0, Edges padding = default) =>
        parent.Box(name).Add(new ColumnLayout { Spacing = spacing, Padding = padding, ExpandsWidth = true }).Owner;

    /// <summary>Takes up the spare room of a row or column.</summary>
    public static SceneObject Spacer(this SceneObject parent) =>
        parent.Get<RowLayout>() is null ? parent.Box("Spacer").Grow(0, 1) : parent.Box("Spacer").Grow();

    /// <summary>A line across a column, or an upright one in a row.</summary>
    public static KestruneImageCS Divider(this SceneObject parent, Tone? tone = null, string name = "Divider")
    {
        SceneObject line = parent.Box(name);
        line = parent.Get<RowLayout>() is null
            ? line.Sized(height: Sizes.Line).Grow()
            : line.Sized(width: Sizes.Line).Grow(height: 1);
        return line.Fill(tone ?? Tone.Line);
    }

    /// <summary>Fixes a size, for the group that the object stands in and for its own rectangle.</summary>
    public static SceneObject Sized(this SceneObject target, float? width = null, float? height = null)
    {
        LayoutElement element = target.GetOrAdd<LayoutElement>();
        if (width is { } across)
        {
            (element.MinWidth, element.PreferredWidth, element.FlexibleWidth, target.Rect.Width) = (across, across, 0, across);
        }

        if (height is { } down)
        {
            (element.MinHeight, element.PreferredHeight, element.FlexibleHeight, target.Rect.Height) = (down, down, 0, down);
        }

        return target;
    }

    /// <summary>Lets it take spare room by weight: in width when nothing is said, else along the axes named.</summary>
    public static SceneObject Grow(this SceneObject target, float? width = null, float? height = null)
    {
        LayoutElement element = target.GetOrAdd<LayoutElement>();
        element.FlexibleWidth = width ?? (height is null ? 1 : element.FlexibleWidth);
        element.FlexibleHeight = height ?? element.FlexibleHeight;
        return target;
    }

    /// <summary>Siblings that all do this get equal widths, whatever their content.</summary>
    public static SceneObject ShareWidth(this SceneObject target) => target.Sized(width: 0).Grow();

    /// <summary>Takes it out of its parent's row or column; place the rectangle that this answers.</summary>
    public static CanvasRect Free(this SceneObject target)
    {
        target.GetOrAdd<LayoutElement>().IgnoreLayout = true;
        return target.Rect;
    }

    /// <summary>Makes it a strip along its parent's upper edge.</summary>
    public static SceneObject AlongTop(this SceneObject target, float height) => target.AlongEdge(1, height);

    /// <summary>Makes it a strip along its parent's lower edge.</summary>
    public static SceneObject AlongBottom(this SceneObject target, float height) => target.AlongEdge(0, height);

    /// <summary>For a column that stands in no other: it becomes as high as its content.</summary>
    public static SceneObject FitHeight(this SceneObject target) =>
        target.Add(new ContentFitter { Vertical = Fit.Preferred }).Owner;

    /// <inheritdoc cref="Sized(SceneObject, float?, float?)"/>
    public static T Sized<T>(this T target, float? width = null, float? height = null)
        where T : Component
    {
        target.Owner.Sized(width, height);
        return target;
    }

    /// <inheritdoc cref="Grow(SceneObject, float?, float?)"/>
    public static T Grow<T>(this T target, float? width = null, float? height = null)
        where T : Component
    {
        target.Owner.Grow(width, height);
        return target;
    }

    /// <inheritdoc cref="ShareWidth(SceneObject)"/>
    public static T ShareWidth<T>(this T target)
        where T : Component => target.Sized(width: 0).Grow();

    /// <summary>
    /// A list that scrolls, with a slim bar while it must. Put the rows under <c>Content.Owner</c>. It asks for the
    /// length of its content and gives way when there is less room.
    /// </summary>
    public static ScrollView ScrollList(this SceneObject? parent, string name, float spacing = 0, Edges padding = default,
        Axis axis = Axis.Vertical) => parent.ScrollList<ScrollView>(name, spacing, padding, axis);

    /// <inheritdoc cref="ScrollList"/>
    public static T ScrollList<T>(this SceneObject? parent, string name, float spacing = 0, Edges padding = default,
        Axis axis = Axis.Vertical)
        where T : ScrollView, new()
    {
        bool isVertical = axis == Axis.Vertical;
        SceneObject list = parent.Box(name);
        SceneObject viewport = list.Box("Viewport").Rect.Stretch().Owner;
        viewport.Add(new Image { Color = Color.Clear });
        viewport.Add<Mask>();

        SceneObject content =
            isVertical ? viewport.Column("Content", spacing, padding) : viewport.Row("Content", spacing, padding);
        content.Rect.Place(Vector2.UnitY, Vector2.Zero, Vector2.Zero);
        (content.Rect.AnchorMin, content.Rect.AnchorMax) =
            isVertical ? (Vector2.UnitY, Vector2.One) : (Vector2.Zero, Vector2.UnitY);
        content.Add(isVertical
            ? new ContentFitter { Vertical = Fit.Preferred }
            : new ContentFitter { Horizontal = Fit.Preferred });

        T view = list.Add(new T { Content = content.Rect, Vertical = isVertical, Horizontal = !isVertical });
        list.Add(new ContentWish(content.Rect, axis));
        AddScrollbar(view, axis);
        return view;
    }

    private static SceneObject AlongEdge(this SceneObject target, float y, float height)
    {
        target.Rect.Place(new Vector2(0, y), Vector2.Zero, new Vector2(0, height)).AnchorMax = new Vector2(1, y);
        return target;
    }

    private static void AddScrollbar(ScrollView view, Axis axis)
    {
        const float Thickness = 6;
        int across = 1 - (int)axis;
        CanvasRect track = view.Owner.Box("Scrollbar").Rect.Stretch(Space.Tight, Space.Tight, Space.Tight, Space.Tight);
        float side = axis == Axis.Vertical ? 1 : 0;
        track.AnchorMin = track.AnchorMin.WithElement(across, side);
        track.AnchorMax = track.AnchorMax.WithElement(across, side);
        track.Pivot = track.Pivot.WithElement(across, side);
        track.AnchoredPosition = Vector2.Zero;
        track.SizeOffset = track.SizeOffset.WithElement(across, ScrollbarGutter);
        track.Owner.Add(new Image { Color = Color.Clear });

        CanvasRect handle = track.Owner.Box("Handle").Rect.Stretch();
        handle.SizeOffset = Vector2.Zero.WithElement(across, Thickness - ScrollbarGutter);
        track.Owner.Add(new HandleTint(handle.Owner.Fill(Tone.Quiet, CornerRadii.Full)));
        track.Owner.Add(new Scrollbar { View = view, Handle = handle, Axis = axis });
    }
}
