using Quorvane.EventSystem.Controls;

namespace Orvalis.InfoPanel;

/// <summary>What the user's hand does, as far as the body under it is concerned.</summary>
internal sealed class Hand
{
    /// <summary>Well past a double click.</summary>
    private const float Patience = 0.45f;

    /// <summary>In pixels a frame: a mouse that trembles is at rest.</summary>
    private const float Tremor = 1.5f;

    private float quietSeconds, secondsSincePress = float.PositiveInfinity;
    private bool isOnInterface;
    private Vector2 pressedAt;

    public bool HoldsBody { get; private set; }

    /// <summary>It holds the body, or turns the wheel over it.</summary>
    public bool MovesBody => HoldsBody || (!isOnInterface && InputState.Wheel != default);

    /// <summary>Whoever wants to press once more at the same place has done so.</summary>
    public bool IsAtRest => quietSeconds >= Patience;

    /// <summary>Where the body was pressed just now, so that what has changed since comes from that.</summary>
    public Vector2? JustPressedAt => secondsSincePress < Patience ? pressedAt : null;

    private static bool IsPressing =>
        InputState.Touches.Count > 0
        || InputState.IsHeld(MouseButton.Left) || InputState.IsHeld(MouseButton.Right) || InputState.IsHeld(MouseButton.Middle);

    /// <summary>Once in every frame.</summary>
    public void Watch()
    {
        bool hasMoved = InputState.PointerDelta.Length() > Tremor || InputState.Wheel != default;
        if (InputState.Touches.Count > 0)
        {
            isOnInterface = InputState.Touches.All(touch => Pointers.IsOverInterface(touch.Id));
        }
        else if (hasMoved || IsPressing)
        {
            isOnInterface = Pointers.IsOverInterface();
        }

        HoldsBody = IsPressing && !isOnInterface;
        (pressedAt, secondsSincePress) = !IsPressing ? (pressedAt, secondsSincePress + Clock.FrameTime)
            : isOnInterface ? (pressedAt, float.PositiveInfinity)
            : (Controls.CurrentInputPostion(), 0);
        quietSeconds = IsPressing || (hasMoved && !isOnInterface) ? 0 : quietSeconds + Clock.FrameTime;
    }
}
