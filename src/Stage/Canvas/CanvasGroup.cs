namespace Stage.Canvas;

/// <summary>Fades, locks or lets the pointer through everything on and below its object.</summary>
public sealed class CanvasGroup : CanvasComponent
{
    /// <summary>Multiplied into each graphic. A group faded to nothing still catches the pointer.</summary>
    public float Alpha
    {
        get;
        set => SetLook(ref field, Maths.Clamp01(value));
    } = 1;

    public bool Interactable
    {
        get;
        set => SetLook(ref field, value);
    } = true;

    public bool BlocksPointer { get; set; } = true;

    /// <summary>False when a group on the object or above it is not interactable.</summary>
    public static bool AllowsInteraction(SceneObject target)
    {
        for (SceneObject? member = target; member is not null; member = member.Parent)
        {
            if (member.OwnRect?.Working<CanvasGroup>() is { Interactable: false })
            {
                return false;
            }
        }

        return true;
    }
}
