namespace Stage.Rendering;

/// <summary>Numbers, colours and textures by name.</summary>
internal sealed class PropertyValues
{
    private readonly Dictionary<string, object?> values;

    public PropertyValues() => values = [];

    public PropertyValues(PropertyValues original) => values = new Dictionary<string, object?>(original.values);

    public bool TryGet(string name, out object? value) => values.TryGetValue(name, out value);

    /// <summary>Says whether that changed anything.</summary>
    public bool Set(string name, object? value)
    {
        if (values.TryGetValue(name, out object? old) && Equals(old, value))
        {
            return false;
        }

        values[name] = value;
        return true;
    }

    public bool Remove(string name) => values.Remove(name);
}
