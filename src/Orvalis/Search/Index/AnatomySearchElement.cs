using Orvalis.Anatomy;
using Orvalis.Menus;
using Orvalis.Views;

namespace Orvalis.Search;

/// <summary>One row of the index. It offers to add a structure that is hidden, and to go to one that is shown.</summary>
public sealed class AnatomySearchElement : Component
{
    public required KestruneImageCS background { get; init; }

    public required Text objectName { get; init; }

    public required Text latinName { get; init; }

    public required KestruneImageCS icon { get; init; }

    public required SceneObject addFace { get; init; }

    public required SceneObject showMeFace { get; init; }

    public AnatomySearchResult searchResult { get; private set; } = null!;

    /// <summary>What a press on the row of a result does.</summary>
    public static void Choose(AnatomySearchResult result)
    {
        bool adds = IsHidden(result);
        KestruneAnalyticsWrapper.doEventHit(
            AnatomySearchScreen.Category, adds ? "Add button" : "Show me button", $"{result.id}({result.name})");
        void GoThere() => GoToFunctionality(result.id, result.scene, result.gender);

        if (adds)
        {
            StructureVisit.Add(result.id, result.gender);
        }
        else
        {
            GoThere();
        }

        AnatomySearchScreen.instance?.Close();
        SlidingAlertManager alerts = SlidingAlertManager.instance;
        alerts.StartRoutine(alerts.AnatomySearchGoToAlert(result.id, adds, GoThere));
    }

    /// <summary>Nothing happens once the scene has gone: the alert that offers it can outlast the view.</summary>
    public static void GoToFunctionality(string id, string scene, string gender)
    {
        Log.Info("GoTo: " + id);
        if (KestruneSceneManager.instance.IsSceneCurrent(scene) && !ViewManager.instance.CurrentlyLoadingView())
        {
            StructureVisit.GoTo(id, gender);
        }
    }

    public void Initialize(AnatomySearchResult result, bool isShaded)
    {
        searchResult = result;
        background.Toned(isShaded ? ListTones.AlternateRow : ListTones.Row);
        UpdateDisplay();
    }

    public void UpdateDisplay()
    {
        string gender = searchResult.gender;

        // Else two rows would read alike, and one of them would change the body.
        objectName.Value =
            searchResult.name + (gender == GenderController.instance.OtherGender ? StructureIcon.Mark(gender) : "");
        latinName.Sized(height: AnatomySearchTemplate.LatinHeight).Value = searchResult.latin;
        if (searchResult.IsOfBody)
        {
            icon.Sprite = StructureIcon.Dress(icon, searchResult.JoinedSystems, gender);
        }
        else
        {
            icon.Toned(StructureIcon.Ink).Sprite = SystemIcons.ForScene(searchResult.scene);
        }

        addFace.SetActive(IsHidden(searchResult));
        showMeFace.SetActive(!addFace.IsActive);
    }

    public void ButtonPressed() => Choose(searchResult);

    private static bool IsHidden(AnatomySearchResult result) =>
        KestruneSceneManager.instance.GetStructureByID(result.id) is { } structure
        && !VisibilityFunctions.instance.IsObjectVisible(structure);
}
