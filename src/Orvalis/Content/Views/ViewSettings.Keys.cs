namespace Orvalis.Content;

public static partial class ViewSettings
{
    public const string YES = "true";
    public const string NO = "false";

    // Values of INFO_BOX_TITLE_TYPE
    public const string INFO_BOX_SELECTED_STRUCTURE = "selected_structure";
    public const string INFO_BOX_TOURS = "tours";
    public const string INFO_BOX_FAVORITES = "favorites";
    public const string INFO_BOX_QUICKVIEW_NAME = "quickview_name";
    public const string INFO_BOX_PARENT_QUICKVIEW_NAME = "parent_quickview_name";
    public const string INFO_BOX_ROOT_VIEW_NAME = "root_view_name";
    public const string INFO_BOX_MUSCLE_NAME = "muscle_name";
    public const string INFO_BOX_BONE_NAME = "bone_name";
    public const string INFO_BOX_GROSS_ANATOMY_LAB = "gross_anatomy_lab";
    public const string INFO_BOX_VIEW_TYPE_NAME = "view_type_name";
    public const string INFO_BOX_PATHOLOGY = "pathology";

    // Values of CONTENT_SEARCH_CONTAINER_TYPE
    [Promised] public const string CONTENT_SEARCH_STRUCTURES = "structures";
    [Promised] public const string CONTENT_SEARCH_LANDMARKS = "landmarks";
    [Promised] public const string CONTENT_SEARCH_MUSCLE_DETAILS = "muscle_details";
    [Promised] public const string CONTENT_SEARCH_VIEWS = "views";
    [Promised] public const string CONTENT_SEARCH_MY_CONTENT = "my_content";
    [Promised] public const string CONTENT_SEARCH_CROSS_SECTIONS = "cross_sections";
    [Promised] public const string CONTENT_SEARCH_MUSCLE_ACTIONS = "muscle_actions";
    [Promised] public const string CONTENT_SEARCH_QUIZZES = "quizzes";
    [Promised] public const string CONTENT_SEARCH_ANIMATIONS = "animations";
    public const string CONTENT_SEARCH_PATHOLOGIES = "pathology";

    // Values of PIN_TEXT_DISPLAY
    [Promised] public const string PIN_TEXT_MUSCLE = "muscle";
    public const string PIN_TEXT_BONE = "bone";

    // Names of systems
    [Promised] public const string SYSTEM_MUSCULAR = "muscular";

    // Keys: bars and main buttons
    public const string SYSTEMS_TRAY = "systemsTray";
    public const string ANATOMY_SEARCH = "anatomySearch";
    public const string DISSECT = "dissect";
    public const string MULTISELECT = "multiselect";
    public const string NOTEPAD = "notepad";
    public const string DRAW = "draw";
    public const string HISTORY_ARROWS = "historyArrows";
    public const string REFRESH = "refresh";
    public const string SAVE_VIEW = "saveView";
    public const string SAVE_NOTECARD = "saveNotecard";
    public const string EMAIL_OR_SHARE = "emailOrShare";
    public const string HIDE_MENU_BUTTON = "hideMenuButton";
    public const string GENDER_TOGGLE = "genderToggle";
    public const string RADIUS_BLAST = "radiusBlast";
    public const string AUGMENTED_REALITY = "augmentedReality";
    public const string AR_GLASS_BODY = "arGlassBody";
    public const string AR_DROP_SHADOW = "arDropShadow";

    // Keys: information panel
    public const string DEFINITIONS = "definitions";
    public const string NIH_DISEASES = "nihDiseases";
    public const string PRONUNCIATIONS = "pronunciations";
    public const string EXPLORE_VIEW_BUTTON = "exploreViewButton";
    public const string ISOLATE_MODE = "isolateMode";
    public const string BREADCRUMB_HIERARCHY = "breadcrumbHierarchy";
    public const string SHOW_STRUCTURE_NAME = "showStructureName";
    public const string STRUCTURE_TAGS = "structureTags";
    public const string RELATED_CONTENT = "relatedContent";
    public const string INFO_BOX_IS_ALWAYS_ON = "infoBoxIsAlwaysOn";
    public const string INFO_BOX_IS_ALWAYS_ON_TOUR = "infoBoxIsAlwaysOnTour";
    public const string OPEN_TEXT = "openText";
    public const string OPEN_TEXT_OVER_BODY = "openTextOverBody";
    public const string RELATED_IS_OPEN = "relatedIsOpen";
    public const string RELATED_IS_OPEN_OVER_BODY = "relatedIsOpenOverBody";
    public const string HELD_NAME_HEIGHT = "heldNameHeight";
    public const string INFO_OPENS_WITH_VIEW = "infoOpensWithView";
    public const string INFO_OPENS_ON_TABLET = "infoOpensOnTablet";
    public const string INFO_HAS_MADE_WAY = "infoHasMadeWay";
    public const string SHOW_VIEW_TITLE_TEXT = "showViewTitleText";
    public const string INFO_BOX_TITLE_TYPE = "infoBoxTitleType";
    public const string CONTENT_SEARCH_CONTAINER_TYPE = "contentSearchContainerType";

