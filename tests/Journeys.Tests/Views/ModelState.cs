namespace Journeys.Tests.Views;

/// <summary>How every structure of the current body looks and whether it is selected. Two copies of one count as one.</summary>
internal sealed class ModelState
{
    private const int Hidden = 0, Faded = 1, Shown = 2, Selected = 4;

    private readonly BodyAppearanceController[] looks;
    private readonly int[] states;

    private ModelState(BodyAppearanceController[] looks)
    {
        this.looks = looks;
        states = Array.ConvertAll(looks, StateOf);
        foreach ((string id, SceneObject copy) in SystemLoader.instance.DuplicateStructures)
        {
            var other = KestruneSceneManager.instance.GetStructureByID(id)!.Require<BodyAppearanceController>();
            int index = Array.IndexOf(looks, other), a = StateOf(other), b = StateOf(copy.Require<BodyAppearanceController>());
            states[index] = Math.Max(a & ~Selected, b & ~Selected) | ((a | b) & Selected);
        }
    }

    public static ModelState Now() => new([.. Model.Meshes().Select(mesh => mesh.Require<BodyAppearanceController>())]);

    /// <summary>Quicker than <see cref="Now"/>, while body and scene are the same.</summary>
    public ModelState Again() => new(looks);

    public IEnumerable<string> Differences(ModelState now) => states.AsSpan().SequenceEqual(now.states)
        ? []
        : Enumerable.Range(0, states.Length)
            .Where(i => states[i] != now.states[i])
            .Select(i => $"{looks[i].Owner} was {Words(states[i])} and is {Words(now.states[i])}");

    private static int StateOf(BodyAppearanceController look) =>
        (look.IsHidden() ? Hidden : look.IsFaded() ? Faded : Shown) | (look.IsSelected() ? Selected : 0);

    private static string Words(int state) =>
        (state & ~Selected) switch { Hidden => "hidden", Faded => "faded", _ => "shown" }
            + (state >= Selected ? ", selected" : "");
}
