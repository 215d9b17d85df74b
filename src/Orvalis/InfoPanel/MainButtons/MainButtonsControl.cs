using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>
/// The row of what can be done with the selected structure: read, listen, explore, isolate. In a view with an info text
/// it has a button for that too, and stays open with only this and the view's title while nothing is selected.
/// </summary>
public sealed partial class MainButtonsControl : InfoBoxSection<MainButtonsControl>
{
    private static readonly string[] Features =
    [
        ViewSettings.DEFINITIONS, ViewSettings.NIH_DISEASES, ViewSettings.PRONUNCIATIONS, ViewSettings.EXPLORE_VIEW_BUTTON,
        ViewSettings.ISOLATE_MODE,
    ];

    private const string Definition = "definition", Diseases = "diseases";

    /// <summary>What was being read when the active view was left; empty for nothing.</summary>
    public static string NotedText => ViewSettings.GetStringValue(NoteKey);

    public static bool ViewHasInfo => !string.IsNullOrEmpty(ActiveView?.GetInfo(localized: false));

    /// <summary>Its parent is shown and hidden with it.</summary>
    public required Text titleText { get; init; }

    public required AnimatedButton infoButton { get; init; }

    public required AnimatedButton definitionsButton { get; init; }

    public required AnimatedButton diseasesButton { get; init; }

    public required AnimatedButton pronunciationButton { get; init; }

    public required AnimatedButton detailsButton { get; init; }

    public required AnimatedButton isolateButton { get; init; }

    public required LabelledButtonRow Row { get; init; }

    /// <summary>As of the last update.</summary>
    public bool m_hasSelection { get; private set; }

    /// <summary>Whichever of the three.</summary>
    public bool IsTextOpen => OpenText is not null;

    protected override bool FollowsLanguage => true;

    private AnimatedButton? OpenText => Array.Find([infoButton, definitionsButton, diseasesButton], button => button.IsOn());

    /// <summary>An upright phone has its own, since there the text covers the body.</summary>
    private static string NoteKey => InfoBox.LiesOverBody ? ViewSettings.OPEN_TEXT_OVER_BODY : ViewSettings.OPEN_TEXT;

    private static QuickviewJSON? ActiveView => ViewManager.instance.GetCurrentActiveView();

    private static SceneObject? Selection => SelectionFunctions.instance.LastSelectedObject;

    private static string SelectedID => guiMenu.ConvertSpecialIDToNormal(UtilityFunctions.getID(Selection));

    private static bool IsLandmarkSelected =>
        GenericLandmarkManager.instance is { m_isActive: true } all && all.HasSelectedLandmark();

    private static DefinitionsAndDiseasesControl? Texts => DefinitionsAndDiseasesControl.instance;

    private static string? PronunciationAddress =>
        IsLandmarkSelected ? GenericLandmarkManager.instance.GetPronunciationString()
        : SelectedID == "" ? null
        : StructureManager.GetStructurePronunciation(SelectedID);

    public bool IsOpen() => IsOn();

    public override void DetermineActiveState(bool force = false) => UpdateFromSelectionChange();

    public override void UpdateFromSelectionChange()
    {
        m_hasSelection = IsLandmarkSelected
            || (Selection is { } structure && !GenericLandmarkManager.instance.DoesObjectHaveLandmarkShader(structure));
        bool infoMode = ViewHasInfo && !m_hasSelection;
        if (infoMode && (definitionsButton.IsOn() || diseasesButton.IsOn()))
        {
            Texts?.Close();
        }

        SetOn(DrawManager.Instance.IsOff() && (ViewHasInfo || (m_hasSelection && Features.Any(IsOffered))));
        infoButton.Owner.SetActive(ViewHasInfo);
        TurnOff(pronunciationButton);
        UpdateTitle();
        UpdateButtons(infoMode);
    }

