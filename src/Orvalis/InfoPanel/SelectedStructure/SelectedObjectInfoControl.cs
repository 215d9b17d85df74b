using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>
/// The section that names the selected structure or landmark. Its name is a button that opens the breadcrumb, the list
/// of what the structure belongs to; beside it stands the button that reveals its neighbours.
/// </summary>
public sealed partial class SelectedObjectInfoControl : InfoBoxSection<SelectedObjectInfoControl>
{
    /// <summary>More selected structures are counted, and only the last of them is named.</summary>
    internal const int MostNamed = 3;

    /// <summary>No name takes as much, in any language and size.</summary>
    private const float MostHeight = 500;

    /// <summary>What the section does not fall below: a press on "Select others" must not move the buttons under it.</summary>
    private float heldHeight;

    private (SceneObject? Last, int Count) heldFor;

    private Routine? radiusBlastWait, radiusBlastCheck;

    public required AnimatedButton radiusBlastButton { get; init; }

    /// <summary>It carries the three texts and the caret.</summary>
    public required AnimatedButton breadcrumbButton { get; init; }

    public required SceneObject breadcrumbArrow { get; init; }

    public required StructureTexts Texts { get; init; }

    public Text primaryText => Texts.Name;

    public Text latinText => Texts.Latin;

    [Promised] public Text landmarkDetailsText => Texts.Details;

    internal override bool OnlySpeaks => true;

    /// <summary>Beside the texts.</summary>
    internal SceneObject[] Buttons => [radiusBlastButton.Owner, breadcrumbArrow];

    protected override bool FollowsLanguage => true;

    private static SceneObject? Selection => SelectionFunctions.instance.LastSelectedObject;

    /// <summary>What belongs to the one that is named does not count beside it.</summary>
    internal static int SelectedCount =>
        Selection is { } named
            ? 1 + SelectionFunctions.instance.SelectedObjects.Count(other => !VisibilityFunctions.IsPartOf(other, named))
            : 0;

    // The number may come from a stranger's link.
    private static float NotedHeight =>
        Numbers.ParseOr(ViewSettings.GetStringValue(ViewSettings.HELD_NAME_HEIGHT), 0) is > 0 and < MostHeight and var noted ? noted : 0;

    private static bool OffersRadiusBlast => ViewSettings.IsFeatureOn(ViewSettings.RADIUS_BLAST);

    private static string? UnselectedTextID => ViewManager.instance.GetCurrentActiveView()?.GetUnselectedTextID(localized: false);

    /// <summary>So many are selected that their number stands in the place of the name, and the last one's name below.</summary>
    public static bool CountsSelected => SelectedCount > MostNamed;

    /// <summary>In a low box the drawing tools need all the height.</summary>
    internal static bool GivesWayToDrawing => InfoBox.instance is { IsLow: true } && !DrawManager.Instance.IsOff();

    /// <summary>With one row of the breadcrumb, if that is open.</summary>
    public override float LeastHeight =>
        IsOn() ? GetBreadcrumbButtonHeight() + Math.Min(GetBreadCrumbViewHeight(), Sizes.Pressable) : 0;

    /// <summary>A view comes back with the box as high as it was, or the body would stand elsewhere.</summary>
    public static void NoteHeight(QuickviewJSON view) =>
        view.Note(ViewSettings.HELD_NAME_HEIGHT, instance is { heldHeight: > 0 and var height } ? Numbers.Format(height) : null);

    public bool IsActive() => IsOn();

    public override void DetermineActiveState(bool force = false) => UpdateFromSelectionChange();

    public override void UpdateFromSelectionChange()
    {
        // Another language or size of the texts comes here too, and must leave no trace when it is taken back.
        (SceneObject?, int) selected = (Selection, SelectedCount);
        heldHeight = !CountsSelected ? 0
            : ViewManager.instance.IsLaunching ? NotedHeight
            : selected == heldFor ? heldHeight
            : IsOn() ? GetBreadcrumbButtonHeight()
            : 0;
        heldFor = selected;
        RadiusBlaster.ResetRadiusBlast();
        UpdateRadiusBlast(false);
        UpdateText();

        // An open state is entered again, since the new texts have other heights.
        State next = ChooseState();
        ChangeState(next, skipIfSame: next is SelectedObjectInfoOffState);
        if (next is SelectedObjectInfoBreadcrumbTextOnlyState)
        {
            radiusBlastWait = StartRoutine(WaitToActivateRadiusBlastButton(false));
        }
    }

