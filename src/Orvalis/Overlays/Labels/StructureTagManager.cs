using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Menus;
using Orvalis.Search;
using Orvalis.Views;
using Quorvane.EventSystem.Controls;

namespace Orvalis.Overlays;

/// <summary>
/// Owns the labels that the user pins to structures, one at most for each. It is absent until the canvas is filled.
/// </summary>
public sealed partial class StructureTagManager : Manager<StructureTagManager>
{
    /// <summary>Between the labels of a structure that has several counterparts in the other body.</summary>
    private const float CounterpartDrop = 80;

    private readonly OrderedDictionary<string, StructureTag> tags = [];
    private readonly TagColumns columns = new();
    private TagArea savedScreenBuffers;
    private Surroundings surroundings;
    private bool firstTagThisSession;
    private bool needsRefresh, isPictureMoving, wasMoving, wasGliding, haveOtherCards, haveOtherTags;

    public required SceneObject tagParent { get; init; }

    /// <summary>Holds the leader lines.</summary>
    public required CanvasRoot TagCanvas { get; init; }

    /// <summary>In the order in which they were made.</summary>
    public IReadOnlyList<StructureTag> Tags => tags.Values;

    /// <summary>They will stand elsewhere in a moment.</summary>
    internal bool IsArranging => HasAnyTags() && (wasMoving || wasGliding || (needsObscuredTest && !IsBodyCovered));

    internal Rect[] Cards => [.. Tags.Where(tag => tag.Owner.IsActive && !tag.IsWaiting).Select(tag => tag.Card)];

    internal static Rect? BoxOnScreen => InfoBoxPositioner.instance is { IsOnScreen: true } box ? box.tab.ScreenRect : null;

    private static Rect? NoteOnScreen => NotepadManager.instance?.NoteOnScreen;

    private static Rect? TrayOnScreen => TagArea.OpenTray > 0 ? SystemsTray.instance.panel.Rect.ScreenRect : null;

    private static float SlicePanelEdge => BodyCamera.Viewport.X * ScalingManager.ScaledScreenWidth;

    public bool HasAnyTags() => tags.Count > 0;

    public bool HasTag(string id) => tags.ContainsKey(id);

    public void CreateTag(string id) => CreateTag(id, Vector2.NegativeInfinity, 0, saveTags: true);

    /// <param name="startingPosition">Fractions of the free area; negative infinity asks for the next free place.</param>
    /// <returns>None for a structure that has a label already, or is not in the loaded scenes.</returns>
    public StructureTag? CreateTag(string id, Vector2 startingPosition, float manualWidthOverride, bool saveTags)
    {
        if (HasTag(id) || KestruneSceneManager.instance.GetStructureByID(id) is null
            || StructureManager.Find(guiMenu.ConvertSpecialIDToNormal(id)) is null)
        {
            return null;
        }

        FollowScreen();
        StructureTag tag = Templates.Instantiate(StructureTagTemplate.Tag, tagParent).Require<StructureTag>();
        TagLeaderLine line = Templates.Instantiate(StructureTagTemplate.LeaderLine, TagCanvas.Owner).Require<TagLeaderLine>();
        tags.Add(id, tag);
        tag.InitializeWithStructure(id, line, startingPosition, manualWidthOverride);
        needsRefresh = needsObscuredTest = haveOtherCards = haveOtherTags = true;
        if (!firstTagThisSession && !StructureTag.ShouldTagBeBlank() && SlidingAlertManager.instance is { } alerts)
        {
            firstTagThisSession = true;
            alerts.StartRoutine(TellOfBlankTags(alerts));
        }

        if (saveTags)
        {
            StartRoutine(RecordAtEndOfFrame());
        }

        return tag;
    }

    public void RemoveTag(string id, bool saveTags)
    {
        if (!tags.Remove(id, out StructureTag? tag))
        {
            return;
        }

        tag.Owner.Destroy();
        needsRefresh = needsObscuredTest = haveOtherCards = haveOtherTags = true;
        if (saveTags)
        {
            ViewNavigationController.UpdateViewNavigatorData();
        }
    }

    public void RemoveAllTags() => tags.Keys.ToList().ForEach(id => RemoveTag(id, saveTags: false));

    /// <summary>Cheap: however often it is called, the labels are refreshed once, after the camera has moved.</summary>
    public void UpdateAllTags() => needsRefresh = true;

    /// <summary>The picture of the body has moved. Once it rests, all is placed anew.</summary>
    public void FollowPicture() => needsRefresh = isPictureMoving = true;

    public Vector2 GetDefaultTagPosition(StructureTag tag) => ColumnStart(tag.Card.Size);

    public void SetStartingTagPosition(StructureTag tag, bool rightSideOfScreen)
    {
        TagArea area = TagArea.Current;
        (Vector2 size, List<Rect> taken) = (tag.Card.Size, [.. Panels(), .. Tags.Where(other => other != tag).Select(other => other.Card)]);
        tag.Place = area.Inside(columns.FreePlace(area, ColumnStart(size), size, taken, rightSideOfScreen), size);
    }

    public void SaveCurrentScreenBuffers() => savedScreenBuffers = TagArea.Current;

    public void UpdateFromRotation(bool isLandscape)
    {
        FollowScreen();
        DetermineObscuredStructuresWithTags();
    }

    /// <summary>Labels move over to the other body's structures. One without a counterpart stays, hidden.</summary>
    public void CheckTagsForGenderSwitch(string gender) => MoveTagsToThisBody(saveTags: true);

