/*
 * Paints bones by exchanging their material's texture for a map of muscle attachments, and
 * restores the texture afterwards. The methods that show or hide paint turn IDs or pins into
 * bones, and enablePaintForObject does the exchange for one bone and notes it in paintHash, which
 * the rest read. Paint and HideAllPaint also set haveOtherPatches, upon which SingleOutPatches
 * runs once at the end of the frame.
 */
using Orvalis.Anatomy;

namespace Orvalis.Overlays;

// A painted bone shows the patches of all its muscles, origins red and insertions blue. Those under pins stand out.
public sealed partial class MusclePinsControl
{
    public const string SkeletalSystem = "skeletal";

    /// <summary>
    /// From bone ID to whether it is painted. A bone that lost its paint stays in here as false, so
    /// a key alone proves nothing.
    /// </summary>
    private readonly OrderedDictionary<string, bool> paintHash = [];

    /// <summary>The whole skeleton is painted, and stays so when pins go.</summary>
    public bool m_showingAllPaint { get; private set; }

    public bool IsAllPaintOn() => m_showingAllPaint;

    public bool doesObjectHavePaint(string objectID) => paintHash.GetValueOrDefault(objectID);

    public List<string> GetObjectIdsForCurrentPaint() => [.. paintHash.Where(bone => bone.Value).Select(bone => bone.Key)];

    /// <param name="isBone">A group passes it on to its children.</param>
    public void enablePaintForObject(SceneObject structure, bool enable, bool isBone, bool deselect)
    {
        if (deselect && BodyHighlightManager.instance.IsSelected(structure))
        {
            SelectionFunctions.instance.deselectObject(structure);
        }

        // Without an appearance controller the structure is treated as a group: its children get
        // the same call if isBone is set, otherwise nothing happens.
        if (structure.Get<BodyAppearanceController>() is not { } look)
        {
            structure.Children.Where(_ => isBone).ToList().ForEach(child => enablePaintForObject(child, enable, true, deselect));
            return;
        }

        string id = UtilityFunctions.getID(structure);
        // A bone already in the wanted state is left alone, so its texture isn't exchanged twice.
        // Painting and removing both need a map.
        if (MapOf(structure) is not { } map || doesObjectHavePaint(id) == enable)
        {
            return;
        }

        paintHash[id] = enable;
        if (enable)
        {
            look.SetMaterialTexture(map);
        }
        else
        {
            look.ResetMaterialTextureToOriginal();
        }
    }

    /// <summary>Of the bones that the loaded pins stick in.</summary>
    public void enablePaintForPins(bool shouldEnable, bool deselectObj) =>
        Paint(BonesUnder(LoadedPins), shouldEnable, deselectObj);

    /// <summary>
    /// An ID of the other body stands for its counterparts, which may be several. Those already
    /// painted are passed over and cause no refresh of the navigator.
    /// </summary>
    public void ShowPaintForID(string boneID, bool updateViewNavigator)
    {
        foreach (SceneObject structure in InThisBody(UtilityFunctions.getID(boneID))
            .Where(id => !doesObjectHavePaint(id)).Select(Scenes.GetStructureByID).OfType<SceneObject>())
        {
            if (IsSkeletal(structure))
            {
                Paint([structure], enable: true);
                Record(updateViewNavigator);
            }
            else
            {
                Log.Error("A Selected Object is marked as having paint available, but it is not a bone. This should not happen.");
            }
        }
    }

    public void HidePaintForID(string boneID, bool updateViewNavigator)
    {
        if (Scenes.GetStructureByID(boneID) is { } structure)
        {
            enablePaintForObject(structure, enable: false, IsSkeletal(structure), deselect: false);
            Record(updateViewNavigator);
        }
    }

    public void ShowAllPaint(bool updateViewNavigator)
    {
        m_showingAllPaint = true;
        // Goes down to the objects that render, since only they have a map, and so that bones of
        // the other body can be dropped singly from a group.
        Paint(SystemAndRegionManager.instance.GetObjects(SkeletalSystem, SystemAndRegionManager.FullBody)
            .SelectMany(structure => structure.SelfAndDescendants()).Where(UtilityFunctions.Renders)
            .Where(bone => !IsOfOtherBody(UtilityFunctions.getID(bone))), enable: true);
        Record(updateViewNavigator);
    }

