namespace Orvalis.Accounts;

/// <summary>
/// A picture of the window without its controls, which are of no use on paper. Labels, drawings, notes and what the info box says
/// stay in it.
/// </summary>
public static class CleanPicture
{
    private static readonly List<Func<IEnumerable<SceneObject?>>> Controls = [], Rows = [];

    static CleanPicture() => World.Cleared += () =>
    {
        Controls.Clear();
        Rows.Clear();
    };

    /// <summary>For a feature's set-up. They are asked for anew at each picture, and may be absent.</summary>
    public static void LeaveOut(Func<IEnumerable<SceneObject?>> controls) => Controls.Add(controls);

    /// <summary>As <see cref="LeaveOut"/>, for parts of a column that closes up without them.</summary>
    public static void LeaveOutRows(Func<IEnumerable<SceneObject?>> rows) => Rows.Add(rows);

    /// <summary>The controls are invisible for one frame, and nothing moves.</summary>
    public static IEnumerator Take(Action<Screenshot> taken)
    {
        // Begun at the very end of a frame, so that the next one is drawn whole with the controls gone.
        yield return Wait.EndOfFrame;
        SceneObject[] rows = All(Rows);
        (CanvasGroup Look, float Alpha)[] looks =
            [.. All(Controls).Concat(rows).Select(control => control.GetOrAdd<CanvasGroup>()).Select(look => (look, look.Alpha))];
        Array.ForEach(looks, control => control.Look.Alpha = 0);
        CloseUp(rows, true);
        try
        {
            yield return Wait.EndOfFrame;
            taken(Screenshot.Take());
        }
        finally
        {
            Array.ForEach(looks, control => control.Look.Alpha = control.Alpha);
            CloseUp(rows, false);
        }
    }

    private static SceneObject[] All(List<Func<IEnumerable<SceneObject?>>> parts) =>
        [.. parts.SelectMany(each => each()).OfType<SceneObject>()];

    private static void CloseUp(SceneObject[] rows, bool isWithoutThem)
    {
        foreach (SceneObject row in rows)
        {
            row.GetOrAdd<LayoutElement>().IgnoreLayout = isWithoutThem;
        }

        // At once, or whoever keeps clear of the column would follow it for a frame.
        foreach (SceneObject column in rows.Select(row => row.Parent!).Distinct())
        {
            column.Rect.LayOutNow();
        }
    }
}
