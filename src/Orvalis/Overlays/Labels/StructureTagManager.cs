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
    private bool firstTagThisSession;
    private bool needsRefresh, isPictureMoving, wasPictureMoving;
    private bool haveNewSizes, mustMakeWay;
    private Surroundings surroundingsBefore;
    private Dictionary<StructureTag, Vector2> placesBefore = [];

    public required SceneObject tagParent { get; init; }

    /// <summary>Holds the leader lines.</summary>
    public required CanvasRoot TagCanvas { get; init; }

    /// <summary>In the order in which they were made.</summary>
    public IReadOnlyList<StructureTag> Tags => tags.Values;

    private static Rect? BoxOnScreen => InfoBoxPositioner.instance is { IsOnScreen: true } box ? box.tab.ScreenRect : null;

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
        if (UniversalAppMaster.IsIPhone() && startingPosition == Vector2.NegativeInfinity)
        {
            PlaceBesideBody([tag]);
        }

        needsRefresh = needsObscuredTest = mustMakeWay = true;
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
        needsRefresh = mustMakeWay = true;
        if (saveTags)
        {
            ViewNavigationController.UpdateViewNavigatorData();
        }
    }

    public void RemoveAllTags() => tags.Keys.ToList().ForEach(id => RemoveTag(id, saveTags: false));

    /// <summary>Cheap: however often it is called, the labels are refreshed once, after the camera has moved.</summary>
    public void UpdateAllTags() => needsRefresh = true;

    /// <summary>Beside the open tray or the panel of a slice: behind either, a new label would go unnoticed.</summary>
    public Vector2 GetDefaultTagPosition(StructureTag tag)
    {
        float tray = UniversalAppMaster.IsIPad() ? SystemsTray.instance?.GetSystemTrayCurrentRightEdgePosition() ?? 0 : 0;
        TagArea area = TagArea.Current;
        return TagColumns.DefaultPlace(area, tag.Card.Size, Math.Max(tray, SlicePanelEdge) - area.Margins.Left);
    }

    public void SetStartingTagPosition(StructureTag tag, bool rightSideOfScreen)
    {
        List<Rect> taken = TakenBesides([tag]);
        isNewInColumn = true;
        TagArea area = TagArea.Current;
        Vector2 size = tag.Card.Size;
        tag.Place = area.Inside(columns.FreePlace(area, GetDefaultTagPosition(tag), size, taken, rightSideOfScreen), size);
    }

    public void SaveCurrentScreenBuffers() => savedScreenBuffers = TagArea.Current;

    public void UpdateFromRotation(bool isLandscape)
    {
        FollowScreen();
        UpdateAllTags();
        if (UniversalAppMaster.IsIPhone())
        {
            StartRoutine(Uncover([.. Tags.Where(tag => !tag.GoHome())]));
        }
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
        // Where the picture of the body comes to rest, something else may lie before a structure.
        bool hasPictureArrived = wasPictureMoving && !isPictureMoving;
        needsObscuredTest |= hasPictureArrived;
        (wasPictureMoving, isPictureMoving) = (isPictureMoving, false);

        Surroundings surroundings = Surroundings.Now;
        bool isMoving = surroundings.Box != surroundingsBefore.Box || RoomForBody.IsBodyOnItsWay;
        if (isMoving)
        {
            RememberPlaces();
        }

        mustMakeWay |= hasPictureArrived || isMoving;
        surroundingsBefore = surroundings;
        if (mustMakeWay && !isMoving && !isPictureMoving && HasAnyTags())
        {
            mustMakeWay = false;
            MakeWay();
        }

        // Beside the tray, as soon as that opens.
        needsRefresh |= savedScreenBuffers != TagArea.Current;
        if (needsRefresh && HasAnyTags())
        {
            FollowScreen();
            tags.Values.ToList().ForEach(tag => tag.UpdateDisplay());
            if (haveNewSizes)
            {
                MoveApart();
            }
        }

        if (needsObscuredTest && HasAnyTags() && !IsBodyCovered)
        {
            AimAtWhatShows();
            Untangle();
            DimObscuredTags();
            needsObscuredTest = false;
        }

        needsRefresh = haveNewSizes = false;
        placesBefore = Tags.ToDictionary(tag => tag, tag => tag.Place);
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
                CreateTag(id, place, tag.manualWidthOverride, saveTags);
            }

            if (counterparts.Exists(HasTag))
            {
                RemoveTag(tag.GetStructureID(), saveTags);
            }
        }

        UpdateAllTags();
        StructureTagsControl.instance?.UpdateFromSelectionChange();
    }

    private void FollowPicture() => needsRefresh = isPictureMoving = true;

    private void UpdateForOtherWords()
    {
        RememberPlaces();
        needsRefresh = haveNewSizes = true;
    }

    // Larger cards would lie over those below them. Whoever stands free stays.
    private void MoveApart()
    {
        List<Rect> settled = [];
        foreach (StructureTag tag in Tags.OrderByDescending(tag => tag.Card.Max.Y).ToList())
        {
            if (settled.Exists(tag.Card.Overlaps))
            {
                TagArea area = TagArea.Current;
                Vector2 size = tag.Card.Size;
                tag.Place = area.Inside(columns.FreePlace(area, tag.Place, size, settled), size);
                tag.UpdateDisplay();
            }

            settled.Add(tag.Card);
        }
    }

    /// <summary>The other labels, the info box, the buttons over the body and the note.</summary>
    private List<Rect> TakenBesides(IReadOnlyCollection<StructureTag> moving)
    {
        Rect?[] panels =
        [
            BoxOnScreen,
            NotepadManager.instance?.NoteOnScreen,
        ];
        float scale = ScalingManager.ScaleFactor;
        return
        [
            .. Tags.Where(other => !moving.Contains(other)).Select(other => other.Card),
            .. panels.OfType<Rect>().Concat(RoomForBody.Free.Buttons ?? []).Select(panel => Rect.Between(panel.Min / scale, panel.Max / scale)),
        ];
    }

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
