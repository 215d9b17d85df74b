using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.Overlays;

// Where something else stands out before, behind or right beside a dot, one reads the label as the name of that. So the dot goes to
// where its structure shows by itself: a little aside if that will do, and else to another part of what shows.
public sealed partial class StructureTagManager
{
    /// <summary>In canvas units, from the middle of a dot to whatever else stands out.</summary>
    private const float EnoughRoom = 16;

    /// <inheritdoc cref="RoomiestNear"/>
    private const float GoodRoom = 1.75f * EnoughRoom;

    /// <summary>In canvas units, between the places that are compared around a dot.</summary>
    private const float StepAside = 8;

    private const int StepsAside = 5, PlacesOnRing = 12;

    /// <summary>One label tries no more spots than each of so many does: it only has to find the part that shows best.</summary>
    private const int LeastSharing = 3;

    /// <summary>Of a structure, besides the first one; many labels at once have to share them, too.</summary>
    private const int PartsToTry = 9;

    private static readonly Vector2[] Ring =
    [
        Vector2.Zero,
        .. Enumerable.Range(0, PlacesOnRing).Select(place =>
            EnoughRoom * Vector2.Transform(Vector2.UnitX, Matrix3x2.CreateRotation(place * MathF.Tau / PlacesOnRing))),
    ];

    /// <summary>From the middle outwards.</summary>
    private static readonly Vector2[] Aside =
    [
        .. (from x in Enumerable.Range(-StepsAside, 2 * StepsAside + 1)
            from y in Enumerable.Range(-StepsAside, 2 * StepsAside + 1)
            select StepAside * new Vector2(x, y)).OrderBy(way => way.Length()),
    ];

    private enum Clarity
    {
        Hidden,

        /// <summary>Behind something faded or, if it is faded itself, with something else before or behind it.</summary>
        AmongOthers,

        ByItself,
    }

    private static void KeepApart(StructureTag[] seen, Func<Vector2, bool> isFree)
    {
        // In a scene that plays, dots would hop about on what they name.
        if (seen.Length > TagLayout.MostArranged || AnimatedSceneController.instance?.isPlaying() == true)
        {
            return;
        }

        foreach (StructureTag tag in seen)
        {
            Vector2 target = tag.leaderLine.Target;
            if (Array.TrueForAll(ClarityAt(tag, [.. Ring.Select(way => target + way)], isFree), clarity => clarity == Clarity.ByItself))
            {
                continue;
            }

            (Vector2 place, float room) = RoomiestNear(target, tag, isFree);
            if (room < GoodRoom)
            {
                // A thread has no room anywhere, and would only lose its place in the middle.
                place = OtherParts(tag, Math.Max(seen.Length, LeastSharing), isFree).Select(part => RoomiestNear(part, tag, isFree))
                    .Where(part => part.Room >= GoodRoom).Select(part => part.Place).FirstOrDefault(place);
            }

            if (place != target && TagSpot.MetBy(BodyCamera.ScreenPointToRay(place * ScalingManager.ScaleFactor), Shown(tag)!) is { } spot)
            {
                tag.AimAt(spot);
            }
        }
    }

    /// <summary>Where the structure shows by itself: first in the midst of such places, and rather near to the dot.</summary>
    private static IEnumerable<Vector2> OtherParts(StructureTag tag, int labels, Func<Vector2, bool> isFree)
    {
        Aim[] spread = [.. Spread(tag, labels, isFree)];
        Aim[] clear =
        [
            .. spread.Zip(ClarityAt(tag, [.. spread.Select(aim => aim.Look)], isFree))
                .Where(look => look.Second == Clarity.ByItself).Select(look => look.First),
        ];
        float reach = clear.Length == 0 ? 0 : ReachIn(clear);
        return clear
            .OrderByDescending(aim => AmountAround(aim, clear, reach) / (2 * reach + Vector2.Distance(aim.Place, tag.leaderLine.Target)))
            .Select(aim => aim.Place).DistinctBy(place => Vector2.Round(place / (StepAside * StepsAside))).Take(1 + PartsToTry / labels);
    }

    /// <summary>Of the best places around a middle the nearest.</summary>
    /// <returns>With how far it is from there to where the structure no longer shows, and to where it no longer does so by itself.</returns>
    private static (Vector2 Place, float Room) RoomiestNear(Vector2 middle, StructureTag tag, Func<Vector2, bool> isFree)
    {
        Clarity[] clarity = ClarityAt(tag, [.. Aside.Select(way => middle + way)], isFree);
        float RoomAt(Vector2 way, Clarity least) => Aside.Where((_, index) => clarity[index] < least)
            .Select(other => Vector2.Distance(other, way)).Append(EnoughRoom).Min();
        return Aside.Where(way => Math.Max(MathF.Abs(way.X), MathF.Abs(way.Y)) <= StepAside * StepsAside - EnoughRoom)
            .Select(way => (middle + way, RoomAt(way, Clarity.AmongOthers) + RoomAt(way, Clarity.ByItself)))
            .MaxBy(place => place.Item2);
    }

    private static Clarity[] ClarityAt(StructureTag tag, Vector2[] places, Func<Vector2, bool> isFree)
    {
        BodyHighlightManager looks = BodyHighlightManager.instance;
        SceneObject own = Shown(tag)!;
        bool IsOwn(SceneObject? part) => part?.IsWithin(own) == true;
        int[] free = [.. Enumerable.Range(0, places.Length).Where(index => isFree(places[index]))], seen, clear;
        if (own.SelfAndDescendants().Any(looks.IsFaded))
        {
            seen = Meeting(free, part => !looks.IsFaded(part) || IsOwn(part), IsOwn);
            clear = Meeting(seen, part => !IsOwn(part), met => met is null);
        }
        else
        {
            clear = Meeting(free, _ => true, IsOwn);
            seen = Meeting([.. free.Except(clear)], part => !looks.IsFaded(part), IsOwn);
        }

        Clarity[] clarity = new Clarity[places.Length];
        Array.ForEach(seen, index => clarity[index] = Clarity.AmongOthers);
        Array.ForEach(clear, index => clarity[index] = Clarity.ByItself);
        return clarity;

        int[] Meeting(int[] asked, Func<SceneObject, bool> counts, Func<SceneObject?, bool> isRight) =>
        [
            .. asked.Zip(SecretColorManager.instance.GetStructuresAtScreenPoints(
                asked.Select(index => places[index] * ScalingManager.ScaleFactor), BodyCamera, ignoreFadedObjects: false, counts))
                .Where(met => isRight(met.Second)).Select(met => met.First),
        ];
    }
}
