using Orvalis.Accounts;
using Orvalis.InfoPanel;
using Orvalis.Views;

namespace Orvalis.Drawing;

/// <summary>Opens and closes the view's note. Subviews share their parent's; each stop of a tour has its own.</summary>
public sealed class NotepadManager : ComponentSingleton<NotepadManager>
{
    public const string TemplatePath = "universal_assets/prefabs/CanvasPrefabs/Shared/NotepadManager";

    public const string TAG_COLOR_START = "<color=#", TAG_COLOR_END = "</color>";
    public const string TAG_SIZE_START = "<size=", TAG_SIZE_END = "</size>";
    public const string TAG_ITALIC_START = "<i>", TAG_ITALIC_END = "</i>";
    public const string TAG_BOLD_START = "<b>", TAG_BOLD_END = "</b>";

    private readonly List<NotepadBox> currentNotepads = [];

    /// <summary>The record that the note on the screen is written into.</summary>
    private QuickviewJSON? keeper;

    /// <summary>Of the info box while it stands open in a large window; else 0.</summary>
    private float heightOfInfoBox;

    /// <summary>Somebody has opened the note of a tour on a phone, or writes it.</summary>
    private bool isReading;

    private bool isDrawing, isArriving;

    /// <summary>With whether a note is open.</summary>
    public event Action<bool>? onNotepadChange;

    public Func<SceneObject> notepadBoxPrefabMobile { get; set; } = NotepadTemplate.Standard;

    /// <summary>For a build whose text fields report no selection. This one never opens it.</summary>
    public Func<SceneObject> notepadBoxPrefabWebGL { get; } = NotepadTemplate.Web;

    /// <summary>The note holds something that is not in the view yet.</summary>
    public bool hasChangesToSave { get; private set; }

    /// <summary>The Escape that ends the typing must do nothing more.</summary>
    public bool HasJustEndedEditing => currentNotepads.Exists(box => box.EditEndedInFrame == Clock.FrameCount);

    /// <summary>On a phone, for the arrows to the other stops of a tour.</summary>
    private static bool IsBoxNeeded =>
        UniversalAppMaster.IsIPhone() && ViewManager.instance.GetActiveSubviewSelectionInterfaces().Contains("tour");

    /// <summary>On an upright phone, between an open info box and the note.</summary>
    private static bool IsNoRoomForBody => IsBoxOverBody && RoomForBody.Free is { IsBesideCard: false } or { IsBelowPanel: false };

    private static bool IsBoxOverBody => InfoBox.LiesOverBody && InfoBoxPositioner.instance is { IsOverMiddle: true };

    private static bool IsPressed =>
        InputState.WentDown(MouseButton.Left) || InputState.Touches.Any(touch => touch.Phase == TouchPhase.Began);

    private bool IsNoteBelowBox => InfoBoxPositioner.instance is { currentState: InfoBoxPositionerOpenedState } box
        && NoteOnScreen?.Overlaps(box.tab.ScreenRect) == true;

    /// <summary>In pixels; none without a note.</summary>
    public Rect? NoteOnScreen =>
        currentNotepads.FirstOrDefault() is { Owner: { IsActive: true } note } ? note.Rect.ScreenRect : null;

    /// <summary>It waits at the edge beside the steps of a tour.</summary>
    public bool IsNoteFolded => IsBoxNeeded && !isReading && HasOpenNotepads();

    /// <summary>What it takes from the body: one that is opened for a moment lies over it.</summary>
    public Rect? PlaceBesideBody => IsBoxNeeded && isReading ? null : NoteOnScreen;

    /// <inheritdoc cref="NotepadTemplate.Tools"/>
    public IEnumerable<SceneObject> Tools => currentNotepads.SelectMany(box => box.parts.Tools);

    public static SceneObject Template() => new SceneObject("NotepadManager").Rect.Stretch().Owner.Add<NotepadManager>().Owner;

    /// <summary>The record of a view that holds the note of what it shows now.</summary>
    public static QuickviewJSON KeeperIn(QuickviewJSON root)
    {
        QuickviewJSON parent = root.GetActiveSubviewParent() ?? root;
        return parent == root && root.GetSubviewSelectionInterface() == "tour" ? root.GetCurrentActiveView() : parent;
    }

    public bool HasOpenNotepads() => currentNotepads.Count > 0;

    [Promised]
    public bool HasChangesToSave() => hasChangesToSave;

    public void SetCanSaveChanges(bool hasChanges) => hasChangesToSave = hasChanges;

    public string? ConvertToJSON() => currentNotepads.FirstOrDefault()?.ConvertToJSON();

    /// <param name="noteData">Empty for a new note. One that cannot be read is left out.</param>
    public void CreateNotepadBox(string noteData)
    {
        NotepadBoxData? stored = noteData == "" ? null : NotepadBoxData.CreateFromJSON(noteData);
        if (HasOpenNotepads() || (stored is null && noteData != ""))
        {
            return;
        }

        NotepadBox box = Templates.Instantiate(notepadBoxPrefabMobile, Owner).Require<NotepadBox>();
        currentNotepads.Add(box);
        isReading = stored is null;
        if (stored is null)
        {
            box.PlaceBesideBody();
            if (IsBoxNeeded)
            {
                box.StandOffSteps();
            }

            KeepInfoBoxOffNote();
            box.FocusAndSaveFromFormatChange();
        }
        else
        {
            box.LoadNotepadData(stored);
            hasChangesToSave = false;
        }

        onNotepadChange?.Invoke(true);
    }

