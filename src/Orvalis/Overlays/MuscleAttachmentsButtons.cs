namespace Orvalis.Overlays;

/// <summary>The buttons that show pins and paint of muscle attachments.</summary>
[Placeholder]
public sealed class MuscleAttachmentsButtons : ComponentSingleton<MuscleAttachmentsButtons>
{
    public void UpdateButtonStates() { }
}
