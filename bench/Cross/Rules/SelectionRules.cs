namespace Orvalis.Bench.Cross;

internal sealed class SelectionRules : IRules
{
    private static SelectionFunctions Selection => SelectionFunctions.instance;

    private static GenericLandmarkManager Landmarks => GenericLandmarkManager.instance;

    private static bool HasLandmark => Landmarks.m_isActive && Landmarks.HasSelectedLandmark();

    public IEnumerable<string> Breaches()
    {
        SceneObject? named = Selection.LastSelectedObject;
        BodyHighlightManager looks = BodyHighlightManager.instance;
        if (named is null != (Selection.SelectedObjects.Count == 0))
        {
            yield return $"the info box speaks of \"{named?.Name}\", while \"{Selection.SelectedObjects.Count}\" are selected";
        }

        if (Selection.SelectedObjects.Find(one => UtilityFunctions.Renders(one) && !looks.IsSelected(one)) is { } dark)
        {
            yield return $"\"{dark.Name}\" is selected and not lit";
        }

        if (named is null && ModelInSight.Structures().FirstOrDefault(looks.IsSelected) is { } lit)
        {
            yield return $"\"{lit.Name}\" is lit and nothing selected";
        }

        string id = UtilityFunctions.getID(named);
        if (named is not null && GenderController.instance.IsObjectsGenderMismatchedWithCurrentGender(id))
        {
            yield return $"the selected \"{named.Name}\" is of the other body";
        }

        if (HasLandmark && named is not null && !Landmarks.DoesObjectHaveLandmarkShader(named))
        {
            yield return $"the landmark \"{Landmarks.GetCurrentLandmarkName()}\" and \"{named.Name}\" are both selected";
        }

        SelectedObjectInfoControl box = SelectedObjectInfoControl.instance!;
        string shown = (!HasLandmark && SelectedObjectInfoControl.CountsSelected ? box.landmarkDetailsText : box.primaryText).Value;
        if (NameOf(named) is { } name && box.IsOn() && shown != name)
        {
            yield return $"the info box names \"{shown}\", while \"{name}\" is selected";
        }
    }

    private static string? NameOf(SceneObject? selected) =>
        HasLandmark ? Landmarks.GetCurrentLandmarkName()
        : selected is null || Landmarks.DoesObjectHaveLandmarkShader(selected) ? null
        : StructureManager.GetStructureName(guiMenu.ConvertSpecialIDToNormal(UtilityFunctions.getID(selected)));
}
