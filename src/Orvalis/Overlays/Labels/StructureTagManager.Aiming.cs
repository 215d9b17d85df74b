using Orvalis.Anatomy;
using Orvalis.InfoPanel;

namespace Orvalis.Overlays;

// A label points at its structure's usual anchor while that can be seen, and else at the middle of what shows of it. What shows through
// something faded counts as seen. While nothing does, the label is dimmed. All that costs a pick, so it is never asked during a gesture.
public sealed partial class StructureTagManager
{
    /// <summary>Each costs a little pick, so many labels at once have to share.</summary>
    private const int SpotsToTry = 600;

    /// <summary>Likewise, where no vertex shows, so that most look in vain.</summary>
    private const int PlacesToTry = 100;

    /// <summary>Of a finer mesh only every so many vertices are looked at.</summary>
    private static int VerticesToPlace => 15_000 / Math.Max(10, instance.Tags.Count);

    /// <summary>In canvas units, towards the middle: at the outline itself, the thinnest sliver would count as seen.</summary>
    private const float Inwards = 0.5f;

    /// <inheritdoc cref="TagSpot.FacingOf"/>
    private const float LeastFacing = 0.2f;

    /// <summary>In the world: what is nearer has only been rounded.</summary>
    private const float SameSpot = 0.001f;

    /// <summary>A line stays put until another spot is so many times as good.</summary>
    private const float WorthOfChange = 1.3f;

    /// <summary>In canvas units. Cards stay beside the open tray, but the body may also show below it.</summary>
    private static Rect BetweenBars
    {
        get
        {
            Rect beside = TagArea.Current.Free;
            return Rect.Between(beside.Min with { X = beside.X - TagArea.OpenTray }, beside.Max);
        }
    }

    private void AimAtWhatShows()
    {
        Rect window = BetweenBars;
        List<Rect> panels = Panels();
        List<Aim> usual = [];
        foreach (StructureTag tag in Tags)
        {
            tag.LastSpot = tag.leaderLine.Spot?.Position ?? tag.LastSpot;
            tag.AimAt(null);
            usual.Add(new(tag, null, tag.leaderLine.Target));
        }

        bool IsFree(Vector2 place) => window.Contains(place) && !panels.Exists(panel => panel.Contains(place));
        Dictionary<StructureTag, SceneObject?> met = usual.Where(aim => window.Contains(aim.Place)).ToArray() is var inWindow
            ? inWindow.Zip(SeenAt(inWindow)).ToDictionary(look => look.First.Tag, look => look.Second) : [];
        Aim[] unclear = [.. usual.Where(aim => !IsFree(aim.Place) || !IsOf(aim.Tag, met.GetValueOrDefault(aim.Tag)))];
        AimBetweenVertices(IsOnSlice);
        Aim[] inside = ThatShow([.. unclear.Where(aim => aim.Tag.leaderLine.Spot is null)
            .SelectMany(aim => Spread(aim.Tag, unclear.Length, IsFree))]);

        // Better none at the very outline, where a rounding decides what is met.
        foreach (float outwards in (float[])[0.2f, 0])
        {
            foreach (var found in ThatShow([.. inside.Where(aim => aim.Tag.leaderLine.Spot is null)
                .Select(aim => aim with { Look = aim.Place + outwards * (aim.Place - aim.Look) })]).GroupBy(aim => aim.Tag))
            {
                found.Key.AimAt(BestOf([.. found], found.Key.LastSpot).Spot);
                met[found.Key] = Shown(found.Key);
            }
        }

        AimBetweenVertices(_ => true);
        KeepApart([.. Tags.Where(tag => IsOf(tag, met.GetValueOrDefault(tag)))], IsFree);
        foreach (StructureTag tag in Tags)
        {
            SceneObject? seen = met.GetValueOrDefault(tag);
            bool isHidden = IsHidden(tag);
            if (!isHidden && IsOf(tag, seen))
            {
                tag.MarkAsUnobscured();
            }
            else if (isHidden || seen is not null || !met.ContainsKey(tag))
            {
                // Where nothing at all is met, that says nothing.
                tag.MarkAsObscured();
            }

            tag.LastSpot = RoomForBody.IsBodyOnItsWay ? tag.LastSpot : null;
        }

        // From close by, all that shows may lie there. On a slice each vertex is at the outline of a piece.
        void AimBetweenVertices(Func<StructureTag, bool> isMeant)
        {
            StructureTag[] lost =
                [.. unclear.Select(aim => aim.Tag).Where(tag => tag.leaderLine.Spot is null && !IsHidden(tag) && isMeant(tag))];
            foreach (var found in ThatShow([.. lost.SelectMany(tag => Between(tag, lost.Length, IsFree))]).GroupBy(aim => aim.Tag))
            {
                Ray sight = BodyCamera.ScreenPointToRay(BestOf([.. found], null).Place * ScalingManager.ScaleFactor);
                found.Key.AimAt(TagSpot.MetBy(sight, Shown(found.Key)!));
                met[found.Key] = Shown(found.Key);
            }
        }
    }