    /// <summary>A group has no one place to point at, unless it is what a tap on one of its parts selects.</summary>
    public static bool CanBeTagged(string id) =>
        KestruneSceneManager.instance.GetStructureByID(id) is { } structure
        && (UtilityFunctions.Renders(structure) || structure.Children.Any(part => part.Name.StartsWith('^') || TapTarget.IsOwnCoat(part)));

    protected override void OnCreate()
    {
        Controls.OnRotateEnd += DetermineObscuredStructuresWithTags;
        Controls.OnPanEnd += DetermineObscuredStructuresWithTags;
        BodyHighlightManager.instance.onVisibilityChange += DetermineObscuredStructuresWithTags;
        LensMover.onShift += FollowPicture;
        CameraFunctions.instance.onCameraAnimationEnded += DetermineObscuredStructuresWithTags;
        GenderController.instance.genderChangeEvent += CheckTagsForGenderSwitch;
    }

    protected override void OnFirstFrame()
    {
        SaveCurrentScreenBuffers();
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        LocalizationManager.instance.languageChangeEvent += UpdateForOtherWords;
        UniversalAppMaster.appSettingFontSizeChangeEvent += UpdateForOtherWords;
        ViewManager.instance.onPrepareForNewView += OnPrepareForNewView;
        ViewManager.instance.onLaunchQuickview += OnLaunchQuickview;
        ViewManager.instance.onFinishLaunchQuickview += OnFinishLaunchQuickview;
    }

    protected override void OnAfterUpdate()
    {
        if (haveOtherTags)
        {
            haveOtherTags = false;
            StructureTagsControl.instance?.UpdateFromSelectionChange();
        }

        // Where the picture of the body comes to rest, something else may lie before a structure, and panels before a label.
        Surroundings now = Surroundings.Now;
        needsRefresh |= now != surroundings;
        bool isMoving = isPictureMoving || now != surroundings || RoomForBody.IsBodyOnItsWay;
        needsObscuredTest |= wasMoving && !isMoving;
        (surroundings, wasMoving, isPictureMoving) = (now, isMoving, false);

        // Beside the tray, as soon as that opens.
        needsRefresh |= savedScreenBuffers != TagArea.Current || wasGliding;
        if (needsRefresh && HasAnyTags())
        {
            FollowScreen();
            tags.Values.ToList().ForEach(tag => tag.UpdateDisplay());
        }

        if (needsObscuredTest && HasAnyTags() && !IsBodyCovered)
        {
            AimAtWhatShows();

            // In a scene that plays, cards would wander to and fro with what they name.
            if (!isMoving && (haveOtherCards || AnimatedSceneController.instance?.isPlaying() != true))
            {
                PlaceAll();
                haveOtherCards = false;
            }

            needsObscuredTest = false;
        }

        // A slow frame may be all that a glide takes, and its line has to come along.
        wasGliding = Tags.Any(tag => tag.IsGliding);
        needsRefresh = false;
    }

    /// <summary>Beside the open tray or the panel of a slice: behind either, a new label would go unnoticed.</summary>
    private static Vector2 ColumnStart(Vector2 size)
    {
        float tray = UniversalAppMaster.IsIPad() ? SystemsTray.instance?.GetSystemTrayCurrentRightEdgePosition() ?? 0 : 0;
        TagArea area = TagArea.Current;
        return TagColumns.DefaultPlace(area, size, Math.Max(tray, SlicePanelEdge) - area.Margins.Left);
    }

    // A resumed view may have its labels below the menu, or just before the sign-in asks, and on a phone the hint would cover their
    // buttons. How soon the sign-in asks is up to the server.
    private static IEnumerator TellOfBlankTags(SlidingAlertManager alerts)
    {
        yield return Wait.Seconds(1);
        yield return Wait.While(IsInTheWay);
        alerts.StartRoutine(alerts.BlankTagsInSettingsAlert());
        if (alerts.currentAlert is { } hint)
        {
            yield return Wait.Until(() => hint.IsDestroyed || (!hint.IsAnimating() && IsInTheWay()));
            hint.Close();
        }

        static bool IsInTheWay() =>
            IsBodyCovered || OrvalisPopupManager.instance.HasActivePopups() || MainMenuScreen.instance.IsOpen();
    }

    private static IEnumerator RecordAtEndOfFrame()
    {
        yield return Wait.EndOfFrame;
        ViewNavigationController.NoteAnnotation();
    }

    private void MoveTagsToThisBody(bool saveTags)
    {
        GenderController body = GenderController.instance;
        foreach (StructureTag tag in Tags
            .Where(tag => body.IsObjectsGenderMismatchedWithCurrentGender(tag.GetStructureID())).ToList())
        {
            List<string> counterparts = body.CounterpartsOf(tag.GetStructureID());
            foreach ((int index, string id) in counterparts.Index().Where(counterpart => CanBeTagged(counterpart.Item)))
            {
                Vector2 place = tag.NormalizeScreenCoordinates(tag.Place - new Vector2(0, CounterpartDrop * index));
                CreateTag(id, place, tag.manualWidthOverride, saveTags)?.Want(tag.Wanted is null ? null : place, tag.IsWantedInThisWindow);
            }

            if (counterparts.Exists(HasTag))
            {
                RemoveTag(tag.GetStructureID(), saveTags);
            }
        }

        UpdateAllTags();
    }

    private void UpdateForOtherWords() => needsRefresh = needsObscuredTest = haveOtherCards = true;

    private void FollowScreen()
    {
        TagCanvas.ScaleFactor = ScalingManager.ScaleFactor;
        if (savedScreenBuffers != TagArea.Current)
        {
            tags.Values.ToList().ForEach(tag => tag.MoveOver(savedScreenBuffers));
            SaveCurrentScreenBuffers();
        }
    }
}
