/*
 * Offers the labels, drawings, pins and landmarks that can be touched at the moment. The first
 * function of an action says what is possible now, as a condition or as a list of names, and the
 * second carries out the chosen one by looking the object up again by its name or ID. Labelling a
 * set is different: its choice is only a seed, from which LabelByChance draws the structures.
 */
namespace Orvalis.Bench.Cross;

/// <summary>What lies over the model: labels, drawings, notes, pins, landmarks.</summary>
internal sealed class OverlayActions : IActions
{
    public const string StopDrawing = "stop drawing";

    public const string LabelSome = "label the set";

    private const int MostLabels = 6;

    /// <summary>Any number stands for a set, whatever shows.</summary>
    private static readonly string[] Sets = [.. Enumerable.Range(0, 10_000).Select(seed => $"{seed}")];

    /// <summary>
    /// Inactive meshes are left out, so a pin that is hidden is not offered.
    /// </summary>
    private static IEnumerable<SceneObject> Pins => World.FindAll<MeshRenderer>().Select(shown => shown.Owner)
        .Where(mesh => mesh.IsActiveInHierarchy && PinNames.IsPin(mesh));

    /// <summary>The bone or tooth on which the landmarks are painted; none while it is hidden.</summary>
    private static SceneObject? LandmarkedStructure =>
        ModelInSight.Structures().FirstOrDefault(GenericLandmarkManager.instance.DoesObjectHaveLandmarkShader);

    /// <summary>
    /// Empty unless a structure in sight carries the landmarks, which is why the tap below may take
    /// LandmarkedStructure as given.
    /// </summary>
    private static List<GenericLandmarkJSON> Landmarks =>
        PatientUser.MayTouchBody && GenericLandmarkManager.instance is { m_isActive: true, IsSettingUp: false }
        && LandmarkedStructure is not null
            ? ViewManager.instance.GetCurrentActiveView()?.GetLandmarks() ?? []
            : [];

    public IEnumerable<UserAction> Actions(PatientUser user) =>
    [
        user.Button("label", () => StructureTagsControl.instance?.addTagButton.Owner),
        new(LabelSome, () => PatientUser.MayTouchBody && ViewSettings.IsFeatureOn(ViewSettings.STRUCTURE_TAGS) ? Sets : [], seed => LabelByChance(user, new Random(int.Parse(seed)))),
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
            // The colour goes first, since the selection that follows names only the structure,
            // which is the same for all its landmarks.
            GenericLandmarkManager.instance.SaveSelectionColorFromTap(Landmarks.First(landmark => landmark.GetIDString() == id).GetColor());
            SelectionFunctions.instance.SelectEvent(LandmarkedStructure!);
        })
        {
            Weight = UserAction.Central,
        },
    ];

    /// <summary>One after the other, as somebody does who selects each; every second time they are neighbours.</summary>
    private static void LabelByChance(PatientUser user, Random random)
    {
        // Sorted by name, so that a seed draws the same structures whatever order they are
        // reported in.
        KeyValuePair<string, Vector2>[] shown =
            [.. PatientUser.StructuresInSight().OrderBy(entry => entry.Key, StringComparer.Ordinal)];
        // With nothing in sight there would be no element to take as the middle.
        if (shown.Length == 0)
        {
            return;
        }

        // Drawn even when the set is not to be neighbours, so both cases use up the same random
        // numbers up to here.
        Vector2 middle = shown[random.Next(shown.Length)].Value;
        bool areNeighbours = random.Next(2) == 0;
        // The sort key is computed once for each entry: the distance from the middle, which puts
        // the middle itself first, or a random number, which shuffles. The upper bound of Next is
        // exclusive, so two to six are taken, or fewer if fewer are in sight.
        foreach (string name in shown.OrderBy(entry => areNeighbours ? Vector2.Distance(entry.Value, middle) : random.Next())
            .Take(random.Next(2, MostLabels + 1)).Select(entry => entry.Key))
        {
            // The first one may have taken the place of others, as a tapped landmark's bone does.
            if (ModelInSight.Structures().FirstOrDefault(structure => structure.Name == name) is not { } structure)
            {
                continue;
            }

            SelectionFunctions.instance.SelectEvent(structure);
            user.Rest();
            // Asks for what the selection ended on, which need not be the structure handed in.
            if (StructureTagManager.CanBeTagged(UtilityFunctions.getID(SelectionFunctions.instance.LastSelectedObject)))
            {
                StructureTagManager.instance.CreateTag(UtilityFunctions.getID(SelectionFunctions.instance.LastSelectedObject));
                user.Rest();
            }
        }

        // Half of the time the selection is cleared, so that labels are also met without one.
        if (random.Next(2) == 0)
        {
            SelectionFunctions.instance.SelectEvent(null);
        }
    }

    private static IEnumerable<StructureTag> Labels() =>
        StructureTagManager.instance.Tags.Where(label => PatientUser.CanPress(label.Owner));
}
