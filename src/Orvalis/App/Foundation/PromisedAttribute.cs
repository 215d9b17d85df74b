namespace Orvalis.App;

/// <summary>
/// Marks a name that others were given and may build on, though nothing here calls it. Without this mark, what nothing calls is
/// removed.
/// </summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class PromisedAttribute : Attribute;
