namespace Orvalis.UI;

/// <summary>
/// Keeps the buttons of features that do not exist yet disabled. Whoever builds one deletes its switch, and the compiler
/// shows the conditions to shorten; the button's handler and rules are in place.
/// </summary>
internal static class BuiltFeatures
{
    [Placeholder]
    public static bool Movies => false;
}