    /// <summary>With nothing to say it keeps the name, which is still seen while the section closes.</summary>
    public void UpdateText()
    {
        GenericLandmarkManager landmarks = GenericLandmarkManager.instance;
        if (landmarks.m_isActive && landmarks.HasSelectedLandmark())
        {
            UpdateTextForLandmark(
                landmarks.GetCurrentLandmarkName(), landmarks.GetCurrentLandmarkLatin(), landmarks.GetCurrentLandmarkText());
        }
        else if (landmarks.m_isActive && (Selection is null || landmarks.DoesObjectHaveLandmarkShader(Selection)))
        {
            UpdateTextForLandmark("", "", "");
        }
        else if (Selection is { } structure)
        {
            string id = guiMenu.ConvertSpecialIDToNormal(UtilityFunctions.getID(structure));
            string name = StructureManager.GetStructureName(id) ?? structure.Name.Split('#')[0];
            if (CountsSelected)
            {
                Texts.Show(LocalizationManager.Text("many_structures").Replace("[Number]", Numbers.Format(SelectedCount)), details: name);
            }
            else
            {
                Texts.Show(name, StructureManager.Find(id) is null ? "" : StructureManager.GetStructureLatinName(id));
            }
        }
        else if (LocalizationManager.HasText(UnselectedTextID))
        {
            // A view that asks for a pin has its answer.
            MusclePinsControl pins = MusclePinsControl.instance;
            Texts.Show(pins.HasSelectedPin()
                ? MusclePinsControl.filterPinName(pins.GetSelectedPinName())
                : LocalizationManager.Text(UnselectedTextID));
        }
    }

    /// <summary>Without a name it shows what the view says while nothing is selected.</summary>
    public void UpdateTextForLandmark(string? name, string? latin, string? text)
    {
        if (string.IsNullOrEmpty(name) && LocalizationManager.HasText(UnselectedTextID))
        {
            name = LocalizationManager.Text(UnselectedTextID);
        }
        else if (string.IsNullOrEmpty(name))
        {
            Log.Warning("Missing text ID: " + UnselectedTextID);
            name = "ERROR";
        }

        // On an upright phone the drawing tools need the text's room, or little would be left to draw on.
        bool hasRoom = !UniversalAppMaster.IsIPhone() || DrawManager.Instance.IsOff();
        Texts.Show(name, latin, hasRoom ? ProcessSpecialText(text) : "");
        ChangeState(currentState, skipIfSame: false);
    }

    public static string ProcessSpecialText(string? text) => LandmarkTextFormat.Apply(text, LocalizationManager.Language);

    /// <param name="changeClicking">Set when the press that is under way has used up the last ring of neighbours.</param>
    public void UpdateRadiusBlast(bool changeClicking)
    {
        radiusBlastWait?.Stop();

        // Where only the texts are shown they take the button's room as well.
        bool hasRoom = ViewSettings.IsFeatureOn(ViewSettings.BREADCRUMB_HIERARCHY);
        radiusBlastButton.Owner.SetActive(OffersRadiusBlast && (hasRoom || radiusBlastButton.Owner.IsActive));
        if (OffersRadiusBlast && RadiusBlaster.HasRadiusBlastAvailable(Selection))
        {
            radiusBlastButton.TurnOff();
        }
        else
        {
            radiusBlastButton.Disable(false, changeClicking);
        }
    }

    public IEnumerator WaitToActivateRadiusBlastButton(bool shouldBeActive)
    {
        yield return Wait.While(() => radiusBlastButton.animation.IsPlaying);
        radiusBlastButton.Owner.SetActive(shouldBeActive && OffersRadiusBlast);
    }

    public void RadiusBlastButtonPressed()
    {
        KestruneAnalyticsWrapper.doEventHit("Content Box", "Radius Blast");
        RadiusBlaster.RevealAroundSelection();
    }

    public float GetBreadcrumbButtonHeight() => Math.Max(Math.Max(Texts.Height, heldHeight), desiredHeightData.desiredHeight);

    public override float GetDesiredHeight() => IsOn() ? GetBreadcrumbButtonHeight() + GetBreadCrumbViewHeight() : 0;

    public override void FitToLowBox()
    {
        if (!DrawManager.Instance.IsOff())
        {
            DetermineActiveState();
        }
        else if (IsOn())
        {
            ChangeState(currentState, skipIfSame: false);
        }
    }

    protected override State FirstState() => new SelectedObjectInfoBreadcrumbNormalState(this);

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        BodyHighlightManager.instance.onVisibilityChange += () =>
        {
            radiusBlastCheck?.Stop();
            radiusBlastCheck = IsRunning && Selection is not null ? StartRoutine(FollowVisibility()) : null;
        };
    }

    // Hiding or showing others leaves the selection as it is. They count as hidden only once they have faded out.
    private IEnumerator FollowVisibility()
    {
        yield return null;
        yield return Wait.While(() => BodyHighlightManager.instance.Hidden.Any(look => look.animating));
        if (IsOn() && radiusBlastButton.Owner.IsActive)
        {
            UpdateRadiusBlast(false);
        }
    }

    private State ChooseState()
    {
        if (GivesWayToDrawing || !ViewSettings.IsFeatureOn(ViewSettings.SHOW_STRUCTURE_NAME))
        {
            return new SelectedObjectInfoOffState(this);
        }

        if (ViewSettings.IsFeatureOn(ViewSettings.BREADCRUMB_HIERARCHY))
        {
            return Selection is null ? new SelectedObjectInfoOffState(this)
                : IsOpen() && SelectionHasParents ? new SelectedObjectInfoBreadcrumbOpenState(this, skipBreadcrumbToggle: false)
                : new SelectedObjectInfoBreadcrumbNormalState(this);
        }

        bool hasText =
            Selection is not null || GenericLandmarkManager.instance.m_isActive || !string.IsNullOrEmpty(UnselectedTextID);
        return hasText ? new SelectedObjectInfoBreadcrumbTextOnlyState(this) : new SelectedObjectInfoOffState(this);
    }
}
