using Orvalis.AR;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.Anatomy;

/// <summary>
/// "Show neighbors": each press reveals the next few hidden structures around the selected one. First come the bones and
/// ligaments joined to it, then the rest of its organ, then ring after ring of what lies close by.
/// </summary>
public static partial class RadiusBlaster
{
    /// <summary>The tag of structures that are see-through even while shown, and so can be revealed again.</summary>
    public const string TransparentTag = "transObject";

    /// <summary>A neighbour's box must come closer than this to the centre of the selected structure.</summary>
    private const float defaultRadiusBlastVal = 0.15f;

    private const string SkinSystem = "Integumentary (Skin) System#dummy~001540";

    /// <summary>The next ring of the selected structure's group.</summary>
    private static int radiusBlastIndex;

    private static bool alreadyFirstClickedParent;
    private static bool alreadyFirstClickedAutoOn;

    static RadiusBlaster() => World.Cleared += () =>
    {
        ResetRadiusBlast();
        tables = null;
    };

    private static KestruneSceneManager Scenes => KestruneSceneManager.instance;

    public static void ResetRadiusBlast() =>
        (radiusBlastIndex, alreadyFirstClickedParent, alreadyFirstClickedAutoOn) = (0, false, false);

    /// <summary>One press on the structure that was selected last.</summary>
    /// <returns>The IDs shown, in that order, joined by "|".</returns>
    public static string RadiusBlast(bool skipHistory)
    {
        SelectionFunctions selection = SelectionFunctions.instance;
        SceneObject? structure = selection.LastSelectedObject.OrNull() ?? selection.SelectedObjects.LastOrDefault();
        return structure is null ? "" : RadiusBlastOnObject(structure, skipHistory);
    }

    /// <summary>
    /// One press of the button. What it has brought before the selection is faded in the same step; what was solid already stays so.
    /// </summary>
    public static void RevealAroundSelection() => HistoryManager.instance.RecordTogether(() =>
    {
        using ViewNavigationController.Change change = ViewNavigationController.BeginChange();
        HashSet<string> solid =
        [
            .. Scenes.GetAllRenderers().Select(renderer => renderer.Owner).Where(BodyHighlightManager.instance.IsShown)
                .Select(UtilityFunctions.getID),
        ];
        if (RadiusBlast(skipHistory: false) != "")
        {
            string[] toFade = [.. CoverOfSelection().Except(solid)];
            Cover.Lift([], toFade, []);
            HistoryManager.instance.RecordEvent(toFade: string.Join('|', toFade));
        }
    });

    /// <inheritdoc cref="RadiusBlast"/>
    public static string RadiusBlastOnObject(SceneObject structure, bool skipHistory)
    {
        if (AwaitsAutoOn(structure))
        {
            alreadyFirstClickedAutoOn = true;
            if (DoAutoOn(structure) is { Length: > 0 } partners)
            {
                return Record(partners, skipHistory);
            }
        }

        if (FindLevel(structure) is not { } level)
        {
            return "";
        }

        if (AwaitsCompletion(level))
        {
            alreadyFirstClickedParent = true;
            return Record(Show(level), skipHistory);
        }

        return Record(string.Join('|', RevealNextRing(structure, Tables.radiusBlastDict[level.Name])), skipHistory);
    }

    /// <summary>Whether anything hidden lies in reach, in any ring: also in those that the presses have passed.</summary>
    public static bool HasRadiusBlastAvailable(SceneObject? structure)
    {
        if (!structure.IsPresent() || UtilityFunctions.findSystem(structure)?.Name == SkinSystem)
        {
            return false;
        }

        if (AwaitsAutoOn(structure) && HasAutoOn(structure))
        {
            return true;
        }

        if (FindLevel(structure) is not { } level)
        {
            return false;
        }

        return AwaitsCompletion(level) || HasViableRing(structure, Tables.radiusBlastDict[level.Name]);
    }

    /// <summary>Whether something hidden, at or below the target, lies in reach and belongs to the body on screen.</summary>
    public static bool HasViableRadiusBlast(SceneObject target, Vector3 centre, string selectedID)
    {
        if (target.Get<MeshRenderer>() is not { } renderer)
        {
            return target.Children.Any(child => HasViableRadiusBlast(child, centre, selectedID));
        }

        return !renderer.Enabled
            && IsInReach(renderer, centre)
            && !NeverRevealed.Contains(target.Name)
            && IsSameBody(selectedID, UtilityFunctions.getID(target));
    }

    /// <summary>True for whole systems and large groups, which a search or a view selects without their neighbours.</summary>
    public static bool ParentSearchException(string id) => Tables.parentSearchExceptionList.Contains(id);

    /// <summary>For a structure that a search or a script has just selected. Makes no step of the history.</summary>
    /// <returns>As <see cref="RadiusBlast"/>; empty where the view or the structure has none.</returns>
    public static string RevealAroundFound(string id) =>
        ViewSettings.IsFeatureOn(ViewSettings.RADIUS_BLAST)
        && HasRadiusBlastAvailable(SelectionFunctions.instance.LastSelectedObject)
        && !ParentSearchException(id)
            ? RadiusBlast(skipHistory: true)
            : "";

