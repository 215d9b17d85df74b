/*
 * Loads and unloads sets of pins by the ID of a muscle or bone, and keeps paint and selection in
 * step with them. Load builds a set under a common parent and enters it in m_loadedPinPrefabs;
 * Unload takes it out and destroys it. The public methods wrap these two with painting, the choice
 * of body and a refresh of the navigator. OnFirstFrame subscribes to changes of language, drawing
 * mode, view, body and visibility, so pins can change or go without a direct call. Changes set
 * haveOtherPatches, which is acted on at the end of the frame.
 */
using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.Views;

namespace Orvalis.Overlays;

/// <summary>
/// Shows where muscles arise and insert: as pins, which come in a set for each muscle and each bone, and as paint on the bones.
/// No step of the history tracks either; a captured script names what is showing.
/// </summary>
public sealed partial class MusclePinsControl : Manager<MusclePinsControl>
{
    /// <summary>
    /// One parent object for each muscle or bone whose pins are loaded. A pin can be present twice,
    /// under its muscle and under its bone, so pins are to be compared by name and not by
    /// reference.
    /// </summary>
    private readonly OrderedDictionary<string, SceneObject> m_loadedPinPrefabs = [];
    /// <summary>
    /// By pin name. Entries outlast their set and are overwritten by the next load, so each loaded
    /// pin can be looked up without a check.
    /// </summary>
    private readonly Dictionary<string, Color> patchesUnderPins = [];
    private SceneObject? parentObj;

    /// <summary>Pins or paint have changed in this frame, in which a script may show those of every muscle.</summary>
    private bool haveOtherPatches;

    private static KestruneSceneManager Scenes => KestruneSceneManager.instance;

    /// <summary>A model of its own is moved and enlarged, so no pin would fit it, and it has no maps.</summary>
    public static bool IsBodyShowing => Scenes.OnlyDefaultScenesLoaded();

    /// <summary>
    /// Evaluated anew at each use, so code that loads or unloads sets while walking through it has
    /// to copy it first.
    /// </summary>
    private IEnumerable<SceneObject> LoadedPins => m_loadedPinPrefabs.Values.SelectMany(set => set.Children);

    public static string GetPinFirstObjID(string pinName) => PinNames.MuscleIn(pinName);

    public static string GetPinSecondObjID(string pinName) => PinNames.BoneIn(pinName);

    [Promised]
    public static string GetStructureIDFromPin(SceneObject pin, bool isBone) =>
        isBone ? GetPinSecondObjID(pin.Name) : GetPinFirstObjID(pin.Name);

    /// <summary>
    /// Both ends have to fit: a shared muscle on a bone of the other body doesn't match. Null
    /// counts as a match.
    /// </summary>
    public static bool DoesPinMatchCurrentGender(SceneObject? pin) =>
        pin is null || !(IsOfOtherBody(GetPinFirstObjID(pin.Name)) || IsOfOtherBody(GetPinSecondObjID(pin.Name)));

    public static bool CheckPinsExistForID(string objectID) => PinSetJSON.Locate(objectID) is not null;

    /// <summary>Answers only while no scene at all is loaded.</summary>
    public static bool DoesBoneHavePins(string objectID) =>
        Scenes.GetLatestScene() == "" && PinSetJSON.Locate(objectID) == PinSetJSON.BonePath(objectID);

    /// <inheritdoc cref="DoesBoneHavePins(string)"/>
    public static bool DoesBoneHavePins(SceneObject bone) =>
        (!UtilityFunctions.Renders(bone) && bone.Children.Any(DoesBoneHavePins))
        || DoesBoneHavePins(guiMenu.ConvertSpecialIDToNormal(UtilityFunctions.getID(bone)));

    public static bool CheckPinsForSelection() => SelectedWithPins().Any();

    public bool ArePinsOn() => m_loadedPinPrefabs.Count > 0;

    public List<string> GetObjectIDsForCurrentPins() => [.. m_loadedPinPrefabs.Keys];

    public IReadOnlyList<SceneObject> GetLoadedPinsForStructure(string objectID) =>
        m_loadedPinPrefabs.GetValueOrDefault(objectID)?.Children ?? [];

