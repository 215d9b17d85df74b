namespace Orvalis.Bench.Cross;

/// <summary>What lies over the model: labels, drawings, notes, pins, landmarks.</summary>
internal sealed class OverlayActions : IActions
{
    public const string StopDrawing = "stop drawing";

    private static IEnumerable<SceneObject> Pins => World.FindAll<MeshRenderer>().Select(shown => shown.Owner)
        .Where(mesh => mesh.IsActiveInHierarchy && PinNames.IsPin(mesh));

    /// <summary>The bone or tooth on which the landmarks are painted; none while it is hidden.</summary>
    private static SceneObject? LandmarkedStructure =>
        ModelInSight.Structures().FirstOrDefault(GenericLandmarkManager.instance.DoesObjectHaveLandmarkShader);

    private static List<GenericLandmarkJSON> Landmarks =>
        PatientUser.MayTouchBody && GenericLandmarkManager.instance is { m_isActive: true, IsSettingUp: false }
        && LandmarkedStructure is not null
            ? ViewManager.instance.GetCurrentActiveView()?.GetLandmarks() ?? []
            : [];

    public IEnumerable<UserAction> Actions(PatientUser user) =>
    [
        user.Button("label", () => StructureTagsControl.instance?.addTagButton.Owner),
        new("tap the label of", () => Labels().Select(label => label.GetStructureID()),
            id => user.Press(Labels().First(label => label.GetStructureID() == id).Owner)),
        new("close the label of", () => Labels().Select(label => label.GetStructureID()),
            id => user.Press(Labels().First(label => label.GetStructureID() == id).closeButton.Owner)),
        new("draw a line", () => DrawManager.Instance.IsInEditMode(), () =>
            user.Drag(Screen.Size * new Vector2(0.35f, 0.5f), Screen.Size * new Vector2(0.45f, 0.55f))),
        new(StopDrawing, () => !DrawManager.Instance.IsOff(), BarActions.Draw),
        new("tap the pin", () => PatientUser.MayTouchBody ? Pins.Select(pin => pin.Name) : [],
            name => SelectionFunctions.instance.SelectEvent(Pins.First(pin => pin.Name == name)))
        {
            Weight = UserAction.Central,
        },
        new("tap the landmark", () => Landmarks.Select(landmark => landmark.GetIDString()).OfType<string>(), id =>
        {
            GenericLandmarkManager.instance.SaveSelectionColorFromTap(Landmarks.First(landmark => landmark.GetIDString() == id).GetColor());
            SelectionFunctions.instance.SelectEvent(LandmarkedStructure!);
        })
        {
            Weight = UserAction.Central,
        },
    ];

    private static IEnumerable<StructureTag> Labels() =>
        StructureTagManager.instance.Tags.Where(label => PatientUser.CanPress(label.Owner));
}
