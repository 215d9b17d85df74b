using Orvalis.Search;

namespace Orvalis.Overlays;

/// <summary>Joins muscle pins and paint to the main scene.</summary>
public static class AttachmentSetup
{
    public static void Build(SceneObject managers)
    {
        managers.Add<MusclePinsControl>();
        SystemsTray.AddExtra(MuscleAttachmentsButtons.Build);
        CanvasScreens.Add(ScreenSlot.PinLabel, PinLabel.TemplatePath, PinLabel.Template);
    }
}
