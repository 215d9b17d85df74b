namespace Stage.Canvas;

public sealed partial class CanvasRect
{
    /// <summary>From local units to screen pixels, whose origin is the lower left corner.</summary>
    public Matrix3x2 ToScreen
    {
        get
        {
            if (ownCanvas is not null)
            {
                return Matrix3x2.CreateTranslation(Pivot * Size) * Matrix3x2.CreateScale(ownCanvas.ScaleFactor);
            }

            return ParentRect is { } parent ? ToParent(parent.LocalRect) * parent.ToScreen : ToParent(default);
        }
    }

    /// <summary>The pivot, in screen pixels.</summary>
    public Vector2 ScreenPosition
    {
        get => ToScreen.Translation;
        set => PositionInParent = ParentRect?.ScreenToLocal(value) ?? value;
    }

    /// <summary>The smallest upright rectangle around it, in screen pixels.</summary>
    public Rect ScreenRect => LocalRect.Transformed(ToScreen);

    public Vector2 LocalToScreen(Vector2 point) => Vector2.Transform(point, ToScreen);

    /// <summary>Gives the pivot for a rectangle that is scaled to nothing.</summary>
    public Vector2 ScreenToLocal(Vector2 pixel) =>
        Matrix3x2.Invert(ToScreen, out Matrix3x2 inverse) ? Vector2.Transform(pixel, inverse) : default;

    /// <summary>By the rectangle alone; <see cref="HitTest"/> also knows of masks and of what lies on top.</summary>
    public bool ContainsScreenPoint(Vector2 pixel) =>
        Matrix3x2.Invert(ToScreen, out Matrix3x2 inverse) && LocalRect.Contains(Vector2.Transform(pixel, inverse));

    /// <summary>A turn about x or y is seen from the front, so it squeezes.</summary>
    internal Matrix3x2 ToParent(Rect parent)
    {
        Matrix3x2 placement = Matrix3x2.CreateScale(Owner.LocalScale.X, Owner.LocalScale.Y);
        if (!Owner.LocalRotation.IsIdentity)
        {
            Matrix4x4 turn = Matrix4x4.CreateFromQuaternion(Owner.LocalRotation);
            placement *= new Matrix3x2(turn.M11, turn.M12, turn.M21, turn.M22, 0, 0);
        }

        placement.Translation = AnchorPoint(parent) + AnchoredPosition;
        return placement;
    }

    /// <summary>Gives the step that brings it back to where it shows now, after a change of parent.</summary>
    internal Action RememberPlace()
    {
        (Vector2 position, Vector2 size, float? oldScale) = (ScreenPosition, Size, Canvas?.ScaleFactor);
        return () =>
        {
            float ratio = oldScale / Canvas?.ScaleFactor ?? 1;
            Owner.LocalScale *= new Vector3(ratio, ratio, 1);
            Size = size;
            ScreenPosition = position;
        };
    }
}