    private static bool IsOnSlice(StructureTag tag) =>
        CrossSectionController.instance?.Slice is { } slice && Shown(tag)?.IsWithin(slice) == true;

    private static bool IsHidden(StructureTag tag) => KestruneSceneManager.instance.GetStructureByID(tag.GetStructureID()) is { } structure
        && UtilityFunctions.findSystemVisibility(structure) == UtilityFunctions.Hidden;

    private static bool IsOf(StructureTag tag, SceneObject? seen) => seen is not null && Shown(tag) is { } own && seen.IsWithin(own);

    private static SceneObject? Shown(StructureTag tag) =>
        KestruneSceneManager.instance.GetStructureByID(tag.GetStructureID()) is { } structure
            ? VisibilityFunctions.CopyInUse(structure)
            : null;

    private static Aim[] ThatShow(Aim[] aims) =>
        [.. aims.Zip(SeenAt(aims)).Where(look => IsOf(look.First.Tag, look.Second)).Select(look => look.First)];

    /// <summary>What somebody sees there who looks through faded things, unless the label names one.</summary>
    private static SceneObject?[] SeenAt(Aim[] aims)
    {
        BodyHighlightManager looks = BodyHighlightManager.instance;
        SceneObject?[] seen = new SceneObject?[aims.Length];
        foreach (var look in aims.Index().GroupBy(aim =>
            Shown(aim.Item.Tag) is { } own && own.SelfAndDescendants().Any(looks.IsFaded) ? own : null))
        {
            SceneObject?[] met = SecretColorManager.instance.GetStructuresAtScreenPoints(
                look.Select(aim => aim.Item.Look * ScalingManager.ScaleFactor), BodyCamera, ignoreFadedObjects: false,
                part => !looks.IsFaded(part) || (look.Key is { } own && part.IsWithin(own)));
            foreach ((int index, SceneObject? structure) in look.Select(aim => aim.Index).Zip(met))
            {
                seen[index] = structure;
            }
        }

        return seen;
    }

    /// <summary>
    /// That with the most of the structure around it: where something lies across, this is in the midst of the larger part that shows,
    /// and not at the edge of one.
    /// </summary>
    private static Aim BestOf(Aim[] clear, Vector3? last)
    {
        float reach = ReachIn(clear);
        return clear.MaxBy(aim => AmountAround(aim, clear, reach) * (IsAt(aim, last) ? WorthOfChange : 1));
    }

    private static float ReachIn(Aim[] aims) => aims.Max(aim => Vector2.Distance(aim.Place, aims[0].Place)) / 3 + 1;

    private static float AmountAround(Aim aim, Aim[] aims, float reach) =>
        aims.Sum(other => Math.Max(0, reach - Vector2.Distance(aim.Place, other.Place)));

