using Orvalis.Accounts;
using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Menus;
using Orvalis.Overlays;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.App;

/// <summary>Puts together what lives as long as the application: the body's anchor, the cameras and the managers.</summary>
public static class MainScene
{
    public static void Build(StartOptions options)
    {
        DeviceCanvas.RegisterTemplates();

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
            InputSetup.AddScreens();

            // Ahead of the records, so that the scene file is read on other threads meanwhile.
            managers.Add<SystemLoader>();
            managers.Add<LocalizationManager>();
            managers.Add<AssetAddressLoader>();
            managers.Add<ViewManager>();
            managers.Add<guiMenu>();
            managers.Add<FileTroubleNotice>();

            AnatomySetup.Build(managers);
            ViewSetup.Build(managers);
            InterfaceSetup.Build(managers);
            InfoBoxSetup.Build();
            PhoneBarSetup.Build();
            SubviewSetup.Build(managers);
            MenuSetup.Build(managers);
            ListScreenSetup.Build();
            TraySetup.Build();
            SearchSetup.Build(managers);
            LabelSetup.Build();
            AttachmentSetup.Build(managers);
            LandmarkSetup.Build(managers);
            CrossSectionSetup.Build();
            LabSetup.Build(managers);
            AnimationSetup.Build();
            QuizSetup.Build();
            MediaSetup.Build(managers);
            DrawingSetup.Build();
            NoteSetup.Build();
            LibrarySetup.Build(managers);
            AccountSetup.Build(managers);
            ARSetup.Build();
            SessionSetup.Build(managers);
            return managers;
        });
    }
}
