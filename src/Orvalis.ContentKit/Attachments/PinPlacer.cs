namespace Orvalis.ContentKit.Attachments;

/// <summary>
/// Sticks the pins of one set into the body: each foot on its surface, and each head in the open and clear of the others.
/// </summary>
internal sealed class PinPlacer(BodyMeshes meshes)
{
    /// <summary>A pin that is further from its bone is wrong. It stays where it is, for the checker to name.</summary>
    private const float FarthestFoot = 7;

    /// <summary>In radii of the head.</summary>
    private const float ShortestPin = 3.6f, HeadRoom = 1.15f, HeadSpacing = 2.5f;

    private const float LongestPin = 60;

    /// <summary>Tilt and turn in radians and the added length in radii: the short and upright first.</summary>
    private static readonly (float Tilt, float Turn, int Longer)[] Stances =
    [
        .. (from tilt in (float[])[0, 0.4f, 0.8f, 1.2f]
            from turn in Enumerable.Range(0, tilt == 0 ? 1 : 8)
            from longer in Enumerable.Range(0, 16)
            select (tilt, turn * MathF.PI / 4, longer)).OrderBy(stance => stance.longer + 3 * stance.tilt),
    ];

    public static Vector3 FootOf(Attachment place, BodyMeshes meshes)
    {
        // From a little above, or the far side of a thin bone could be the nearer.
        Vector3 above = place.Point + place.Normal * 0.7f;
        (float distance, Vector3 outwards) = meshes.SurfaceOf(place.Host ?? place.Muscle).Measure(above);
        return place.IsOnBone && MathF.Abs(distance) > FarthestFoot ? place.Point : above - outwards * distance;
    }

    /// <param name="size">Of what the pins belong to, in millimetres; small things get small pins.</param>
    /// <param name="obstacles">What the heads must stay out of, each with the box around it.</param>
    public PinSetJSON Place(IEnumerable<Attachment> places, float size, IReadOnlyList<(SceneRow Row, Bounds Box)> obstacles)
    {
        float radius = Math.Clamp(0.7f + size / 88, 0.9f, 5.5f);
        List<(Attachment Place, Vector3 Foot, Vector3 Head)> pins = [];
        foreach (Attachment place in places)
        {
            bool Meets(Sex sex) => sex == Sex.Both || place.Sex.IsIn(sex);
            bool IsInTheOpen(Vector3 head) => obstacles.All(obstacle => !Meets(obstacle.Row.Sex)
                || obstacle.Box.DistanceSquared(head) > radius * radius
                || meshes.SurfaceOf(obstacle.Row).Measure(head).Distance > HeadRoom * radius);

            Vector3 foot = FootOf(place, meshes);
            IEnumerable<Vector3> free = HeadsAbove(foot, place.Normal, radius).Where(head =>
                !pins.Exists(pin => Meets(pin.Place.Sex) && Vector3.Distance(pin.Head, head) < HeadSpacing * radius));
            Vector3 upright = foot + place.Normal * ShortestPin * radius;
            pins.Add((place, foot, free.Where(IsInTheOpen).Concat(free).Append(upright).First()));
        }

        return new PinSetJSON(Rounding.Length(radius / SceneFrame.MillimetresPerUnit),
            [.. pins.Select(pin => new PinJSON(pin.Place.PinName, InScene(pin.Foot), InScene(pin.Head), pin.Place.PatchColour))]);
    }

    private static Vector3 InScene(Vector3 point) => Rounding.Position(SceneFrame.InApplication(point));

    private static IEnumerable<Vector3> HeadsAbove(Vector3 foot, Vector3 normal, float radius)
    {
        Vector3 aside = normal.AnySquare(), ahead = Vector3.Cross(normal, aside);
        return Stances.Where(stance => (ShortestPin + stance.Longer) * radius <= LongestPin).Select(stance =>
            foot + (ShortestPin + stance.Longer) * radius * (normal * MathF.Cos(stance.Tilt)
                + (aside * MathF.Cos(stance.Turn) + ahead * MathF.Sin(stance.Turn)) * MathF.Sin(stance.Tilt)));
    }
}
