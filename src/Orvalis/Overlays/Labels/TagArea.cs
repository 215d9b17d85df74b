using Orvalis.InfoPanel;
using Orvalis.Search;

namespace Orvalis.Overlays;

/// <summary>
/// The screen and the margins that labels keep to it, in canvas units. A label's place is its lower left corner.
/// </summary>
public readonly record struct TagArea(Vector2 Screen, Edges Margins)
{
    public static TagArea Current
    {
        get
        {
            var screen = new Vector2(ScalingManager.ScaledScreenWidth, ScalingManager.ScaledScreenHeight);
            return UniversalAppMaster.IsIPhone() && OrientationManager.IsLandscape
                ? new(screen, new Edges(SetCanvasBounds.instance.Left(), 0, InfoBoxMargins.Right, 0))
                : new(screen, new Edges(OpenTray, InfoBoxMargins.Top, 0, InfoBoxMargins.Bottom));
        }
    }

    /// <summary>What it covers of the window's left side. On a phone it comes only for a moment, over everything.</summary>
    public static float OpenTray => UniversalAppMaster.IsIPad() && SystemsTray.instance is { } tray
        ? Math.Max(0, tray.Owner.Rect.AnchoredPosition.X + tray.Owner.Rect.Width) : 0;

    public Rect Free => Rect.Between(new Vector2(Margins.Left, Margins.Bottom), Screen - new Vector2(Margins.Right, Margins.Top));

    public Vector2 FractionsOf(Vector2 place, Vector2 size)
    {
        (Vector2 way, Vector2 range) = (place - Free.Min, Free.Size - size);
        return new Vector2(range.X == 0 ? 0 : way.X / range.X, range.Y == 0 ? 0 : way.Y / range.Y);
    }

    public Vector2 PlaceAt(Vector2 fractions, Vector2 size) => Free.Min + fractions * (Free.Size - size);

    /// <summary>What is too large rests at the right and upper limits.</summary>
    public Vector2 Inside(Vector2 place, Vector2 size) => Vector2.Min(Vector2.Max(place, Free.Min), Free.Max - size);
}