    /// <param name="infoMode">Nothing is selected, so only the info button is shown.</param>
    public void UpdateButtons(bool infoMode = false)
    {
        // Ancestors may have diseases of which none holds for this part of them; the list would be empty.
        bool hasDiseases = guiMenu.DoesNIHExist(Selection) && DefinitionsAndDiseasesControl.DiseasesOf(Selection).Count > 0;
        bool hasSound = PronunciationManager.instance is not null && LocalizationManager.Language == Languages.English
            && !string.IsNullOrEmpty(PronunciationAddress);
        bool hasView = SelectedID != "" && StructureManager.DoesStructureHaveExploreView(SelectedID);

        definitionsButton.Offer(IsOffered(ViewSettings.DEFINITIONS));
        diseasesButton.Offer(IsOffered(ViewSettings.NIH_DISEASES) && hasDiseases);
        pronunciationButton.Offer(IsOffered(ViewSettings.PRONUNCIATIONS) && hasSound);
        detailsButton.Offer(IsOffered(ViewSettings.EXPLORE_VIEW_BUTTON) && hasView);
        detailsButton.image!.Sprite = (detailsButton.IsActive() ? ExploreIcon() : null) ?? Icons.Get("details");
        isolateButton.Offer(IsOffered(ViewSettings.ISOLATE_MODE) && Selection is not null);
        SetSelectedStructureButtonsActive(!infoMode);
    }

    public void TurnOffDefinitionsAndDiseases()
    {
        TurnOff(definitionsButton, diseasesButton);
        Texts?.DetermineActiveState();
    }

    /// <returns>What opens the same text again.</returns>
    public Action? CloseTexts()
    {
        AnimatedButton? open = OpenText;
        TurnOff(infoButton);
        TurnOffDefinitionsAndDiseases();
        UpdateTitle();
        return open is null ? null : () =>
        {
            open.TurnOn(force: true);
            UpdateTitle();
            Texts?.DetermineActiveState();
        };
    }

    /// <summary>A view comes back with what was being read about its selection, or the body would stand elsewhere.</summary>
    public static void NoteOpenText(QuickviewJSON view)
    {
        if (instance is { } row && !ViewManager.instance.CurrentlyLoadingView())
        {
            view.AddCustomDataKeyVal(NoteKey, row.definitionsButton.IsOn() ? Definition : row.diseasesButton.IsOn() ? Diseases : "");
        }
    }

    /// <summary>Once what was selected is selected again.</summary>
    /// <param name="text">As <see cref="NotedText"/> was when the view began to load.</param>
    public void OpenAgain(string text)
    {
        AnimatedButton? noted = !m_hasSelection ? null : text switch
        {
            Definition => definitionsButton,
            Diseases => diseasesButton,
            _ => null,
        };
        if (noted?.IsActive() == true)
        {
            TurnOff(infoButton, definitionsButton, diseasesButton);
            noted.TurnOn(force: true);
        }

        Texts?.DetermineActiveState();
    }

    public void OnPrepareForNewView() => TurnOffDefinitionsAndDiseases();

    protected override State FirstState() => new InfoBoxSectionState(this);

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        ViewManager.instance.onPrepareForNewView += OnPrepareForNewView;
    }

    private static bool IsOffered(string feature) => ViewSettings.IsFeatureOn(feature);

    /// <summary>What Explore leads to. A rendered picture cannot be made out at this size, so only drawings count.</summary>
    private static Sprite? ExploreIcon()
    {
        QuickviewJSON? first = StructureManager.GetStructureExploreView(SelectedID)?.GetSubviewAtIndex(0);
        string?[] names =
        [
            StructureManager.Find(SelectedID)?.fields.exploreViewIcon,
            first?.GetStringValue(ViewSettings.THUMB_UP_STATE_ICON),
            first?.GetThumbnailPaths()?.FirstOrDefault(),
        ];
        return names.Where(name => !string.IsNullOrEmpty(name))
            .Select(name => Sprite.LoadSheet(ContentPaths.StructureThumb(name)).GetValueOrDefault(""))
            .FirstOrDefault(drawing => drawing is not null);
    }

    private static void TurnOff(params AnimatedButton[] switches)
    {
        foreach (AnimatedButton button in switches.Where(button => button.IsActive()))
        {
            button.TurnOff();
        }
    }

    private void SetSelectedStructureButtonsActive(bool active)
    {
        foreach (AnimatedButton button in Row.Buttons.Where(button => button != infoButton))
        {
            button.Owner.SetActive(active);
        }

        Row.Arrange(fillsRow: active);
    }

    private void UpdateTitle()
    {
        string? key = ActiveView?.GetName(localized: false);
        bool hasTitle = ViewHasInfo && ViewSettings.GetBoolValue(ViewSettings.SHOW_VIEW_TITLE_TEXT)
            && LocalizationManager.HasText(key);
        titleText.Value = hasTitle ? LocalizationManager.Text(key!) : "";
        titleText.Owner.Parent!.SetActive(hasTitle && !m_hasSelection && !infoButton.IsOn());
    }
}
