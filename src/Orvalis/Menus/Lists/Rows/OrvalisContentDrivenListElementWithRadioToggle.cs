namespace Orvalis.Menus;

/// <summary>
/// One choice of several. The stored one is turned on when the list opens, and that runs its operation too: so an
/// operation must do no harm when asked for what is already so.
/// </summary>
public sealed class OrvalisContentDrivenListElementWithRadioToggle : OrvalisContentDrivenListElement
{
    public Toggle toggle => Owner.Require<Toggle>();

    public override void SetRightArea(string kind, string binding, string? colorID = null)
    {
        toggle.Group = parentScreen.toggleGroup;
        base.SetRightArea(kind, binding, colorID);
    }

    public override void SetButtonPressWithCallback(string callback)
    {
        buttonCallback = callback;
        SetButtonPressWithAction(TogglePress);
    }

    /// <summary>Runs an action when this row becomes the chosen one.</summary>
    public override void SetButtonPressWithAction(Action? action) => SetButtonPressWithAction(isOn =>
    {
        if (isOn)
        {
            action?.Invoke();
        }
    });

    public void SetButtonPressWithAction(Action<bool> action)
    {
        toggle.RemoveAllListeners();
        toggle.ValueChanged += action;
    }

    public void TogglePress(bool isOn) => ListCallbacks.Send(isOn ? buttonCallback : "");

    public override void UpdateRelatedPlayerPrefInfo()
    {
        if (relatedPlayerPref.Split('|') is [var key, var value, ..] && Settings.GetText(key) == value)
        {
            toggle.IsOn = true;
        }
    }

    public override void SetElementEnabled(bool isEnabled)
    {
        base.SetElementEnabled(isEnabled);
        toggle.Interactable = isEnabled;
    }
}
