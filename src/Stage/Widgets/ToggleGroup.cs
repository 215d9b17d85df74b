namespace Stage.Widgets;

/// <summary>Lets at most one of its toggles be on, and keeps that one on unless told otherwise.</summary>
public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> members = [];

    /// <summary>Whether the toggle that is on may be switched off, leaving none.</summary>
    public bool AllowsSwitchOff { get; set; }

    public Toggle? ActiveToggle => members.Find(member => member is { IsOn: true, IsDestroyed: false });

    internal void Join(Toggle toggle)
    {
        members.RemoveAll(member => member.IsDestroyed);
        members.Add(toggle);
        if (toggle.IsOn)
        {
            SwitchOffOthers(toggle, notify: true);
        }
    }

    internal void Leave(Toggle toggle) => members.Remove(toggle);

    internal void SwitchOffOthers(Toggle kept, bool notify)
    {
        foreach (Toggle member in members.Where(member => member != kept && !member.IsDestroyed).ToArray())
        {
            member.Apply(false, notify);
        }
    }
}
