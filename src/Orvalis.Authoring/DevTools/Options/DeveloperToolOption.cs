namespace Orvalis.Authoring.DevTools;

/// <summary>
/// A widget whose value outlasts a restart, under the key ID + "_value". It knows nothing of what the value means. Set the
/// ID first, and initialise last.
/// </summary>
public class DeveloperToolOption : Component
{
    public string ID { get; protected set; } = "";

    public Text? m_title { get; init; }

    protected string StoredSettingKey => ID + "_value";

    public DeveloperToolOption SetID(string id)
    {
        ID = id;
        return this;
    }

    public DeveloperToolOption SetTitle(string title)
    {
        m_title?.Value = title;
        return this;
    }

    /// <summary>
    /// Takes on the stored value, or stores the widget's if there is none, and from then on stores each change.
    /// </summary>
    public virtual DeveloperToolOption Initialize() => throw new NotImplementedException("Initialize() not implemented.");

    public virtual DeveloperToolOption SetPlaceholder(string text) =>
        throw new NotImplementedException("SetPlaceholder() not implemented.");

    public virtual DeveloperToolOption SetValue<T>(T value) =>
        throw new NotImplementedException("SetValue<T>() not implemented.");

    public virtual T GetValue<T>() => throw new NotImplementedException("GetValue<T>() not implemented.");

    public virtual void UI_SaveChanges() => throw new NotImplementedException("UI_SaveChanges() not implemented.");

    public virtual void AddOnValueChangedEvent() =>
        throw new NotImplementedException("AddOnValueChangedEvent() not implemented.");

    /// <summary>Only truth values and texts are stored; any other type reads as its default.</summary>
    public T GetStoredSettingValue<T>() =>
        typeof(T) == typeof(bool) ? (T)(object)(Settings.GetInt(StoredSettingKey) == 1)
        : typeof(T) == typeof(string) ? (T)(object)Settings.GetText(StoredSettingKey)
        : default!;

    public void SaveStoredSettingValue<T>(T value)
    {
        if (value is bool isOn)
        {
            Settings.SetInt(StoredSettingKey, isOn ? 1 : 0);
        }
        else if (value is string text)
        {
            Settings.SetText(StoredSettingKey, text);
        }
    }

    /// <summary>What <see cref="Initialize"/> does for a widget whose own value is a <typeparamref name="T"/>.</summary>
    protected DeveloperToolOption RestoreAndListen<T>()
    {
        if (Settings.Has(StoredSettingKey))
        {
            SetValue(GetStoredSettingValue<T>());
        }
        else
        {
            UI_SaveChanges();
        }

        AddOnValueChangedEvent();
        return this;
    }

    protected T Read<T>(object? own) =>
        TryConvert(own, "get", typeof(T), out T value) ? value : typeof(T) == typeof(string) ? (T)(object)"" : default!;

    /// <param name="verb">With <paramref name="named"/>, for the error line.</param>
    protected bool TryConvert<T>(object? value, string verb, Type named, out T converted)
    {
        try
        {
            converted = (T)Convert.ChangeType(value, typeof(T), CultureInfo.InvariantCulture)!;
            return true;
        }
        catch (Exception error) when (error is FormatException or InvalidCastException or OverflowException)
        {
            Log.Error($"Unable to {verb} value of type {named.Name} for option {ID}.\n{error.Message}\n{error.StackTrace}");
            converted = default!;
            return false;
        }
    }
}
