namespace Orvalis.UI;

/// <summary>Joins the phone's bar to the main scene.</summary>
[Placeholder]
public static class PhoneBarSetup
{
    public static void Build(SceneObject managers) { }
}
