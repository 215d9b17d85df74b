using SDL;
using static SDL.SDL_EventType;

namespace Stage.Tests.Input;

public class SdlInputTests : StageTest
{
    private readonly SdlInput input = new();

    [Fact]
    public void The_systems_fingers_and_pen_get_small_ids_and_our_coordinates()
    {
        Screen.Resize(200, 100);
        Finger(SDL_EVENT_FINGER_DOWN, 7001, 0.25f, 0.25f);
        Finger(SDL_EVENT_FINGER_DOWN, 7002, 0.5f, 1);
        RunFrames();
        Assert.Equal(
            [(0, new Vector2(50, 75)), (1, new Vector2(100, 0))],
            InputState.Touches.Select(touch => (touch.Id, touch.Position)));

        Finger(SDL_EVENT_FINGER_UP, 7001, 0.25f, 0.25f);
        input.Translate(new SDL_Event { paxis = new() { type = SDL_EVENT_PEN_AXIS, value = 0.4f } });
        input.Translate(new SDL_Event { ptouch = new() { type = SDL_EVENT_PEN_DOWN, down = true, x = 10, y = 0 } });
        SyntheticInput.RunUntilTaken();
        Assert.Equal(new Touch(0, TouchPhase.Began, new Vector2(10.5f, 99.5f), Vector2.Zero, true, 0.4f), InputState.Touches[^1]);
    }

    [Theory]
    [InlineData(SDL_Keycode.SDLK_Z, SDL_Scancode.SDL_SCANCODE_Y, Key.Z)]
    [InlineData(SDL_Keycode.SDLK_KP_0, SDL_Scancode.SDL_SCANCODE_KP_0, Key.Keypad0)]
    [InlineData(SDL_Keycode.SDLK_KP_9, SDL_Scancode.SDL_SCANCODE_KP_9, Key.Keypad9)]
    [InlineData(SDL_Keycode.SDLK_F12, SDL_Scancode.SDL_SCANCODE_F12, Key.F12)]
    [InlineData(SDL_Keycode.SDLK_ESCAPE, SDL_Scancode.SDL_SCANCODE_CAPSLOCK, Key.Escape)]
    public void A_key_is_what_the_users_layout_makes_it(SDL_Keycode meaning, SDL_Scancode place, Key expected) =>
        Assert.Equal(expected, SdlKeys.Translate(meaning, place));

    [Theory]
    [InlineData(SDL_Scancode.SDL_SCANCODE_R, SDL_Keymod.SDL_KMOD_NONE, "r")]
    [InlineData(SDL_Scancode.SDL_SCANCODE_R, SDL_Keymod.SDL_KMOD_LSHIFT, "R")]
    [InlineData(SDL_Scancode.SDL_SCANCODE_R, SDL_Keymod.SDL_KMOD_LCTRL, "")]
    [InlineData(SDL_Scancode.SDL_SCANCODE_RETURN, SDL_Keymod.SDL_KMOD_NONE, "")]
    [InlineData(SDL_Scancode.SDL_SCANCODE_LEFT, SDL_Keymod.SDL_KMOD_NONE, "")]
    public void A_key_types_what_stands_on_it(SDL_Scancode place, SDL_Keymod modifiers, string expected) =>
        Assert.Equal(expected, SdlKeys.TextOf(place, modifiers));

    [Fact]
    public void The_echo_of_a_quick_tap_is_dropped_and_a_true_second_tap_is_not()
    {
        const int Press = 4, Release = 5, Pointer = 2, Mouse = 9;
        (int Kind, int Device, nuint Time)[] reports =
        [
            (Press, Mouse, 100), (Release, Mouse, 100), (Press, Pointer, 100), (Release, Pointer, 100),
            (Press, Mouse, 105), (Release, Pointer, 106),
        ];

        Assert.Equal(
            [false, false, true, true, false, false],
            reports.Select(report => X11EchoFilter.IsEcho(report.Kind, report.Device, Mouse, report.Time)).ToArray());
    }

    private void Finger(SDL_EventType type, ulong id, float x, float y) =>
        input.Translate(new SDL_Event { tfinger = new() { type = type, fingerID = (SDL_FingerID)id, x = x, y = y } });
}
