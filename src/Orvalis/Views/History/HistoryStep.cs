namespace Orvalis.Views;

/// <summary>
/// The text of an undo step: "event|deselectAll:select|1|2:deselect|:fade|:solid|:show|:hide|3", the second part being
/// optional; or a bare marker.
/// </summary>
public static class HistoryStep
{
    private const string Prefix = "event|";

    /// <summary>Each list holds structure IDs joined by "|".</summary>
    public static string Write(
        string select, string deselect, string fade, string solid, string show, string hide, bool deselectsAll) =>
        Prefix + (deselectsAll ? HistoryAction.DeselectAll + ":" : "")
        + $"select|{select}:deselect|{deselect}:fade|{fade}:solid|{solid}:show|{show}:hide|{hide}";

    /// <summary>One action for each ID. Of two lists that contradict each other the later holds.</summary>
    public static OrderedDictionary<string, HistoryAction> Read(string text)
    {
        OrderedDictionary<string, HistoryAction> step = [];
        foreach (string part in text.Replace(Prefix, "").Split(':', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] fields = part.Split('|');
            if (fields is [var marker])
            {
                step[marker] = new HistoryAction(marker);
            }

            if (fields is [HistoryAction.ShowAll])
            {
                AddShowAll(step);
            }

            foreach (string id in fields.Skip(1).Where(id => id != ""))
            {
                step[id] = Changed(step.GetValueOrDefault(id) ?? new HistoryAction(id), fields[0]);
            }
        }

        return step;
    }

    /// <summary>Adds what has followed within the same step.</summary>
    public static void Join(OrderedDictionary<string, HistoryAction> step, OrderedDictionary<string, HistoryAction> later)
    {
        foreach ((string id, HistoryAction action) in later)
        {
            HistoryAction before = step.GetValueOrDefault(id) ?? action;
            step.Remove(id);
            step.Add(id, action with
            {
                visible = action.visible ?? before.visible,
                faded = action.faded ?? before.faded,
                selected = action.selected ?? before.selected,
            });
        }
    }

    private static HistoryAction Changed(HistoryAction action, string command) => command switch
    {
        "show" or "hide" => action with { visible = command == "show" },
        "fade" or "solid" => action with { faded = command == "fade" },
        "select" or "deselect" => action with { selected = command == "select" },
        _ => action,
    };

    /// <summary>Everything is shown but what the script last played has taken out, and that is known only now.</summary>
    private static void AddShowAll(OrderedDictionary<string, HistoryAction> step)
    {
        void Add(SceneObject structure, bool visible)
        {
            HistoryAction action = HistoryAction.For(TimelineScript.ArgumentFor(structure)) with { visible = visible };
            step[action.actionID] = action;
        }

        foreach (SceneObject root in KestruneSceneManager.instance.GetAllRootObjects().OfType<SceneObject>())
        {
            Add(root, visible: true);
        }

        TimelineManagerFunctions player = TimelineManagerFunctions.instance;
        foreach ((string id, SceneObject disabled) in player.disabledObjects.ElementAtOrDefault(player.lastExecutedFrame) ?? [])
        {
            if (id != "")
            {
                Add(disabled, visible: false);
            }
        }
    }
}
