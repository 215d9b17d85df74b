namespace Orvalis.Anatomy;

/// <summary>Reveals the neighbours of a structure.</summary>
[Placeholder]
public static class RadiusBlaster
{
    public static string RadiusBlast(bool skipHistory) => "";

    public static bool HasRadiusBlastAvailable(SceneObject? structure) => false;

    public static bool ParentSearchException(string id) => false;
}