    // Keys: visibility and selection
    public const string FADE = "fade";
    public const string HIDE = "hide";
    public const string SELECT_OTHERS = "selectOthers";
    public const string SELECT_OTHERS_OPTION_TAB = "selectOthersOptionTab";
    public const string LIMIT_FADE_AND_HIDE_TO_SYSTEMS = "limitFadeAndHideToSystems";
    public const string IGNORE_GENDER = "ignoreGender";
    public const string LIMIT_ROTATION = "limitRotation";
    public const string PIN_CYCLING = "pinCycling";
    public const string PIN_TEXT_DISPLAY = "pinTextDisplay";

    // Keys: cross sections
    public const string AXIS = "axis";
    public const string TOP_FLIP_NAME = "topFlipNameLink";
    public const string BOTTOM_FLIP_NAME = "bottomFlipNameLink";
    public const string TOP_TIMELINE = "topTimeline";
    public const string BOTTOM_TIMELINE = "bottomTimeline";
    public const string SLICE_VIEWER_TOP = "sliceViewerTop";
    public const string SLICE_VIEWER_BOTTOM = "sliceViewerBottom";
    public const string SLICE_VIEWER_IMAGE = "sliceViewerImage";
    public const string CROSS_SECTION_FLIP_STATE = "crossSectionFlipState";
    public const string CROSS_SECTION_SLICE_VIEWER_OPEN_STATE = "crossSectionSliceViewerOpenState";
    public const string SLICE_VIEWER_SHOWS_SCAN = "sliceViewerShowsScan";
    public const string SLICE_VIEWER_OPENS_IN_LANDSCAPE = "sliceViewerOpensInLandscape";
    public const string INITIAL_OVERRIDE_TIMELINE = "initialOverrideTimeline";

    /// <summary>The structure whose name the view bears, in whatever language is chosen later.</summary>
    public const string NAMED_AFTER_STRUCTURE = "namedAfterStructure";

    /// <summary>The view's script says what was on the screen when the view was left, saved or shared.</summary>
    public const string IS_AS_IT_WAS_LEFT = "resetGAL";

    /// <summary>What the view had opened with before anybody changed it, and what a reset returns to.</summary>
    public const string PREPARED_TIMELINE = "preparedTimeline", PREPARED_DRAWINGS = "preparedDrawings",
        PREPARED_PLACE = "preparedPlace";

    /// <summary>The view is for either body, and its record only notes with which it was left.</summary>
    public const string SUITS_BOTH_BODIES = "suitsBothBodies";

    /// <summary>Something has been hidden, faded or brought back by hand, or a question has been answered.</summary>
    public const string IS_TAKEN_APART = "takenApart";

    /// <summary>All that is drawn, written or labelled in the view and those below it is as it was when it was opened.</summary>
    public const string IS_ANNOTATED_AS_OPENED = "annotatedAsOpened";

    /// <summary>The user has changed what is drawn, written or labelled in this stop.</summary>
    public const string IS_ANNOTATED_ANEW = "annotatedAnew";

    /// <summary>How far somebody has come in a quiz.</summary>
    public const string QUIZ_PROGRESS = "quizProgress";

    /// <summary>Where a moving scene was, from 0 to 1, and whether it moved, when the view was kept.</summary>
    public const string ANIMATED_SCENE_TIME = "animatedSceneTime", ANIMATED_SCENE_PLAYING = "animatedScenePlaying";

    /// <summary>The structures whose labels nobody has dragged, so that they stand wherever there is room.</summary>
    public const string FREE_LABELS = "freeLabels";

    /// <summary>The IDs of what the view is about, which can be tapped wherever it shows.</summary>
    public const string SUBJECT = "subject";

    // Keys: subviews
    public const string FIRST_SUBVIEW = "firstSubview";
    public const string FIRST_SUBVIEW_MALE = "firstSubviewMale";
    public const string FIRST_SUBVIEW_FEMALE = "firstSubviewFemale";

    /// <summary>Tells stops of one ID apart: a tour may join several saves of one view, or of structures, which have none.</summary>
    public const string FIRST_SUBVIEW_POSITION = "firstSubviewPosition";

    public const string THUMB_UP_STATE_COLOR = "thumbUpStateColor";
    public const string THUMB_DOWN_STATE_COLOR = "thumbDownStateColor";
    public const string THUMB_UP_STATE_ICON = "thumbUpStateIcon";
    public const string THUMB_DOWN_STATE_ICON = "thumbDownStateIcon";
    public const string FUNCTION_ICON_UP = "functionIconUp";
    public const string FUNCTION_ICON_DOWN = "functionIconDown";
    public const string FUNCTION_NAME = "functionNameLink";
    public const string FUNCTION_TOGGLE_CALL = "functionToggleCall";
    public const string FUNCTION_TOGGLE_STATE = "functionToggleState";
    public const string MAKE_SUBVIEWS_SEARCHABLE = "makeSubviewsSearchable";
    public const string PRESERVE_NOTEPAD_BETWEEN_SUBVIEWS = "preserveNotepadBetweenSubviews";
}
