namespace Orvalis.App;

/// <summary>Puts together what lives as long as the application: the body's anchor, the cameras and the managers.</summary>
public static class MainScene
{
    public static void Build(StartOptions options)
    {
        DeviceCanvas.RegisterTemplates();
        Templates.Register(SystemLoader.ARControlsPath, ARModeController.Template);
        AnatomyShaders.Register();
        SceneComponents.Register(nameof(SceneParent), SceneParent.AddFromScene);

        // Everything stands before the first creation callback, and those come in the order of the lines below.
        SceneObject.Build(() =>
        {
            var managers = new SceneObject("RefMan");
            managers.Add<ReferenceManager>();
            managers.Add(new UniversalAppMaster { Options = options });
            managers.Add<ColorManager>();

            var body = new SceneObject("Body");
            new SceneObject("Scenes", body).Add<KestruneSceneManager>();
            _ = new SceneObject("GUI");
            managers.Add<Main_ZQ>();
            CameraRig.Build();
            InputSetup.Build();

            // Ahead of the records, so that the scene file is read on other threads meanwhile.
            managers.Add<SystemLoader>();
            managers.Add<LocalizationManager>();
            managers.Add<AssetAddressLoader>();
            managers.Add<ViewManager>();
            managers.Add<guiMenu>();
            managers.Add<OnboardingManager>();
            managers.Add<UnreadableSceneNotice>();

            managers.Add<BodyHighlightManager>();
            managers.Add<GenderController>();
            managers.Add<GUIFunctions>();
            managers.Add<VisibilityFunctions>();
            managers.Add<SelectionFunctions>();
            managers.Add<SystemAndRegionManager>();
            managers.Add<TimelineManagerFunctions>();
            managers.Add<HistoryManager>();
            managers.Add<GenericLandmarkManager>();
            return managers;
        });
    }
}
