namespace Orvalis.Authoring.DevTools;

/// <summary>What a scanner of script files knows about the names of types.</summary>
public static class TypeHelper
{
    public static bool IsArray(string type) => type is [_, _, .., ']'];

    /// <summary>Also within longer names.</summary>
    public static string GetShortTypeName(string type) => type.Replace("boolean", "bool").Replace("String", "string");
}
