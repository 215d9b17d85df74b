namespace Orvalis.Overlays;

/// <summary>Joins muscle pins and paint to the main scene.</summary>
[Placeholder]
public static class AttachmentSetup
{
    public static void Build(SceneObject managers)
    {
        CanvasScreens.Add(ScreenSlot.PinLabel, PinLabel.TemplatePath, PinLabel.Template);
    }
}
