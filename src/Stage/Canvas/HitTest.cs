namespace Stage.Canvas;

/// <summary>Finds what of the interface lies under a point of the screen.</summary>
public static class HitTest
{
    /// <summary>The frontmost graphic that catches the pointer there; the point is in pixels from the lower left.</summary>
    public static Graphic? TopmostAt(Vector2 screenPoint)
    {
        CanvasRoot[] canvases = CanvasRoot.InOrder();
        for (int i = canvases.Length - 1; i >= 0; i--)
        {
            CanvasRect rect = canvases[i].Rect;
            if (Search(rect, rect.ScreenToLocal(screenPoint)) is { } found)
            {
                return found;
            }
        }

        return null;
    }

    private static Graphic? Search(CanvasRect rect, Vector2 point)
    {
        if (rect.Working<CanvasGroup>() is { BlocksPointer: false })
        {
            return null;
        }

        Rect area = rect.LocalRect;
        bool reachesChildren = rect.Working<Mask>()?.Radii.Contains(area, point) ?? true;
        for (int i = rect.Owner.Children.Count - 1; reachesChildren && i >= 0; i--)
        {
            if (rect.ShownChild(i) is { } child
                && Matrix3x2.Invert(child.ToParent(area), out Matrix3x2 toChild)
                && Search(child, Vector2.Transform(point, toChild)) is { } found)
            {
                return found;
            }
        }

        return area.Contains(point)
            ? rect.Owner.Components.OfType<Graphic>().LastOrDefault(graphic => graphic is { Enabled: true, CatchesPointer: true })
            : null;
    }
}
