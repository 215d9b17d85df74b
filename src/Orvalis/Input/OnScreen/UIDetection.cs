using Quorvane.EventSystem.Controls;

namespace Orvalis.Input;

/// <summary>
/// Keeps what is meant for the interface away from the body. A press belongs to where it began: a drag from the body
/// goes on across a panel, and one from a panel never reaches the body.
/// </summary>
public sealed class UIDetection : Component
{
    private static readonly List<Func<bool>> keyKeepers = [];

    private bool m_previousUIHoverState;
    private bool m_hasGainedFocus;
    private bool m_usingTouch;
    private bool m_touchStartedOverUI;
    private bool m_keysBelongToPopup;
    private bool m_wasScreenUp;
    private SceneObject? m_textBeforeScreen;

    static UIDetection() => World.Cleared += () =>
    {
        keyKeepers.Clear();
        Reset();
    };

    public static bool InputOverUI { get; private set; }

    public static bool CanUseMouse { get; private set; } = true;

    /// <summary>False while a text field is being edited or a popup, list screen, search or movie is up.</summary>
    public static bool CanUseKeyboard { get; private set; } = true;

    /// <summary>False while a touch that began on the interface lasts, and before the first touch.</summary>
    public static bool CanUseTouch { get; private set; }

    // A button that goes down in the very frame in which the pointer arrives was pressed at the new place.
    private static bool IsDraggingMouse => WasHeld(MouseButton.Left) || WasHeld(MouseButton.Right) || WasHeld(MouseButton.Middle);

    private static bool IsScreenUp => keyKeepers.Exists(isUp => isUp());

    /// <summary>For the set-up of a feature with a screen over the body: while it is up, keys and wheel do not reach the body.</summary>
    public static void KeepKeysFor(Func<bool> isUp) => keyKeepers.Add(isUp);

    public static bool SafeForScroll() => !InputOverUI && !IsScreenUp;

    protected override void OnCreate() => Reset();

    protected override void OnFocusChanged(bool focused) => m_hasGainedFocus |= focused;

    protected override void OnUpdate()
    {
        if (m_usingTouch || Controls.IsTouchDown())
        {
            FollowTouch();
        }
        else
        {
            FollowMouse();
        }

        bool isScreenUp = IsScreenUp;
        ReturnCaret(isScreenUp);

        // Shortcuts act when a key goes up, and the Space that answered a popup may be held for longer than the popup lasts.
        m_keysBelongToPopup = isScreenUp || (m_keysBelongToPopup && InputState.AnyKeyHeld);
        CanUseKeyboard = !Focus.IsEditingText && !m_keysBelongToPopup;
        m_hasGainedFocus = false;
    }

    private static void Reset()
    {
        InputOverUI = CanUseTouch = false;
        CanUseMouse = CanUseKeyboard = true;
    }

    private static bool WasHeld(MouseButton button) => InputState.IsHeld(button) && !InputState.WentDown(button);

    private static bool IsAnyFingerOverInterface()
    {
        for (int i = 0; i < InputState.Touches.Count; i++)
        {
            if (Pointers.IsOverInterface(InputState.Touches[i].Id))
            {
                return true;
            }
        }

        return false;
    }

    // To whoever was typing when he pressed what led to the screen, the letters that he types after it are text.
    private void ReturnCaret(bool isScreenUp)
    {
        if (isScreenUp && !m_wasScreenUp)
        {
            m_textBeforeScreen = Focus.TextBeforePress;
        }
        else if (m_wasScreenUp && !isScreenUp)
        {
            Focus.ReturnTo(m_textBeforeScreen);
        }

        m_wasScreenUp = isScreenUp;
    }

    private void FollowTouch()
    {
        bool isDown = Controls.IsTouchDown();
        InputOverUI = IsAnyFingerOverInterface();
        if (isDown != m_usingTouch)
        {
            m_usingTouch = isDown;
            m_touchStartedOverUI = InputOverUI;
        }

        CanUseTouch = !m_touchStartedOverUI;
        if (CanUseTouch)
        {
            Controls.EnableTouch();
        }
        else
        {
            Controls.DisableTouch();
        }
    }

    private void FollowMouse()
    {
        // A mouse that was left resting on a panel has no say while fingers are in use.
        InputOverUI = !Controls.IsInputTypeTouch() && Pointers.IsOverInterface(PointerEvent.MouseId);
        if (InputOverUI == m_previousUIHoverState || (IsDraggingMouse && !(InputOverUI && m_hasGainedFocus)))
        {
            return;
        }

        m_previousUIHoverState = InputOverUI;
        CanUseMouse = !InputOverUI;
        if (CanUseMouse)
        {
            Controls.EnableMouse();
        }
        else
        {
            Controls.DisableMouse();
        }
    }
}
