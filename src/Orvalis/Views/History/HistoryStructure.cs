using Orvalis.Anatomy;

namespace Orvalis.Views;

/// <summary>A structure or group that a history mentions, and the meshes that a script's command on it reaches.</summary>
public sealed class HistoryStructure(SceneObject structure)
{
    private readonly string argument = TimelineScript.ArgumentFor(structure);

    public SceneObject Object { get; } = structure;

    public string objectID { get; } = UtilityFunctions.getID(structure);

    /// <summary>No command on it is played on the current body.</summary>
    public bool IsOfOtherBody { get; } =
        GenderController.instance.IsObjectsGenderMismatchedWithCurrentGender(UtilityFunctions.getID(structure));

    /// <summary>Itself or the meshes below it: what selecting it selects.</summary>
    public List<SceneObject> Meshes => field ??= [.. MeshesOf(Object).Select(FirstCopy)];

    /// <summary>
    /// What showing, fading or hiding it changes: its visibility group and its twins in the other body come along.
    /// </summary>
    public List<SceneObject> Reach => field ??= [.. Members().Select(FirstCopy)];

    /// <summary>Of what is modelled twice within its reach, by the first copy, the one that showing it draws while none is drawn.</summary>
    public IReadOnlyDictionary<SceneObject, SceneObject> Copies =>
        field ??= Members().Where(member => VisibilityFunctions.OtherCopy(member) is not null)
            .DistinctBy(FirstCopy).ToDictionary(FirstCopy);

    public string Item(string command) => TimelineScript.Item(command, argument);

    public List<SceneObject> Twins() =>
        [.. GenderController.instance.CounterpartsOf(objectID)
            .Select(KestruneSceneManager.instance.GetStructureByID).OfType<SceneObject>()];

    /// <summary>The two copies of a structure that is modelled twice count as one, whichever is drawn.</summary>
    private static SceneObject FirstCopy(SceneObject mesh) =>
        VisibilityFunctions.OtherCopy(mesh) is { } copy && string.CompareOrdinal(copy.Name, mesh.Name) < 0 ? copy : mesh;

    private static List<SceneObject> MeshesOf(SceneObject structure)
    {
        List<SceneObject> meshes = [];
        Collect(structure);
        return meshes;

        void Collect(SceneObject member)
        {
            if (UtilityFunctions.Renders(member))
            {
                meshes.Add(member);
                return;
            }

            foreach (SceneObject child in member.Children.Where(child => child.Layer != Layers.Outline))
            {
                Collect(child);
            }
        }
    }

    private IEnumerable<SceneObject> Members() =>
        IsOfOtherBody ? MeshesOf(Object) : Twins().Prepend(Object).SelectMany(ReachOf);

    private static List<SceneObject> ReachOf(SceneObject structure)
    {
        if (!KestruneSceneManager.instance.IsObjectInAVisibilityGroup(structure))
        {
            return MeshesOf(structure);
        }

        List<SceneObject> members = [];
        KestruneSceneManager.instance.HandleVisibilityGroups(structure, members.Add);
        return [.. members.Where(UtilityFunctions.Renders)];
    }
}
