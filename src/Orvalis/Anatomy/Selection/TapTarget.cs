using Orvalis.Overlays;

namespace Orvalis.Anatomy;

/// <summary>Tells what a tap means where several things lie behind each other.</summary>
/// <param name="nearest">Of all that it is to count, what lies nearest at the tapped point.</param>
internal sealed class TapTarget(Func<Func<SceneObject, bool>, SceneObject?> nearest)
{
    /// <summary>
    /// What the view is about. Whoever has opened it wants to reach that through its faded surroundings. A stranger's link may name each
    /// structure a thousand times.
    /// </summary>
    private readonly HashSet<SceneObject> subject =
    [
        .. ViewSettings.GetStringValue(ViewSettings.SUBJECT).Split('|', StringSplitOptions.RemoveEmptyEntries)
            .Select(KestruneSceneManager.instance.GetStructureByID).OfType<SceneObject>(),
    ];

    private static BodyHighlightManager Looks => BodyHighlightManager.instance;

    /// <param name="front">What lies there before anything else.</param>
    public SceneObject? MeantAt(SceneObject? front)
    {
        if (front is null || PinNames.IsPin(front))
        {
            return front;
        }

        if (subject.Count > 0 && IsSurroundings(front) && nearest(part => !IsSurroundings(part)) is { } behind && IsSubject(behind))
        {
            front = behind;
        }

        return WornBy(front).Any() && nearest(part => !WornBy(part).Any()) is { } inside && GivesWay(front, inside) ? inside : front;
    }

    /// <summary>
    /// What a tap on a part selects: the part, or the whole that it stands for. An organ's own coat does so for as long as anything else of
    /// the organ is there.
    /// </summary>
    public static SceneObject WholeOf(SceneObject part)
    {
        bool isSelectedAlone = Looks.IsSelected(part) && !SelectionFunctions.instance.SelectedObjects.Contains(part.Parent!);
        return !isSelectedAlone && IsOwnCoat(part)
            && part.Parent!.GetAllInChildren<MeshRenderer>().Any(other => other.Owner != part && !Looks.IsHidden(other.Owner))
                ? part.Parent
                : SelectionFunctions.Bubble(part);
    }

    /// <summary>Whether it hangs in the group of the organ that wears it.</summary>
    public static bool IsOwnCoat(SceneObject part) => part.Parent is { } group && RadiusBlaster.OrgansIn(part).Contains(group);

    /// <summary>The organs around which it lies as something of its own.</summary>
    private static IEnumerable<SceneObject> WornBy(SceneObject coat) =>
        RadiusBlaster.OrgansIn(coat).Where(organ => organ != coat.Parent);

    private bool IsSurroundings(SceneObject part) => (Looks.IsFaded(part) || Looks.IsSeeThrough(part)) && !IsSubject(part);

    private bool IsSubject(SceneObject part) =>
        IsInSubject(part) || (VisibilityFunctions.OtherCopy(part)?.Parent is { } group && IsInSubject(group));

    private bool IsInSubject(SceneObject? part)
    {
        while (part is not null && !subject.Contains(part))
        {
            part = part.Parent;
        }

        return part is not null;
    }

    /// <summary>Not while the coat is what one looks at: selected, or what the view is about, without its organ.</summary>
    private bool GivesWay(SceneObject coat, SceneObject inside) =>
        !Looks.IsSelected(coat)
        && WornBy(coat).Any(organ => VisibilityFunctions.IsPartOf(inside, organ))
        && !subject.Any(named =>
            VisibilityFunctions.IsPartOf(coat, named) && !VisibilityFunctions.IsPartOf(inside, named));
}
