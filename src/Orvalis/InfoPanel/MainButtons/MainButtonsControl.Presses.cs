using Orvalis.Anatomy;
using Orvalis.Input;
using Orvalis.Overlays;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

// What the buttons do. Each has taken its own click before these run.
public sealed partial class MainButtonsControl
{
    private const string Category = "Content Box";

    /// <summary>The second click of a double click must not ask for a second view.</summary>
    private static bool MayLaunch => Selection is not null && !ViewManager.instance.CurrentlyLoadingView();

    public void InfoButton()
    {
        KestruneAnalyticsWrapper.doEventHit("Info Box", "Info Button");
        Texts?.InfoPressed();
        TurnOff(definitionsButton, diseasesButton);
        UpdateTitle();
    }

    public void DefinitionsButton()
    {
        KestruneAnalyticsWrapper.doEventHit(Category, "Definition");
        Texts?.DefinitionsPressed();
        TurnOff(infoButton, diseasesButton);
    }

    public void DiseasesButton()
    {
        KestruneAnalyticsWrapper.doEventHit(Category, "Pathology");
        Texts?.DiseasesPressed();
        TurnOff(definitionsButton, infoButton);
    }

    public void PronunciationButton()
    {
        if (IsLandmarkSelected)
        {
            KestruneAnalyticsWrapper.doEventHit(Category, "Generic Landmarks usage", "Generic: Pronunciation");
        }
        else if (Selection is not null)
        {
            KestruneAnalyticsWrapper.doEventHit(Category, "Pronunciation");
        }
        else
        {
            Log.Error("PronunciationButton ERROR - Button pressed with nothing to pronounce");
        }

        if (PronunciationAddress is { Length: > 0 } address)
        {
            // A second press says the name again, so it does not put the light out.
            pronunciationButton.TurnOn();
            PronunciationManager.instance?.PlayPronunciation(address, pronunciationButton);
        }
    }

    /// <summary>Of two fingers that press at once, the other may just have taken the selection away.</summary>
    internal void Listen()
    {
        if (IsLandmarkSelected || Selection is not null)
        {
            PronunciationButton();
        }
    }

    public void DetailsButton()
    {
        if (MayLaunch && VisibilityButtonsControl.instance is not { animation.IsPlaying: true }
            && StructureManager.DoesStructureHaveExploreView(SelectedID))
        {
            StructureVisit.Explore(SelectedID);
        }
    }

    /// <summary>
    /// Opens a view of nothing but the selected structures and what completes them, from where the camera is, then closes in on them.
    /// </summary>
    public void IsolateButton()
    {
        if (MayLaunch)
        {
            StartRoutine(Isolate([.. SelectionFunctions.instance.SelectedObjects.Distinct()]));
        }
    }

    private static IEnumerator Isolate(List<SceneObject> structures)
    {
        const int MostNamed = SelectedObjectInfoControl.MostNamed;
        bool isInLab = GrossAnatomyLabManager.instance is { inGrossAnatomyLabMode: true };
        List<SceneObject> wholes = structures.FindAll(part =>
            !structures.Exists(whole => whole != part && VisibilityFunctions.IsPartOf(part, whole)));
        string timeline = ObjectInspectionCamera.instance.GetCameraString(isInLab) + string.Concat(structures
            .Concat(wholes.SelectMany(RadiusBlaster.CompanionsOf))
            .Select(structure => TimelineScript.Item(TimelineScript.EnableRender, "~" + UtilityFunctions.getID(structure))));
        var view = QuickviewJSON.Create(
            timeline,
            GenderController.instance.m_gender,
            KestruneSceneManager.instance.GetLatestScene(),
            ActiveView?.GetViewSettings());
        var names = wholes.Take(MostNamed)
            .Select(structure => guiMenu.ConvertSpecialIDToNormal(UtilityFunctions.getID(structure)))
            .Where(id => StructureManager.Find(id) is not null).Select(StructureManager.GetStructureName);
        view.fields.name = string.Join("; ", names) + (wholes.Count > MostNamed ? " …" : "");
        yield return ViewManager.instance.LaunchQuickviewAsync(view);

        if (!ViewManager.instance.IsLaunching)
        {
            Framing.CloseInOnModel();

            // A reset leads back to here, not to where the body was seen from.
            HistoryManager history = HistoryManager.instance;
            history.TrackHistoryFromView(TimelineScript.WithCamera(history.OpeningScript, StateScript.CameraAtRest));
        }
    }
}
