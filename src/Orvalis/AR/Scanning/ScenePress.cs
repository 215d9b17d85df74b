/*
 * Reports where a press on the room began or ended in this frame, or null if none did. Open
 * popups, the main menu, the content list and the search screen each rule out both events, whereas
 * IsDown looks at the raw input alone.
 */
using Orvalis.Menus;
using Orvalis.Search;

namespace Orvalis.AR;

/// <summary>This frame's first finger, or else the left mouse button, as far as it is meant for the room.</summary>
internal static class ScenePress
{
    public static Vector2? Began =>
        IsForRoom && !guiMenu.instance.checkTouch() ? At(TouchPhase.Began, InputState.WentDown) : null;

    /// <summary>
    /// Lifting one of several fingers does not count as an end, nor does an interrupted press.
    /// </summary>
    public static Vector2? Ended =>
        IsForRoom && InputState.Touches.Count <= 1 && !InputState.WasInterrupted ? At(TouchPhase.Ended, InputState.WentUp) : null;

    public static bool IsDown => InputState.IsHeld(MouseButton.Left) || InputState.Touches.Any(touch => !touch.IsOver);

    private static bool IsForRoom => !OrvalisPopupManager.instance.HasActivePopups() && !MainMenuScreen.instance.IsOpen()
        && OrvalisContentDrivenListManager.instance?.IsScreenOpen() != true && AnatomySearchScreen.instance?.IsOpen() != true;

    /// <summary>
    /// As soon as there is a touch, the mouse is not asked, even if the touch is in another phase.
    /// </summary>
    private static Vector2? At(TouchPhase phase, Func<MouseButton, bool> didSo) => InputState.Touches switch
    {
        [var first, ..] => first.Phase == phase ? first.Position : null,
        _ => didSo(MouseButton.Left) ? InputState.PointerPosition : null,
    };
}
