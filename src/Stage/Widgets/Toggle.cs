namespace Stage.Widgets;

/// <summary>A control that is on or off: a check box, or in a <see cref="ToggleGroup"/> one choice of several.</summary>
public class Toggle : Selectable, IPointerClickHandler
{
    private bool isOn;

    /// <summary>Raised on every real change, by the user or by code.</summary>
    public event Action<bool>? ValueChanged;

    public bool IsOn
    {
        get => isOn;
        set => Set(value, notify: true);
    }

    /// <summary>An object that is active exactly while the toggle is on.</summary>
    public SceneObject? Mark
    {
        get;
        set
        {
            field = value;
            value?.SetActive(isOn);
        }
    }

    public ToggleGroup? Group
    {
        get;
        set
        {
            field?.Leave(this);
            field = value;
            value?.Join(this);
        }
    }

    public void SetWithoutNotify(bool value) => Set(value, notify: false);

    public void RemoveAllListeners() => ValueChanged = null;

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.IsPrimary && IsUsable)
        {
            IsOn = !IsOn;
        }
    }

    public override void OnKeyboardFrame() => ClickOnSpace();

    internal void Apply(bool value, bool notify)
    {
        if (value == isOn)
        {
            return;
        }

        isOn = value;
        Mark?.SetActive(value);
        if (value)
        {
            Group?.SwitchOffOthers(this, notify);
        }

        OnValueShown();
        if (notify)
        {
            ValueChanged?.Invoke(value);
        }
    }

    /// <summary>After every change of the value, also a silent one.</summary>
    protected virtual void OnValueShown() { }

    private void Set(bool value, bool notify)
    {
        bool mustStayOn = Group is { AllowsSwitchOff: false, IsRunning: true };
        if (value || !mustStayOn)
        {
            Apply(value, notify);
        }
    }
}
