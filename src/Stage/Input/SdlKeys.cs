using System.Text;
using SDL;
using static SDL.SDL_Scancode;

namespace Stage.Input;

/// <summary>Says which of our keys the system means.</summary>
internal static class SdlKeys
{
    public static Key Translate(SDL_Keycode meaning, SDL_Scancode place) =>
        ByPlace(place) is var key and not Key.None ? key : ByCharacter((uint)meaning);

    /// <summary>What the key types by itself. An input method or a dead key would make something else of it.</summary>
    public static string TextOf(SDL_Scancode place, SDL_Keymod modifiers)
    {
        const SDL_Keymod Shortcut = SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_GUI | SDL_Keymod.SDL_KMOD_LALT;
        uint character = (uint)SDL3.SDL_GetKeyFromScancode(place, modifiers, false);
        return (modifiers & Shortcut) == 0 && Rune.IsValid(character) && !Rune.IsControl(new Rune(character))
            ? new Rune(character).ToString()
            : "";
    }

    private static Key ByCharacter(uint character) => character switch
    {
        >= 'a' and <= 'z' => Key.A + (int)(character - 'a'),
        >= '0' and <= '9' => Key.Digit0 + (int)(character - '0'),
        '\e' => Key.Escape,
        '\r' => Key.Return,
        '\t' => Key.Tab,
        '\b' => Key.Backspace,
        ' ' => Key.Space,
        '+' => Key.Plus,
        '-' => Key.Minus,
        '=' => Key.Equal,
        ',' => Key.Comma,
        '.' => Key.Period,
        '/' => Key.Slash,
        '\\' => Key.Backslash,
        ';' => Key.Semicolon,
        '\'' => Key.Quote,
        '`' => Key.BackQuote,
        '[' => Key.LeftBracket,
        ']' => Key.RightBracket,
        _ => Key.None,
    };

    private static Key ByPlace(SDL_Scancode place) => place switch
    {
        >= SDL_SCANCODE_F1 and <= SDL_SCANCODE_F12 => Key.F1 + (place - SDL_SCANCODE_F1),
        >= SDL_SCANCODE_KP_1 and <= SDL_SCANCODE_KP_9 => Key.Keypad1 + (place - SDL_SCANCODE_KP_1),
        SDL_SCANCODE_KP_0 => Key.Keypad0,
        SDL_SCANCODE_KP_ENTER => Key.KeypadEnter,
        SDL_SCANCODE_KP_PLUS => Key.KeypadPlus,
        SDL_SCANCODE_KP_MINUS => Key.KeypadMinus,
        SDL_SCANCODE_KP_MULTIPLY => Key.KeypadMultiply,
        SDL_SCANCODE_KP_DIVIDE => Key.KeypadDivide,
        SDL_SCANCODE_KP_PERIOD => Key.KeypadPeriod,
        SDL_SCANCODE_AC_BACK => Key.Escape,
        SDL_SCANCODE_DELETE => Key.Delete,
        SDL_SCANCODE_INSERT => Key.Insert,
        SDL_SCANCODE_LEFT => Key.Left,
        SDL_SCANCODE_RIGHT => Key.Right,
        SDL_SCANCODE_UP => Key.Up,
        SDL_SCANCODE_DOWN => Key.Down,
        SDL_SCANCODE_HOME => Key.Home,
        SDL_SCANCODE_END => Key.End,
        SDL_SCANCODE_PAGEUP => Key.PageUp,
        SDL_SCANCODE_PAGEDOWN => Key.PageDown,
        SDL_SCANCODE_LSHIFT => Key.LeftShift,
        SDL_SCANCODE_RSHIFT => Key.RightShift,
        SDL_SCANCODE_LCTRL => Key.LeftControl,
        SDL_SCANCODE_RCTRL => Key.RightControl,
        SDL_SCANCODE_LALT => Key.LeftAlt,
        SDL_SCANCODE_RALT => Key.RightAlt,
        SDL_SCANCODE_LGUI => Key.LeftCommand,
        SDL_SCANCODE_RGUI => Key.RightCommand,
        _ => Key.None,
    };
}