    /// <summary>The nearest object, from the structure upwards, that is still to be completed or that has rings.</summary>
    private static SceneObject? FindLevel(SceneObject structure) =>
        Lineage(structure).FirstOrDefault(level => AwaitsCompletion(level) || Tables.radiusBlastDict.ContainsKey(level.Name));

    private static bool AwaitsCompletion(SceneObject level) =>
        !alreadyFirstClickedParent
        && Tables.radiusBlastFirstClickParentCompletionList.Contains(level.Name)
        && !VisibilityFunctions.instance.IsFullParentVisible(level);

    private static bool HasViableRing(SceneObject structure, List<string> rings)
    {
        using var rest = BodyAtRest.Begin();
        Vector3 centre = CentreOf(structure);
        foreach (string name in rings.SelectMany(RadiusBlastTables.Names))
        {
            if (FindByName(name) is not { } target)
            {
                Log.Error("Invalid Radius Blast Target: " + name);
            }
            else if (HasViableRadiusBlast(target, centre, UtilityFunctions.getID(structure)))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Passes over empty rings, reveals the first that has something, and stops before the next such one.</summary>
    private static List<string> RevealNextRing(SceneObject structure, List<string> rings)
    {
        using var rest = BodyAtRest.Begin();
        Vector3 centre = CentreOf(structure);
        List<MeshRenderer> near = Scenes.GetAllRenderers().FindAll(renderer => IsInReach(renderer, centre));
        List<string> shown = [];
        int? firstRevealRing = null;
        bool counted = false;
        for (; radiusBlastIndex < rings.Count; radiusBlastIndex++)
        {
            // Asked one by one: showing a structure may bring the next ones along.
            IEnumerable<MeshRenderer> candidates = near.Where(renderer => IsCandidate(renderer, rings[radiusBlastIndex]));
            if (counted && candidates.Any())
            {
                radiusBlastIndex = firstRevealRing!.Value + 1;
                return shown;
            }

            foreach (SceneObject neighbour in candidates.Select(renderer => renderer.Owner))
            {
                // A ring that ends in the other sex's body may have shown nothing that the user can see.
                counted = IsSameBody(UtilityFunctions.getID(structure), UtilityFunctions.getID(neighbour));
                firstRevealRing ??= radiusBlastIndex;
                RevealWithItsWhole(neighbour, shown);
            }
        }

        SelectedObjectInfoControl.instance?.UpdateRadiusBlast(true);
        return shown;
    }

    private static void RevealWithItsWhole(SceneObject neighbour, List<string> shown)
    {
        shown.Add(Show(neighbour));
        if (Lineage(neighbour).FirstOrDefault(level => Tables.radiusBlastParentCompletionList.Contains(level.Name)) is { } whole)
        {
            shown.Add(Show(whole));
        }
    }

    private static bool IsCandidate(MeshRenderer renderer, string ring) =>
        (!renderer.Enabled || renderer.Owner.Tag == TransparentTag)
        && renderer.Owner.Parent?.Name != SkinSystem
        && !NeverRevealed.Contains(renderer.Owner.Name)
        && Lineage(renderer.Owner).Any(level => ring.Contains(level.Name));

    private static bool IsInReach(MeshRenderer renderer, Vector3 centre) =>
        Vector3.Distance(centre, renderer.Bounds.NearestPoint(centre)) < defaultRadiusBlastVal;

    private static bool IsSameBody(string selectedID, string candidateID)
    {
        GenderController genders = GenderController.instance;
        string wanted = genders.IsGenderedObject(selectedID) ? genders.GetGenderOfObject(selectedID) : genders.m_gender;
        return !genders.IsGenderedObject(candidateID) || genders.GetGenderOfObject(candidateID) == wanted;
    }

    /// <summary>From where the camera comes to rest. In the room people walk around it themselves.</summary>
    private static string[] CoverOfSelection()
    {
        if (ARModeController.instance is { arModeOn: true })
        {
            return [];
        }

        List<SceneObject> selected = SelectionFunctions.instance.SelectedObjects;
        (string[] toFade, string[] toHide) = CameraFunctions.instance.Destination is var (pivot, yaw, pitch, distance)
            ? ObjectInspectionCamera.instance.LookFrom(distance, pivot, () => Cover.Before(selected), (yaw, pitch))
            : Cover.Before(selected);
        return [.. toFade, .. toHide];
    }

    private static Vector3 CentreOf(SceneObject structure) =>
        (structure.Get<MeshRenderer>()?.Bounds ?? GroupBox.Widen(GroupBox.Empty, structure)).Center;

    private static IEnumerable<SceneObject> Lineage(SceneObject structure)
    {
        for (SceneObject? level = structure; level is not null && level != Scenes.Owner; level = level.Parent)
        {
            yield return level;
        }
    }

    private static SceneObject? FindByName(string name) => Scenes.GetStructureByID(UtilityFunctions.getID(name));

    private static string Show(SceneObject structure)
    {
        string id = UtilityFunctions.getID(structure);
        VisibilityFunctions.instance.showObjectByID(id);
        return id;
    }

    private static string Record(string shown, bool skipHistory)
    {
        if (!skipHistory)
        {
            HistoryManager.instance.RecordEvent("", "", "", "", shown, "", false);
        }

        ViewNavigationController.UpdateViewNavigatorData();
        return shown;
    }
}
