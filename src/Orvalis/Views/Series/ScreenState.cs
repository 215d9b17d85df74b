using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Overlays;

namespace Orvalis.Views;

/// <summary>Collects from every subsystem what it takes to open the view on the screen again just as it is.</summary>
internal static class ScreenState
{
    public static void WriteInto(ViewSeriesData entry)
    {
        QuickviewJSON root = entry.quickview;
        root.UpdateAllFirstSubviewIndexValues();
        QuickviewJSON active = root.GetCurrentActiveView();
        if (!active.IsQuiz() && HistoryManager.instance.currentHistory is not null)
        {
            WriteModel(active);
        }

        WriteGender(root, active);

        AnimatedSceneController? scene = AnimatedSceneController.instance;
        entry.animatedScenePlaying = scene?.isPlaying() ?? false;
        entry.animatedSceneTime = scene?.GetNormalizedCurrentTime() ?? 0;
        if (root.GetSubviewSelectionInterface() == "toggle_buttons_with_function_toggle")
        {
            bool isOn = SubviewFunctionToggleControl.instance?.IsFunctionToggleOn() ?? false;
            root.AddCustomDataKeyVal(ViewSettings.FUNCTION_TOGGLE_STATE, isOn);
        }

        WriteAnnotations(root, active);
    }

    private static void WriteModel(QuickviewJSON active)
    {
        string timeline = WithCameraAtRest(HistoryManager.instance.GetCurrentTimeline());
        if (GrossAnatomyLabManager.instance is { inGrossAnatomyLabMode: true } lab && ViewManager.instance.IsExploreView())
        {
            SceneObject? tracked = KestruneSceneManager.instance.GetStructureByID(active.GetTrackedStructureObjectID());
            timeline = lab.TranslateExploreViewTimelineForGAL(tracked, timeline);
        }

        active.AddCustomDataKeyVal(ViewSettings.IS_AS_IT_WAS_LEFT, ViewSettings.YES);
        string captured = HistoryManager.FormatTimelineWithUntrackedActions(timeline);
        if (CrossSectionController.instance is not { } section)
        {
            active.SetTimeline(captured);
            return;
        }

        bool isViewerOpen = CrossSectionSliceViewer.instance is { viewerOpen: true };
        active.AddCustomDataKeyVal(ViewSettings.CROSS_SECTION_FLIP_STATE, section.m_currFlippedBottom);
        active.AddCustomDataKeyVal(ViewSettings.CROSS_SECTION_SLICE_VIEWER_OPEN_STATE, isViewerOpen);

        // Until the slice stands alone, the screen shows the whole stack, which is nothing to come back to.
        if (!section.IsChangingSlice)
        {
            active.AddCustomDataKeyVal(ViewSettings.INITIAL_OVERRIDE_TIMELINE, captured);
        }
    }

    /// <summary>A view that is left while the camera still flies into it must not keep a place from along the way.</summary>
    private static string WithCameraAtRest(string timeline)
    {
        ObjectInspectionCamera camera = ObjectInspectionCamera.instance;
        return CameraFunctions.instance.Destination is var (pivot, yaw, pitch, distance)
            ? timeline.Replace(camera.GetCameraString(), camera.CameraItem(pivot, yaw, pitch, distance))
            : timeline;
    }

    private static void WriteGender(QuickviewJSON root, QuickviewJSON active)
    {
        string gender = GenderController.instance.getGender();
        if (!ViewSettings.IsFeatureOn(ViewSettings.IGNORE_GENDER))
        {
            active.fields.gender = gender;
        }

        // These two would win over the subview that has just been noted.
        if (root.ContainsSettingField(ViewSettings.FIRST_SUBVIEW_MALE)
            || root.ContainsSettingField(ViewSettings.FIRST_SUBVIEW_FEMALE))
        {
            root.fields.gender = gender;
            root.RemoveCustomDataKey(ViewSettings.FIRST_SUBVIEW_MALE);
            root.RemoveCustomDataKey(ViewSettings.FIRST_SUBVIEW_FEMALE);
        }
    }

    private static void WriteAnnotations(QuickviewJSON root, QuickviewJSON active)
    {
        DrawManager drawings = DrawManager.Instance;
        active.fields.drawingData = drawings.IsThereAnyDrawData() ? drawings.ConvertToJSON() : null;
        StructureTagManager? labels = StructureTagManager.instance;
        active.fields.structureTagData = labels?.HasAnyTags() == true ? labels.GetConvertedStructureTagDataListJSON() : null;
        NotepadManager.KeeperIn(root).fields.notepadData = NotepadManager.instance?.ConvertToJSON();
        RoomForBody.NotePlace(active, labels?.HasAnyTags() == true || NotepadManager.instance?.HasOpenNotepads() == true);
    }
}
