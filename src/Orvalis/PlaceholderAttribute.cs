namespace Orvalis;

/// <summary>
/// Marks a class or member that only stands in for a feature not built yet and gives a harmless answer.
/// The test command counts the marks; whoever builds the feature removes them.
/// </summary>
[AttributeUsage(AttributeTargets.All, Inherited = false)]
public sealed class PlaceholderAttribute : Attribute;
