namespace Orvalis.App;

/// <summary>Reads the identity of a structure from its object's name.</summary>
[Placeholder]
public static class UtilityFunctions
{
    public static string getID(SceneObject structure) => structure.Name.Contains('~') ? structure.Name.Split('~')[^1] : "";
}
