namespace Orvalis.App;

/// <summary>
/// Marks a name that others were given and may build on, though nothing here calls, sets or passes it. Without this mark, what
/// nothing names is removed.
/// </summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class PromisedAttribute : Attribute;
