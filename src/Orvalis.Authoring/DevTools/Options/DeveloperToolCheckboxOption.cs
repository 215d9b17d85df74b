namespace Orvalis.Authoring.DevTools;

/// <summary>
/// An option that is on or off. It is stored at every change, also one made by code. Without a toggle it is off.
/// </summary>
public sealed class DeveloperToolCheckboxOption : DeveloperToolOption
{
    public Toggle? m_toggle { get; init; }

    public override DeveloperToolOption Initialize() => m_toggle is null ? this : RestoreAndListen<bool>();

    public override DeveloperToolOption SetValue<T>(T value)
    {
        if (m_toggle is not null && TryConvert(value, "set", typeof(T), out bool isOn))
        {
            m_toggle.IsOn = isOn;
        }

        return this;
    }

    public override T GetValue<T>() => Read<T>(m_toggle is { IsOn: true });

    public override void UI_SaveChanges() => SaveStoredSettingValue(GetValue<bool>());

    public override void AddOnValueChangedEvent() => m_toggle?.ValueChanged += _ => UI_SaveChanges();
}
