namespace Orvalis.Bench.Soak;

/// <summary>Chooses points of the window. It knows no screen by name: whatever takes pointer events is a control.</summary>
internal sealed class Aim(Random random)
{
    private const int Tries = 12;

    public Vector2 Anywhere() => Within(new Rect(0, 0, Screen.Width, Screen.Height));

    /// <summary>A drag may end outside the window.</summary>
    public Vector2 AnywhereOrBeyond() => Within(new Rect(-100, -100, Screen.Width + 200, Screen.Height + 200));

    public Vector2 Near(Vector2 point, float reach) => Within(new Rect(point.X - reach, point.Y - reach, 2 * reach, 2 * reach));

    /// <summary>The model, a control or any place.</summary>
    public Vector2 Something() => random.Next(5) switch
    {
        0 => Anywhere(),
        1 or 2 => Model(),
        _ => Control(),
    };

    /// <summary>The middle of a structure that is showing and that no panel covers; failing that, any place.</summary>
    public Vector2 Model()
    {
        Camera camera = ObjectInspectionCamera.instance.mainCamera;
        MeshRenderer[] shown =
        [
            .. KestruneSceneManager.instance.GetAllRenderers()
                .Where(renderer => renderer.IsRunning && (camera.CullingMask >> renderer.Owner.Layer & 1) == 1),
        ];
        random.Shuffle(shown);
        return shown.Take(Tries).Select(renderer => camera.WorldToScreenPoint(renderer.Bounds.Center).AsVector2())
            .Where(point => IsInWindow(point) && HitTest.TopmostAt(point) is null).Append(Anywhere()).First();
    }

    /// <summary>A point at which a control can be reached, disabled ones included; failing that, any place.</summary>
    public Vector2 Control()
    {
        SceneObject[] controls =
        [
            .. World.FindAll<CanvasRoot>().SelectMany(canvas => canvas.Owner.GetAllInChildren<Component>())
                .Where(part => part is IPointerDownHandler or IPointerClickHandler or IDragHandler or IScrollHandler)
                .Select(part => part.Owner).Distinct(),
        ];
        random.Shuffle(controls);
        foreach (SceneObject control in controls)
        {
            Vector2 point = Within(control.Rect.ScreenRect);
            if (IsInWindow(point) && HitTest.TopmostAt(point) is { } hit && Ancestry(hit.Owner).Contains(control))
            {
                return point;
            }
        }

        return Anywhere();
    }

    /// <summary>The point and what of the interface lies there, for whoever reads the last actions.</summary>
    public static string Describe(Vector2 point)
    {
        IEnumerable<string> names = Ancestry(HitTest.TopmostAt(point)?.Owner).Take(3).Select(found => found.Name).Reverse();
        return $"{point.X:F0},{point.Y:F0} {string.Join('/', names)}".TrimEnd();
    }

    private static IEnumerable<SceneObject> Ancestry(SceneObject? start)
    {
        for (SceneObject? found = start; found is not null; found = found.Parent)
        {
            yield return found;
        }
    }

    private static bool IsInWindow(Vector2 point) => new Rect(0, 0, Screen.Width, Screen.Height).Contains(point);

    private Vector2 Within(Rect area) =>
        new(MathF.Round(area.X + random.NextSingle() * area.Width), MathF.Round(area.Y + random.NextSingle() * area.Height));
}
