using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

// A phone's window is far from the square for which views are framed. So the lens takes in more or less than they ask for.
public sealed partial class RoomForBody
{
    /// <summary>From head to feet, also where the body lies. What is shorter is a part of it.</summary>
    private const float LeastFigureHeight = 8;

    /// <summary>Who sees this much of a whole figure is to see all of it. Who sees less looks at some part.</summary>
    private const float LeastShareOfFigure = 0.6f;

    /// <summary>Of the room, for a whole figure.</summary>
    private const float FigureShare = 0.96f;

    /// <summary>Of a standing figure's height.</summary>
    private const float HalfHeadWidth = 0.06f;

    /// <summary>Of the room on an upright phone, for the selection with which a view opens.</summary>
    private const float MostOfRoom = 0.75f;

    private static Bounds? All =>
        KestruneSceneManager.instance.GetLatestSceneParent()?.Owner is { } scene ? Framing.BoundsOf([scene]) : null;

    private void Fit(FreeArea area, float? kept, bool isPlaceNoted, SceneObject? selection)
    {
        spread = kept ?? 1;
        wayIn = Vector2.Zero;
        if (!UniversalAppMaster.IsIPhone() || All is not { } body || Framing.OnScreen(body) is not { } all)
        {
            return;
        }

        Vector2 size = OnArrival(all).Size;
        bool isFigure = body.Size.Y >= LeastFigureHeight
            && (area with { BesideCard = null }).ShareTaken(size) * LeastShareOfFigure <= 1;
        area = isFigure && size.Y > size.X ? WithoutNavigation(area) : area;

        // Who turns the phone has not asked for the selection just now, and goes on seeing the whole body.
        SceneObject? aim = isViewNew || !isFigure ? selection : null;
        if (kept is null && !isPlaceNoted)
        {
            float forFigure = isFigure ? area.ShareTaken(size) / FigureShare : 1;
            spread = aim is not null ? SpreadFor(aim, area) : SpreadForAll(area, OnArrival(all), forFigure);
        }

        if (aim is null && (isFigure || InfoBox.LiesOverBody))
        {
            wayIn = Vector2.Round(area.WayIn(OnArrival(all)));
        }
    }

    // On a phone on its side, the head of who stands far to the left would be behind the buttons for back and forward,
    // which grow to their full width there.
    private static FreeArea WithoutNavigation(FreeArea area)
    {
        Rect between = area.Between;
        return !InfoBox.LiesOverBody && InfoBoxPositioner.PhoneNavigation?.Owner.Rect.ScreenRect is { } bar
            && bar.X + PhoneViewNavigationController.m_largeWidth * ScalingManager.ScaleFactor > area.Rect.Center.X - HalfHeadWidth * between.Height
                ? area with { Between = Rect.Between(between.Min, between.Max with { Y = MathF.Min(between.Max.Y, bar.Y) }) }
                : area;
    }

    // An upright phone shows more than a view was framed for, but under a box that opens with the view, or lying on its table, a
    // whole body must be smaller. On its side a phone has no bars above and below the body, which leaves it more height.
    private static float SpreadForAll(FreeArea area, Rect all, float forFigure) =>
        MathF.Max(forFigure, InfoBox.LiesOverBody ? area.TimesTooLarge(all) : LeastSpread);

    // A structure that was found is seen from so near that it fills a wide window; an upright phone would cut it off.
    private static float SpreadFor(SceneObject selection, FreeArea area) =>
        InfoBox.LiesOverBody && OnScreen(selection) is { } seen
            ? Math.Clamp(area.ShareTaken(seen.Size * Orbit.LensSpread) / MostOfRoom, 1, MostSpread)
            : 1;
}
