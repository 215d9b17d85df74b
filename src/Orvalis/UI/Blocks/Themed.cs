namespace Orvalis.UI;

/// <summary>Remembers how its object is coloured in each theme, so that one call recolours a whole panel.</summary>
public sealed class Themed : Component
{
    private readonly Dictionary<object, Action<string>> painters = [];

    /// <summary>Recolours everything on and below an object, active or not.</summary>
    public static void Apply(SceneObject root, string theme)
    {
        foreach (Themed themed in root.GetAllInChildren<Themed>(includeInactive: true))
        {
            ApplyToOwn(themed.Owner, theme);
        }
    }

    /// <summary>Recolours one object and nothing below it.</summary>
    public static void ApplyToOwn(SceneObject target, string theme)
    {
        foreach (Action<string> paint in target.Get<Themed>()?.painters.Values.AsEnumerable() ?? [])
        {
            paint(FixedThemeOf(target) ?? theme);
        }
    }

    /// <summary>
    /// Paints a component for the stored theme now, and again for each one applied. It replaces the component's last
    /// rule.
    /// </summary>
    public static void Follow(Component target, Action<string> paint)
    {
        target.Owner.GetOrAdd<Themed>().painters[target] = paint;
        paint(FixedThemeOf(target.Owner) ?? Theme.Current);
    }

    // A template is painted before it is hung into its place.
    protected override void OnCreate()
    {
        if (FixedThemeOf(Owner) is { } theme && theme != Theme.Current)
        {
            ApplyToOwn(Owner, theme);
        }
    }

    private static string? FixedThemeOf(SceneObject target) => target.GetInParents<FixedTheme>()?.Name;
}
