using Orvalis.AR;
using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

// Asks the scene where things show.
public readonly partial record struct Asked
{
    /// <summary>Who sees this much of all that is drawn on a phone is to see all of it. Who sees less looks at some part.</summary>
    private const float LeastShareOfView = 0.55f;

    /// <summary>Of the window's height: so much around a spot is kept in sight.</summary>
    private const float SpotReach = 0.02f;

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    /// <param name="thing">The selected structure, or the name of a landmark.</param>
    /// <param name="tapped">In the world.</param>
    /// <param name="now">Where the body stands at this moment.</param>
    public static Asked Measure(Hold hold, object? thing, Vector3? tapped, BodyPlace now)
    {
        using var rest = BodyAtRest.Begin();
        Rect? Measured(Rect? seen) => seen is { } rect ? now.Shown(rect) : null;
        Rect? spot = Around(tapped, now);
        Rect? thingBox = thing switch
        {
            null => null,

            // Who hides what is selected still looks at its place.
            SceneObject structure => Measured(Framing.Outline([structure]) ?? Framing.Outline([structure], alsoHidden: true)),

            // A landmark is only paint. The camera has been sent to one that was searched for.
            _ => spot ?? Measured(RoomClaim.First(claim => claim.SpotBounds) is { } region ? Framing.OnScreen(region) : null)
                ?? Around(Orbit.Owner.Parent!.PointToWorld(Orbit.PivotPosition), now),
        };
        SceneObject? exhibit = RoomClaim.First(claim => claim.Exhibit);
        SceneObject? subject = exhibit
            ?? KestruneSceneManager.instance.GetStructureByID(ViewSettings.GetStringValue(ViewSettings.NAMED_AFTER_STRUCTURE));
        SceneObject? scene = subject ?? KestruneSceneManager.instance.GetLatestSceneParent()?.Owner;
        Rect? view = scene is null ? null : Measured(Framing.Outline([scene]));
        float longSide = LongSideOf(view);
        if (view is { } present && hold == Hold.Nothing && AnimatedSceneController.instance.IsPresent())
        {
            // A movement that is framed anew, for a turned phone or by a reset, also keeps the room with which it was opened.
            using AnimatedSceneController.FramedMoment moment = AnimatedSceneController.AtFramedMoment();
            Rect opened = Measured(Framing.Outline([scene!])) ?? present;
            (view, longSide) = (present.Including(opened), MathF.Min(longSide, LongSideOf(opened)));
        }

        Vector2 all = view?.Size ?? default;
        float frame = Framing.SideOfFrame;

        // A quiz asks for what its view is framed for.
        bool isWhole = UniversalAppMaster.IsIPhone() && RoomClaim.First(claim => claim.Task) is null
            && view is not null && longSide * LeastShareOfView <= frame;
        if (view is { } drawn && subject is null && !isWhole)
        {
            view = FreeArea.Common(drawn, Rect.Between(new Vector2(-frame / 2), new Vector2(frame / 2)));
        }

        return new Asked(hold, view, thingBox, spot)
        {
            IsWhole = isWhole,
            IsAlone = isWhole && Framing.AreFew(scene!),
            Drawn = all,
            Points = hold != Hold.Nothing && thing is SceneObject lookedAt
                ? [.. Framing.PointsOn(lookedAt).Select(pixel => (pixel - now.Target) * now.Spread)]
                : [],
            IsExhibit = exhibit is not null,
        };
    }

    private static float LongSideOf(Rect? area) => area is { Size: var size } ? MathF.Max(size.X, size.Y) : 0;

    public static Rect? Around(Vector3? point, BodyPlace now)
    {
        if (point is not { } place)
        {
            return null;
        }

        Vector2 pixel = Orbit.mainCamera.WorldToScreenPoint(place).AsVector2(), reach = new(SpotReach * Screen.Height);
        Rect shown = now.Shown(Rect.Between(pixel, pixel));
        return Rect.Between(shown.Min - reach, shown.Max + reach);
    }
}