    /// <summary>The ID of the other body's bone means its counterpart.</summary>
    public void ShowPinsForID(string objectID)
    {
        InThisBody(UtilityFunctions.getID(objectID)).ForEach(Load);
        haveOtherPatches = true;
        Record(true);
    }

    /// <summary>With the bones that they stick in painted.</summary>
    public void ShowPinsAndPaintForID(string objectID)
    {
        ShowPinsForID(objectID);
        // The counterparts are worked out again because the sets were loaded under their IDs, not
        // under the one passed in.
        Paint(BonesUnder(InThisBody(objectID).SelectMany(GetLoadedPinsForStructure)), enable: true);
    }

    public void ShowPinsForSelection()
    {
        SelectedWithPins().ToList().ForEach(Load);
        // Covers the bones under all loaded pins, not just the new ones; those already painted are
        // skipped.
        enablePaintForPins(shouldEnable: true, deselectObj: false);
        Record(true);
    }

    /// <summary>
    /// Takes the ID under which the set was loaded. Unlike ShowPinsForID it looks for no
    /// counterpart, and an unknown ID does nothing.
    /// </summary>
    public void HidePinsForID(string objectID, bool updateViewNavigator)
    {
        if (m_loadedPinPrefabs.ContainsKey(objectID))
        {
            HidePins([objectID]);
            Record(updateViewNavigator);
        }
    }

    public void HideAllPins(bool updateViewNavigator)
    {
        if (!ArePinsOn())
        {
            return;
        }

        // The IDs are a copy, so Unload can remove entries on the way.
        GetObjectIDsForCurrentPins().ForEach(Unload);
        if (!m_showingAllPaint)
        {
            // Has to follow the unloading, since HideAllPaint spares bones that still hold pins.
            HideAllPaint(false);
        }

        Record(updateViewNavigator);
    }

    [Promised]
    public void turnOffPins(bool updateViewNavigator) => HideAllPins(updateViewNavigator);

    public void HidePinsAndPaint(bool updateViewNavigator)
    {
        HideAllPins(updateViewNavigator);
        // Called as well because HideAllPins returns early without pins, and leaves the paint of
        // the whole skeleton alone.
        HideAllPaint(updateViewNavigator);
    }

    /// <summary>
    /// A faded muscle keeps its pins, and so does the one that is being explored: who hides it wants to see the bone below.
    /// If an undo brings a hidden one back, they come with it.
    /// </summary>
    public void DisablePinsForAllHiddenStructures()
    {
        if (ViewManager.instance.CurrentlyLoadingView())
        {
            return;
        }

        SceneObject? explored = ViewManager.instance.GetTrackedObject();
        // Only a structure that is found and hidden loses its pins. An ID that leads to no
        // structure keeps them.
        List<string> lost = GetObjectIDsForCurrentPins().FindAll(id => Scenes.GetStructureByID(id) is { } owner
            && UtilityFunctions.findGroupVisibility(owner) == UtilityFunctions.Hidden && !(explored is not null && owner.IsWithin(explored)));
        if (lost.Count > 0)
        {
            HistoryManager.instance.NoteLostPins();
            HidePins(lost);
            Record(true);
        }

        // Reached even if no pins were lost, because visibility also decides whether the selection
        // has pins to offer.
        MuscleAttachmentsButtons.instance?.UpdateButtonStates();
    }

    public void UpdatePinsAndPaintForGenderSwap(string newGender)
    {
        if (!ArePinsOn() && !m_showingAllPaint)
        {
            return;
        }

        // Sets of the other body are exchanged for those of their counterparts. Sets that fit both
        // stay loaded, and only their pins are switched below.
        foreach (string id in GetObjectIDsForCurrentPins().FindAll(IsOfOtherBody))
        {
            Unload(id);
            InThisBody(id).ForEach(Load);
        }

        // A muscle that both bodies share has a pin on the bone of each.
        LoadedPins.ToList().ForEach(pin => pin.SetActive(DoesPinMatchCurrentGender(pin)));
        // The switching above may have turned off the selected pin, which would leave the label on
        // something invisible.
        if (selectedPin is { IsActive: false })
        {
            deselectMainPin();
        }

        MovePaintToThisBody();
        Record(true);
    }

    public void OnPrepareForNewView() => HidePinsAndPaint(false);

