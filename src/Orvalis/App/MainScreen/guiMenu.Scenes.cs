/*
 * Moves to another scene in routines that wait for the load before they work on the scene's
 * content. DoSensesStructureViewStuff clears selection, quiz and history, loads, has
 * CompleteStructuresViewStuff show and frame the structure, and ends in
 * FinishLoadingStructuresView, which writes the history. ReloadSceneFromPreviousView loads and
 * then starts a timeline script. Several steps depend on whether only the default scenes are
 * loaded, which is asked anew because a load can change the answer.
 */
using Orvalis.Anatomy;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Overlays;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.App;

// Going to a scene without launching a view: to show one structure in it, or to come back to a state.
public sealed partial class guiMenu
{
    private static KestruneSceneManager Scenes => KestruneSceneManager.instance;

    /// <summary>Loads a scene and shows one structure, selected and framed; in the body, alone with its neighbours.</summary>
    public IEnumerator DoSensesStructureViewStuff(string id, string sceneToLoad, bool multiPeerInit = false)
    {
        SelectionFunctions.instance.deselectAll(ContentBoxMode.DoNotUpdate);
        GenericLandmarkManager.instance.ClearCurrentData();
        if (QuizManager.Instance.IsQuizActive())
        {
            QuizManager.Instance.ExitQuiz();
        }

        // Asked before the load, so the mode follows from the scenes being left, not from
        // sceneToLoad.
        SetExitMode(Scenes.OnlyDefaultScenesLoaded() ? "view" : "microanatomy");
        HistoryManager.instance.Clear();
        GenderController gender = GenderController.instance;
        if (gender.IsUniqueToGender(id) && gender.IsObjectsGenderMismatchedWithCurrentGender(id))
        {
            gender.setGender(gender.OtherGender, shouldSkipSwitch: true);
        }

        yield return Scenes.LoadScene(sceneToLoad, permanent: false, unloadOtherScenes: true);
        // The argument is evaluated first: the structure is shown and framed at once, and only
        // then does the finishing routine begin its waits with the neighbours' IDs.
        yield return FinishLoadingStructuresView(id, CompleteStructuresViewStuff(id));
    }

    /// <summary>Loads a scene and plays a script in it.</summary>
    public IEnumerator ReloadSceneFromPreviousView(
        string sceneToLoad, string timeline, string id, bool ignoreARRotation, bool returnFromGALView, float overrideARScale)
    {
        yield return Scenes.LoadScene(sceneToLoad, permanent: false, unloadOtherScenes: true);
        UpdateButtonAvailability();
        TimelineManagerFunctions.instance.initTimeline(timeline, new TimelineOptions
        {
            overrideARScale = overrideARScale,
            ignoreARRotationChange = ignoreARRotation || returnFromGALView,
            returnFromGALView = returnFromGALView,
        });
        // Started without being waited for, so the history buttons are updated without delay.
        StartRoutine(SystemsTray.instance.WaitForCameraToUpdateButtons());
        if (StructureTagManager.instance is { } labels)
        {
            StartRoutine(labels.WaitForCameraToUpdateObscured());
        }

        HistoryManager.instance.UpdateHistoryButtons();
    }

    private static void SetExitMode(string mode)
    {
        if (UniversalAppMaster.IsIPad())
        {
            UIBarManager.instance?.exitMode = mode;
        }
        else
        {
            BottomBarIPhone.instance.exitMode = mode;
        }
    }

    /// <summary>Gives the IDs of the neighbours that it revealed, joined by "|".</summary>
    private static string CompleteStructuresViewStuff(string id)
    {
        bool isInBody = Scenes.OnlyDefaultScenesLoaded();
        // In other scenes nothing is hidden beforehand, so the structure is selected among
        // whatever is already visible.
        if (isInBody || Scenes.IsSceneCurrent("dental_anatomy"))
        {
            VisibilityFunctions.instance.HideAllObjects("");
        }

        VisibilityFunctions.instance.showObjectByID(id);
        SelectionFunctions.instance.SelectOnly(id);
        string revealed = "";
        if (isInBody)
        {
            GUIFunctions.instance.hideOthers();
            // Comes after hideOthers, so that the neighbours stay visible beside the selected
            // structure.
            revealed = RadiusBlaster.RevealAroundFound(id);
        }

        VisibilityFunctions.instance.zoomObjectByID(id);
        return revealed;
    }

    private IEnumerator FinishLoadingStructuresView(string objectID, string radiusBlastText)
    {
        yield return Wait.EndOfFrame;
        InfoBox.instance?.DetermineActiveState(false);
        UpdateButtonAvailability();

        // The history starts from where the camera has arrived.
        yield return Wait.Seconds(1);
        if (!ViewSettings.IsFeatureOn(ViewSettings.HISTORY_ARROWS))
        {
            HistoryManager.instance.HaltHistory(true);
            yield break;
        }

        // "a|b" becomes two EnableRender items, for "~a" and "~b"; an empty text adds nothing.
        string neighbours = string.Concat(radiusBlastText
            .Split('|', StringSplitOptions.RemoveEmptyEntries)
            .Select(neighbour => TimelineScript.Item(TimelineScript.EnableRender, "~" + neighbour)));
        string camera = ObjectInspectionCamera.instance.GetCameraString();
        // In the body the entry is put together by hand: camera, structure shown, structure
        // selected, neighbours shown. Elsewhere the neighbour text is empty and GenerateTimeline
        // supplies the whole script.
        HistoryManager.instance.TrackHistoryFromView(Scenes.OnlyDefaultScenesLoaded()
            ? camera + TimelineScript.Item(TimelineScript.EnableRender, "~" + objectID)
                + TimelineScript.Item(TimelineScript.Select, "~" + objectID) + neighbours
            : TimelineLinkFunctions.GenerateTimeline(false));
    }
}