    private static bool IsAt(Aim aim, Vector3? spot) =>
        spot is { } place && aim.Spot?.Position is { } own && Vector3.Distance(own, place) < SameSpot;

    /// <summary>A mesh is finer in some places, and what counts is how much of each shows.</summary>
    private static IEnumerable<Aim> Spread(StructureTag tag, int labels, Func<Vector2, bool> isFree)
    {
        Aim[] spread =
        [
            .. (Shown(tag) is { } structure ? SpotsOf(structure) : []).Where(spot => isFree(spot.Place))
                .Select(spot => new Aim(tag, spot.Spot, spot.Place)).OrderByDescending(WorthOf)
                .DistinctBy(aim => Vector2.Round(aim.Place / SpotMap.Grain)),
        ];
        int step = spread.Length * labels / SpotsToTry + 1;
        Vector2 middle = spread.Aggregate(Vector2.Zero, (sum, aim) => sum + aim.Place / spread.Length);
        return spread.Where((_, index) => index % step == 0)
            .Select(aim => aim with { Look = aim.Place + Inwards * (middle - aim.Place).Normalized() });

        // The former spot may have turned to the outline.
        float WorthOf(Aim aim) => aim.Spot!.Value.FacingOf(BodyCamera) is var facing && facing > LeastFacing && IsAt(aim, tag.LastSpot)
            ? 1
            : facing;
    }

    /// <summary>
    /// All over the place where it may show. What is small and has a vertex there shows that, or no more than a sliver.
    /// </summary>
    private static IEnumerable<Aim> Between(StructureTag tag, int labels, Func<Vector2, bool> isFree)
    {
        if (Shown(tag) is not { } structure
            || BodyCamera.Outline([.. structure.GetAllInChildren<MeshRenderer>()], VerticesToPlace) is not { } outline)
        {
            return [];
        }

        (Rect window, float scale) = (BetweenBars, ScalingManager.ScaleFactor);
        Vector2 corner = Vector2.Max(window.Min, outline.Min / scale), size = Vector2.Min(window.Max, outline.Max / scale) - corner;
        float step = MathF.Sqrt(size.X * size.Y * labels / PlacesToTry);
        return size is not { X: > 0, Y: > 0 }
            || (step < 2 * SpotMap.Grain && !IsOnSlice(tag) && SpotsOf(structure).Any(spot => isFree(spot.Place))) ? []
            : from x in Enumerable.Range(0, (int)(size.X / step))
              from y in Enumerable.Range(0, (int)(size.Y / step))
              let place = corner + step * new Vector2(x + 0.5f, y + 0.5f)
              where isFree(place)
              select new Aim(tag, null, place);
    }

    private static IEnumerable<(TagSpot Spot, Vector2 Place)> SpotsOf(SceneObject structure)
    {
        var window = Rect.Between(Vector2.Zero, Screen.Size);
        foreach (MeshRenderer part in structure.GetAllInChildren<MeshRenderer>()
            .Where(part => BodyCamera.Outline(part.Bounds)?.Overlaps(window) != false))
        {
            int count = part.Mesh?.Positions.Length ?? 0;
            for (int vertex = 0; vertex < count; vertex += count / VerticesToPlace + 1)
            {
                var spot = new TagSpot(part, vertex);
                Vector3 pixel = BodyCamera.WorldToScreenPoint(spot.Position!.Value);
                if (pixel.Z > 0)
                {
                    yield return (spot, pixel.AsVector2() / ScalingManager.ScaleFactor);
                }
            }
        }
    }

    /// <param name="Spot">None for the usual anchor.</param>
    /// <param name="Place">In canvas units.</param>
    private readonly record struct Aim(StructureTag Tag, TagSpot? Spot, Vector2 Place)
    {
        /// <summary>Where it is asked what shows.</summary>
        public Vector2 Look { get; init; } = Place;
    }
}
