using Orvalis.Bench.Soak;

namespace Orvalis.Bench.Cross;

internal sealed class SceneRules : IRules
{
    /// <summary>Steps after which nothing was in sight, by the user's own doing. Undo may lead back to them.</summary>
    private readonly HashSet<(object? History, int Step)> emptied = [];

    /// <summary>What was left of the model then. It comes back like that, with a new history and perhaps in a view saved from it.</summary>
    private readonly HashSet<string> leftOvers = [];

    private (object? History, int Step, string Body, bool ShowsModel) before;

    public IEnumerable<string> Breaches()
    {
        ObjectInspectionCamera camera = ObjectInspectionCamera.instance;
        HistoryManager history = HistoryManager.instance;
        if (ARModeController.instance is { arModeOn: true })
        {
            // Who hides everything in the room finds nothing after it either, also in a view that he opened there.
            before = history.currentHistory == before.History ? before
                : (history.currentHistory, history.CurrentHistoryIndex, GenderController.instance.getGender(), before.ShowsModel);
            yield break;
        }

        (object? History, int Step, string Body, bool ShowsModel) now = (history.currentHistory, history.CurrentHistoryIndex,
            GenderController.instance.getGender(),

            // Close up, no corner of it need lie in the window. Under a screen nothing can be met.
            ModelInSight.IsInWindow(camera.mainCamera) || PatientUser.StructuresInSight().Count > 0
                || (PanelRules.IsCovered && before.ShowsModel));

        // Users may well hide all that is in sight, but only they: with a step in the history, or in a body that lacks it.
        bool isOwnDoing = now.History == before.History && (now.Step > before.Step || now.Body != before.Body);

        // What moves may leave a picture that shows nothing else, and be paused there.
        bool isOwnMove = AnimatedSceneController.instance is not null;
        string left = string.Join('|', ModelInSight.Structures().Select(structure => structure.Name).Order());
        bool comesBackEmpty = now.History != before.History && leftOvers.Contains(left);

        // What is left may lie under a panel, and leave the window when that moves.
        bool isAllHidden = isOwnDoing && !PanelRules.IsCovered && PatientUser.StructuresInSight().Count == 0;
        if (now.ShowsModel && !isAllHidden)
        {
            emptied.Remove((now.History, now.Step));
            leftOvers.Remove(left);
        }
        else if (isOwnDoing || comesBackEmpty)
        {
            emptied.Add((now.History, now.Step));
            leftOvers.Add(left);
        }
        else if (before.ShowsModel && !isOwnMove && !emptied.Contains((now.History, now.Step)))
        {
            yield return "the model is out of sight";
        }

        before = now;

        bool isLab = GrossAnatomyLabManager.instance is { inGrossAnatomyLabMode: true };
        if (isLab != (camera.GetParentRotation() != Vector3.Zero))
        {
            yield return $"the lab is {(isLab ? "open and the body stands" : "closed and the body lies")}";
        }

        if (TableObject.instance is { } lab && lab.table.IsActiveInHierarchy != isLab)
        {
            yield return $"the lab is {(isLab ? "open without" : "closed and leaves")} its table";
        }
    }
}
