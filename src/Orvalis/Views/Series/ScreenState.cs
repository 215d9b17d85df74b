using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.InfoPanel;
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
        NotedPlace.KeepPrepared(active);
        if (active.IsQuiz())
        {
            WriteQuiz(active);
        }
        else if (HistoryManager.instance.currentHistory is not null)
        {
            NotePrepared(active);
            WriteModel(active);
        }

        WriteGender(root, active);
        WriteMoment(entry, active);
        ViewTextOpener.NoteText(active);
        MainButtonsControl.NoteOpenText(active);
        RelatedContentButton.NoteStrip(active);
        SelectedObjectInfoControl.NoteHeight(active);

        // Not always the root's: a layered view may be a stop of a tour.
        if (SubviewFunctionToggleControl.instance is { } row && root.GetActiveSubviewParent() is { } layers
            && layers.GetSubviewSelectionInterface() == row.subviewType)
        {
            layers.AddCustomDataKeyVal(ViewSettings.FUNCTION_TOGGLE_STATE, row.IsFunctionToggleOn());
        }

        WriteAnnotations(root, active);
    }

    private static void WriteQuiz(QuickviewJSON active)
    {
        if (QuizManager.Instance.ProgressAsText is { Length: > 0 } progress)
        {
            active.AddCustomDataKeyVal(ViewSettings.QUIZ_PROGRESS, progress);
        }

        if (QuizManager.Instance.HasAnswers)
        {
            active.AddCustomDataKeyVal(ViewSettings.IS_TAKEN_APART, ViewSettings.YES);
        }
    }

    /// <summary>What is about to be written over. A slice that nobody has saved has the script of its face to go back to.</summary>
    private static void NotePrepared(QuickviewJSON active)
    {
        if (!active.GetCustomData().Has(ViewSettings.PREPARED_TIMELINE))
        {
            active.AddCustomDataKeyVal(ViewSettings.PREPARED_TIMELINE, CrossSectionController.instance is null
                ? HistoryManager.instance.OpeningScript
                : active.GetStringValue(ViewSettings.INITIAL_OVERRIDE_TIMELINE));
            active.AddCustomDataKeyVal(ViewSettings.PREPARED_DRAWINGS, active.fields.drawingData ?? "");
        }

        if (HistoryManager.instance.HasChangedModel)
        {
            active.AddCustomDataKeyVal(ViewSettings.IS_TAKEN_APART, ViewSettings.YES);
        }
    }

    private static void WriteModel(QuickviewJSON active)
    {
        string captured = StateScript.OnScreen();
        active.AddCustomDataKeyVal(ViewSettings.IS_AS_IT_WAS_LEFT, ViewSettings.YES);
        if (CrossSectionController.instance is not { } section)
        {
            active.SetTimeline(captured);
            HistoryManager.instance.KeepFor(active, captured);
            return;
        }

        active.AddCustomDataKeyVal(ViewSettings.CROSS_SECTION_FLIP_STATE, section.m_currFlippedBottom);
        if (CrossSectionSliceViewer.instance is { } viewer)
        {
            active.AddCustomDataKeyVal(ViewSettings.CROSS_SECTION_SLICE_VIEWER_OPEN_STATE, viewer.viewerOpen);
            active.AddCustomDataKeyVal(ViewSettings.SLICE_VIEWER_SHOWS_SCAN, viewer.ctLoaded);
        }

        // Until the slice stands alone, the screen shows the whole stack, which is nothing to come back to.
        if (!section.IsChangingSlice)
        {
            active.AddCustomDataKeyVal(ViewSettings.INITIAL_OVERRIDE_TIMELINE, captured);
            HistoryManager.instance.KeepFor(active, captured);
        }
    }

    // Twice: a view that is saved or shared leaves its entry behind, and carries the moment in its custom data.
    private static void WriteMoment(ViewSeriesData entry, QuickviewJSON active)
    {
        AnimatedSceneController? scene = AnimatedSceneController.instance;
        entry.animatedScenePlaying = scene?.isPlaying() ?? false;
        entry.animatedSceneTime = scene?.GetNormalizedCurrentTime() ?? 0;
        if (scene is not null)
        {
            active.AddCustomDataKeyVal(ViewSettings.ANIMATED_SCENE_PLAYING, entry.animatedScenePlaying);
            active.AddCustomDataKeyVal(ViewSettings.ANIMATED_SCENE_TIME, Numbers.Format(entry.animatedSceneTime));
        }
    }

    private static void WriteGender(QuickviewJSON root, QuickviewJSON active)
    {
        string gender = GenderController.instance.getGender();
        if (!ViewSettings.IsFeatureOn(ViewSettings.IGNORE_GENDER))
        {
            active.NoteGender(gender);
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
        StructureTagManager.NoteSpots(active);
        NotepadManager.KeeperIn(root).fields.notepadData = NotepadManager.instance?.ConvertToJSON();

        // Labels and notes lie on the screen, and a movement reaches elsewhere at each moment.
        RoomForBody.NotePlace(active, isArranged: labels?.HasAnyTags() == true || NotepadManager.instance?.HasOpenNotepads() == true
            || AnimatedSceneController.instance is not null);
    }
}
