namespace Quorvane.EventSystem.Conditions;

/// <summary>Holds once the pointer has travelled far enough with a button held, so that a shaky click stays a click.</summary>
public sealed class MouseMovementCondition(int mouseButton, float threshold) : MovementCondition(threshold)
{
    /// <summary>The threshold is in pixels of a window with this short side, and keeps its share in any other.</summary>
    private const float ReferenceShortSide = 1536;

    private float distanceTravelled;

    public int MouseButton { get; } = mouseButton;

    public override void Update()
    {
        previousPosition = currentPosition;
        currentPosition = Devices.MousePosition;
        if (Devices.ButtonWentUp(MouseButton))
        {
            distanceTravelled = 0;
        }

        if (Devices.ButtonWentDown(MouseButton))
        {
            StartAfresh();
        }
    }

    public override bool Evaluate()
    {
        if (!Devices.IsButtonHeld(MouseButton))
        {
            StartAfresh();
            return false;
        }

        distanceTravelled += LastStep;
        return distanceTravelled >= distanceThreshold * Math.Min(Screen.Width, Screen.Height) / ReferenceShortSide;
    }

    private void StartAfresh()
    {
        distanceTravelled = 0;
        previousPosition = currentPosition;
    }
}
