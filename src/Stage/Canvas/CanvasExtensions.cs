namespace Stage.Canvas;

/// <summary>Short ways from objects and components to their rectangle, and sums on rectangles.</summary>
public static class CanvasExtensions
{
    extension(SceneObject target)
    {
        /// <summary>The object's rectangle; asking for it adds one.</summary>
        public CanvasRect Rect => target.OwnRect ?? target.Add<CanvasRect>();
    }

    extension(Component component)
    {
        /// <summary>The rectangle of the component's object; asking for it adds one.</summary>
        public CanvasRect Rect => component.Owner.Rect;
    }

    /// <summary>The smallest upright rectangle around the moved one.</summary>
    public static Rect Transformed(this Rect rect, Matrix3x2 matrix)
    {
        Vector2 centre = Vector2.Transform(rect.Center, matrix);
        Vector2 across = Vector2.Abs(new Vector2(matrix.M11, matrix.M12) * rect.Width);
        Vector2 upwards = Vector2.Abs(new Vector2(matrix.M21, matrix.M22) * rect.Height);
        return Stage.Rect.Between(centre - (across + upwards) / 2, centre + (across + upwards) / 2);
    }
}
