namespace Orvalis.Anatomy;

/// <summary>Joins the body's look, selection and visibility to the main scene.</summary>
public static class AnatomySetup
{
    public static void Build(SceneObject managers)
    {
        AnatomyShaders.Register();
        SceneComponents.Register(nameof(SceneParent), SceneParent.AddFromScene);
        managers.Add<BodyHighlightManager>();
        managers.Add<GenderController>();
        managers.Add<GUIFunctions>();
        managers.Add<VisibilityFunctions>();
        managers.Add<SelectionFunctions>();
        managers.Add<SystemAndRegionManager>();
    }
}