    /// <summary>The bones that pins still stick in keep theirs.</summary>
    public void HideAllPaint(bool updateViewNavigator)
    {
        m_showingAllPaint = false;
        // Pins may name a group while paintHash lists its parts, hence the descendants. The query
        // is lazy, but Except reads it through before the first bone loses its paint.
        var kept = BonesUnder(LoadedPins).SelectMany(bone => bone.SelfAndDescendants()).Select(UtilityFunctions.getID);
        GetObjectIdsForCurrentPaint().Except(kept).ToList().ForEach(id => HidePaintForID(id, false));
        haveOtherPatches = true;
        Record(updateViewNavigator);
    }

    private static bool IsSkeletal(SceneObject structure) =>
        UtilityFunctions.findSystem(structure)?.Name.Contains("Skeletal") == true;

    /// <summary>
    /// The name of the shared material decides: one that contains "Leg Bones" leads to
    /// muscle_features/redbluemaps/Leg_Bones_oi. A material of no group gives null.
    /// </summary>
    private static string? MapOf(SceneObject bone) =>
        IsBodyShowing && bone.Get<MeshRenderer>() is { } renderer && PaintGroups.Of(renderer.SharedMaterial.Name) is { } group
            ? PaintGroups.MapPath(group)
            : null;

    /// <summary>
    /// Several pins in one bone yield it once. Inactive pins and structures outside the skeletal
    /// system are left out.
    /// </summary>
    private static List<SceneObject> BonesUnder(IEnumerable<SceneObject> pins) =>
    [
        .. pins.Where(pin => pin.IsActive).Select(pin => GetPinSecondObjID(pin.Name)).Distinct()
            .Select(Scenes.GetStructureByID).OfType<SceneObject>().Where(IsSkeletal),
    ];

    private void Paint(IEnumerable<SceneObject> bones, bool enable, bool deselect = false)
    {
        List<SceneObject> all = [.. bones];
        // The maps are fetched together before the exchange, and KeepAlive holds the list until
        // the bones have been dealt with. When paint is removed there is nothing to fetch.
        List<Texture?> maps = BodyHighlightManager.instance.LoadTextures(all.Where(_ => enable).Select(MapOf).OfType<string>());
        all.ForEach(bone => enablePaintForObject(bone, enable, isBone: true, deselect));
        haveOtherPatches = true;
        GC.KeepAlive(maps);
    }

    // Hardly any muscle has more than two places on one bone. With more, and with the pins of a whole bone, all patches are alike.
    private void SingleOutPatches()
    {
        // While the whole skeleton is painted this stays empty, so each painted bone is given an
        // empty list below.
        var places = LoadedPins.Where(pin => pin.IsActive && !m_showingAllPaint)
            .Select(pin => (Host: Scenes.GetStructureByID(GetPinSecondObjID(pin.Name)), Patch: patchesUnderPins[pin.Name]))
            .Where(place => place.Patch != Color.Clear).ToList();
        foreach (SceneObject bone in GetObjectIdsForCurrentPaint().Select(Scenes.GetStructureByID).OfType<SceneObject>())
        {
            // IsWithin also matches a bone whose group is what the pin names. Two different
            // patches are passed on as they are; a third makes the list empty.
            List<Color> own =
                [.. places.Where(place => place.Host is { } host && bone.IsWithin(host)).Select(place => place.Patch).Distinct()];
            bone.Get<BodyAppearanceController>()?.SingleOutRegions(own.Count <= 2 ? own : []);
        }
    }

    private void MovePaintToThisBody()
    {
        // The IDs are a copy, as the loop writes to paintHash. ShowPaintForID finds the
        // counterparts from the old ID.
        foreach (string id in GetObjectIdsForCurrentPaint().FindAll(IsOfOtherBody))
        {
            HidePaintForID(id, false);
            ShowPaintForID(id, false);
        }

        if (m_showingAllPaint)
        {
            ShowAllPaint(false);
        }
    }
}