    public void RemoveNotepadBox(NotepadBox box)
    {
        currentNotepads.Remove(box);
        InfoBoxPositioner.instance?.ComeBack();
        hasChangesToSave = false;
        onNotepadChange?.Invoke(HasOpenNotepads());
        ViewNavigationController.UpdateViewNavigatorData();
    }

    /// <summary>Raises no event and stores nothing.</summary>
    public void CloseAllNotepads()
    {
        if (HasOpenNotepads())
        {
            InfoBoxPositioner.instance?.ComeBack();
        }

        currentNotepads.ForEach(box => box.Owner.Destroy());
        currentNotepads.Clear();
        hasChangesToSave = false;
    }

    /// <summary>Not as soon as the old view is left: until the new one loads, the old one may still be stored.</summary>
    public void OnInitializeQuickview(int subviewLayer, bool hasRootChanged, Action<QuickviewJSON>? viewModifyAction)
    {
        if (hasRootChanged || ViewManager.instance.GetCurrentRootView() is not { } root || KeeperIn(root) != keeper)
        {
            CloseAllNotepads();
        }
    }

    public IEnumerator OnLaunchQuickview(bool isSubview, bool isDefaultSubview)
    {
        ViewManager views = ViewManager.instance;
        keeper = views.GetCurrentRootView() is { } root ? KeeperIn(root) : null;
        QuickviewJSON?[] holders = [keeper, isSubview ? views.GetActiveSubviewParent() : null, views.GetCurrentActiveView()];
        if (holders.Select(view => view?.fields.notepadData).FirstOrDefault(note => !string.IsNullOrEmpty(note)) is { } stored)
        {
            CreateNotepadBox(stored);
            StartRoutine(KeepInfoBoxOffNoteOnArrival());
        }

        yield break;
    }

    /// <summary>
    /// The box is tucked away for a note that it would cover or leave no room for the body with, but in a large window not one that
    /// leads through the view.
    /// </summary>
    internal void KeepInfoBoxOffNote()
    {
        if (UniversalAppMaster.IsIPad() && InfoBox.IsAlwaysAvailable)
        {
            KeepNoteBesideInfoBox();
        }
        else if (HasOpenNotepads() && !IsBoxNeeded && (IsNoteBelowBox || IsNoRoomForBody))
        {
            BringNoteForward();
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        onNotepadChange += guiMenu.instance.UpdateFromNotepadChange;
        DrawManager.Instance.onDrawModeChange += MakeWayForDrawing;
        ViewManager.instance.onInitializeQuickview += OnInitializeQuickview;
        ViewManager.instance.onLaunchQuickview += OnLaunchQuickview;
        CanvasGroup look = Owner.GetOrAdd<CanvasGroup>();
        ShareableContentManager.instance.onBeginScreenshot += () => look.Alpha = 0;
        ShareableContentManager.instance.onEndScreenshot += () => look.Alpha = 1;
    }

    // The info box comes with a tap or with the drawing tools, and would hide the title of a note that lies there. Who drags the
    // note below an open box has it there.
    protected override void OnAfterUpdate()
    {
        if (IsBoxNeeded)
        {
            currentNotepads.ForEach(FoldUnlessRead);
            return;
        }

        currentNotepads.ForEach(box => box.Unfold());
        currentNotepads.ForEach(box => box.MakeWayForTray());
        ShareTopWithInfoBox();
        float height = UniversalAppMaster.IsIPad()
            && InfoBoxPositioner.instance is { currentState: InfoBoxPositionerOpenedState, animation.IsPlaying: false } open
                ? open.tab.Height
                : 0;
        if (height > heightOfInfoBox && !isArriving)
        {
            KeepNoteBesideInfoBox();
        }

        heightOfInfoBox = height;
    }

    // A tap on its title opens it, one beside it folds it again.
    private void FoldUnlessRead(NotepadBox note)
    {
        isReading = IsPressed ? Pointers.IsOver(note.Owner) : isReading;
        if (isReading)
        {
            note.Unfold();
        }
        else
        {
            note.Fold();
        }
    }

    // What is selected then shows below the two, and a tap on either brings it forward.
    private void ShareTopWithInfoBox()
    {
        if (NoteOnScreen is null || !IsBoxOverBody)
        {
            return;
        }

        NotepadBox note = currentNotepads[^1];
        if (IsPressed && IsNoteBelowBox && Pointers.IsOver(note.Owner))
        {
            BringNoteForward();
        }
        else if (IsNoRoomForBody && !note.parts.Drag.IsDragging())
        {
            note.StandBelowInfoBox();
        }
    }

    private void KeepNoteBesideInfoBox()
    {
        if (IsNoteBelowBox)
        {
            currentNotepads[^1].StandClearOf(InfoBoxPositioner.instance!);
        }
    }

    private void BringNoteForward()
    {
        InfoBoxPositioner box = InfoBoxPositioner.instance!;
        box.MinimizeInfoBox();
        currentNotepads[^1].KeepLeftOf(box.RestingLeftEdge);
    }

    // A phone has no room for the note, the tools and something to draw on. A note that is begun while drawing stays.
    private void MakeWayForDrawing(DrawingMode mode)
    {
        bool wasDrawing = isDrawing;
        isDrawing = mode != DrawingMode.Off;
        if (isDrawing != wasDrawing)
        {
            currentNotepads.ForEach(box => box.Owner.SetActive(!isDrawing || !UniversalAppMaster.IsIPhone()));
        }
    }

    private IEnumerator KeepInfoBoxOffNoteOnArrival()
    {
        isArriving = true;
        yield return RoomForBody.WaitForArrival();
        isArriving = false;
        KeepInfoBoxOffNote();
    }
}
