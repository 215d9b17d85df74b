namespace Orvalis.Authoring.DevTools;

/// <summary>An option that is a line of text. It is stored when the user ends an edit. Without a field it is empty.</summary>
public sealed class DeveloperToolInputOption : DeveloperToolOption
{
    public InputField? m_inputField { get; init; }

    public override DeveloperToolOption Initialize() => m_inputField is null ? this : RestoreAndListen<string>();

    public override DeveloperToolOption SetPlaceholder(string text)
    {
        (m_inputField?.Placeholder as Text)?.Value = text;
        return this;
    }

    public override DeveloperToolOption SetValue<T>(T value)
    {
        if (m_inputField is not null && TryConvert(value, "set", typeof(T), out string? text))
        {
            m_inputField.Text = text ?? "";
        }

        return this;
    }

    public override T GetValue<T>() => Read<T>(m_inputField?.Text ?? "");

    public override void UI_SaveChanges() => SaveStoredSettingValue(GetValue<string>());

    public override void AddOnValueChangedEvent() => m_inputField?.EditEnded += _ => UI_SaveChanges();
}
