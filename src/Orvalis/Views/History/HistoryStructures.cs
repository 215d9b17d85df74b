namespace Orvalis.Views;

/// <summary>
/// What the actions of one history mean on one body. Looked up once, because a script is built after every change.
/// </summary>
public sealed class HistoryStructures
{
    private readonly Dictionary<SceneObject, HistoryStructure> byObject = [];
    private readonly Dictionary<string, HistoryStructure[]> byActionID = [];

    /// <summary>
    /// The structure of an action or, if it is the other body's, its twins; none for an ID that no scene has. One that
    /// only the other body has stays as it is, so that a stored script serves both.
    /// </summary>
    public HistoryStructure[] Of(HistoryAction action) =>
        byActionID.TryGetValue(action.actionID, out HistoryStructure[]? known)
            ? known
            : byActionID[action.actionID] = Find(action);

    public HistoryStructure Of(SceneObject structure) =>
        byObject.TryGetValue(structure, out HistoryStructure? known) ? known : byObject[structure] = new(structure);

    private HistoryStructure[] Find(HistoryAction action)
    {
        if (TimelineScript.Find(action.Argument) is not { } found)
        {
            return [];
        }

        HistoryStructure structure = Of(found);
        return structure.IsOfOtherBody && structure.Twins() is { Count: > 0 } twins ? [.. twins.Select(Of)] : [structure];
    }
}