    protected override void OnFirstFrame()
    {
        LocalizationManager.instance?.languageChangeEvent += LanguageChange;
        // The label is filled again because its cycle and switch buttons are offered only while
        // drawing is off.
        DrawManager.Instance.onDrawModeChange += _ => LanguageChange();
        ViewManager.instance.onPrepareForNewView += OnPrepareForNewView;
        GenderController.instance.genderChangeEvent += UpdatePinsAndPaintForGenderSwap;
        TimelineManagerFunctions.instance.onInitTimeline += DisablePinsForAllHiddenStructures;
        BodyHighlightManager.instance.onVisibilityChange += DisablePinsForAllHiddenStructures;
    }

    private static bool IsOfOtherBody(string objectID) =>
        GenderController.instance.IsObjectsGenderMismatchedWithCurrentGender(objectID);

    /// <summary>
    /// An ID of the present body comes back alone. One of the other body can have several
    /// counterparts, so callers work with a list.
    /// </summary>
    private static List<string> InThisBody(string objectID) =>
        IsOfOtherBody(objectID) ? GenderController.instance.CounterpartsOf(objectID) : [objectID];

    private static bool IsShown(SceneObject structure) =>
        UtilityFunctions.findGroupVisibility(structure) == UtilityFunctions.Shown;

    /// <summary>
    /// Lazy, so CheckPinsForSelection stops at the first structure that has pins. Whatever isn't
    /// hidden counts, faded structures included.
    /// </summary>
    private static IEnumerable<string> SelectedWithPins() => SelectionFunctions.instance.SelectedObjects
        .Where(structure => IsBodyShowing && UtilityFunctions.findSystemVisibility(structure) != UtilityFunctions.Hidden)
        .Select(UtilityFunctions.getID)
        .Where(id => !IsOfOtherBody(id) && CheckPinsExistForID(id));

    private static void Record(bool updateViewNavigator)
    {
        if (updateViewNavigator)
        {
            ViewNavigationController.UpdateViewNavigatorData();
        }
    }

    private void HidePins(List<string> ids)
    {
        // Listed before the unloading, because afterwards the pins that name these bones are gone.
        List<string> painted = [.. BonesUnder(LoadedPins).Select(UtilityFunctions.getID)];
        ids.ForEach(Unload);
        if (!m_showingAllPaint)
        {
            // Paint goes from bones that held pins before and hold none now, and from the IDs
            // themselves, which may be bones. With pins in A and B before and only in B after, A
            // loses its paint.
            painted.Concat(ids).Except(BonesUnder(LoadedPins).Select(UtilityFunctions.getID)).ToList()
                .ForEach(id => HidePaintForID(id, false));
        }

        haveOtherPatches = true;
    }

    private void Load(string objectID)
    {
        if (m_loadedPinPrefabs.ContainsKey(objectID))
        {
            return;
        }

        // A failure is only logged and leaves no entry, so callers get no sign of it.
        if (!IsBodyShowing || PinSetJSON.Locate(objectID) is not { } path || PinSetJSON.Load(path) is not { } pins)
        {
            Log.Error("No Pin Prefab available for ID: " + objectID);
            return;
        }

        parentObj = parentObj.OrNull()
            ?? new SceneObject("Pins Parent", Scenes.Owner.FindChild(UtilityFunctions.DefaultSceneRootName));
        SceneObject set = m_loadedPinPrefabs[objectID] = PinModels.Build(Path.GetFileName(path), pins, parentObj);
        SecretColorManager.instance.RegisterSecretColors(set, registerChildren: true);
        pins.Pins.ToList().ForEach(pin => patchesUnderPins[pin.Name] = pin.Patch);
        // Pins for the other body are built too but left inactive, so a change of body can simply
        // switch them on.
        set.Children.ToList().ForEach(pin => pin.SetActive(DoesPinMatchCurrentGender(pin)));
    }

    private void Unload(string objectID)
    {
        // Comes first because the selected pin or the target of a flight may be in this set, and
        // removing the mark needs the pins still listed. The ID must be loaded, as the set is used
        // without a null check.
        deselectMainPin();
        m_loadedPinPrefabs.Remove(objectID, out SceneObject? set);
        SecretColorManager.instance.UnregisterSecretColors(set!, unregisterChildren: true);
        PinModels.Destroy(set!);
    }
}
