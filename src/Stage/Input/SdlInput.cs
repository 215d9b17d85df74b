using SDL;
using static SDL.SDL_EventType;
using static Stage.Input.InputEvent;

namespace Stage.Input;

/// <summary>Turns the window's input events into ours.</summary>
internal sealed class SdlInput
{
    /// <summary>The index in this list is our id for the touch; a free place is null.</summary>
    private readonly List<Contact?> contacts = [];
    private float penPressure = 1;

    public void Translate(in SDL_Event happened)
    {
        switch (happened.Type)
        {
            case SDL_EVENT_KEY_DOWN or SDL_EVENT_KEY_UP:
                Translate(happened.key);
                break;
            case SDL_EVENT_TEXT_INPUT:
                InputState.Enqueue(new TextTyped(happened.text.GetText() ?? ""));
                break;
            case SDL_EVENT_TEXT_EDITING:
                Compose(happened.edit.GetText() ?? "", happened.edit.start);
                break;
            case SDL_EVENT_MOUSE_MOTION:
                InputState.Enqueue(new PointerMoved(ToPixels(happened.motion.x, happened.motion.y)));
                break;
            case SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EVENT_MOUSE_BUTTON_UP:
                Translate(happened.button);
                break;
            case SDL_EVENT_MOUSE_WHEEL:
                InputState.Enqueue(new WheelTurned(new Vector2(happened.wheel.x, happened.wheel.y)));
                break;
            case SDL_EVENT_WINDOW_MOUSE_LEAVE:
                InputState.Enqueue(new PointerLeft());
                break;
            case SDL_EVENT_FINGER_DOWN or SDL_EVENT_FINGER_MOTION or SDL_EVENT_FINGER_UP or SDL_EVENT_FINGER_CANCELED:
                Translate(happened.tfinger);
                break;
            case SDL_EVENT_PEN_DOWN or SDL_EVENT_PEN_UP:
                TouchPhase phase = happened.ptouch.down ? TouchPhase.Began : TouchPhase.Ended;
                ReportPen(happened.ptouch.which, phase, happened.ptouch.x, happened.ptouch.y);
                break;
            case SDL_EVENT_PEN_MOTION:
                ReportPen(happened.pmotion.which, TouchPhase.Moved, happened.pmotion.x, happened.pmotion.y);
                break;
            case SDL_EVENT_PEN_AXIS when happened.paxis.axis == SDL_PenAxis.SDL_PEN_AXIS_PRESSURE:
                penPressure = happened.paxis.value;
                ReportPen(happened.paxis.which, TouchPhase.Moved, happened.paxis.x, happened.paxis.y);
                break;
        }
    }

    /// <summary>Lets go of everything that is held: its release will go to another window.</summary>
    public void LoseFocus()
    {
        contacts.Clear();
        InputState.Enqueue(new FocusLost());
    }

    // The middle of the pixel, so that the top row is still inside the screen and rounding down names the right row.
    private static Vector2 ToPixels(float x, float y) =>
        new(x * Window.PixelDensity + 0.5f, Screen.Height - y * Window.PixelDensity - 0.5f);

    private static void Translate(in SDL_KeyboardEvent stroke)
    {
        Key key = SdlKeys.Translate(stroke.key, stroke.scancode);
        if (key != Key.None)
        {
            InputState.Enqueue(new KeyChanged(key, stroke.down));
        }

        if (stroke.down && !InputState.IsTextInputActive && SdlKeys.TextOf(stroke.scancode, stroke.mod) is { Length: > 0 } text)
        {
            InputState.Enqueue(new TextTyped(text, IsEarly: true));
        }
    }

    private static void Translate(in SDL_MouseButtonEvent press)
    {
        MouseButton? button = press.Button switch
        {
            SDLButton.SDL_BUTTON_LEFT => MouseButton.Left,
            SDLButton.SDL_BUTTON_RIGHT => MouseButton.Right,
            SDLButton.SDL_BUTTON_MIDDLE => MouseButton.Middle,
            _ => null,
        };
        if (button is not null)
        {
            InputState.Enqueue(new PointerMoved(ToPixels(press.x, press.y)));
            InputState.Enqueue(new ButtonChanged(button.Value, press.down));
        }
    }

    // The system counts whole characters, a string counts their halves.
    private static void Compose(string text, int charactersBeforeCaret)
    {
        int caret = charactersBeforeCaret < 0
            ? text.Length
            : text.EnumerateRunes().Take(charactersBeforeCaret).Sum(rune => rune.Utf16SequenceLength);
        InputState.Enqueue(new CompositionChanged(text, caret));
    }

    private void Translate(in SDL_TouchFingerEvent finger)
    {
        // Fingers on a touch pad have no place on the screen; they arrive as pointer and wheel as well.
        if (Window.Exists && SDL3.SDL_GetTouchDeviceType(finger.touchID) > SDL_TouchDeviceType.SDL_TOUCH_DEVICE_DIRECT)
        {
            return;
        }

        TouchPhase phase = finger.type switch
        {
            SDL_EVENT_FINGER_DOWN => TouchPhase.Began,
            SDL_EVENT_FINGER_UP => TouchPhase.Ended,
            SDL_EVENT_FINGER_CANCELED => TouchPhase.Canceled,
            _ => TouchPhase.Moved,
        };
        var contact = new Contact(IsPen: false, (ulong)finger.touchID, (ulong)finger.fingerID);
        Report(contact, phase, new Vector2(finger.x, 1 - finger.y) * Screen.Size, finger.pressure);
    }

    private void ReportPen(SDL_PenID pen, TouchPhase phase, float x, float y) =>
        Report(new Contact(IsPen: true, (ulong)pen, 0), phase, ToPixels(x, y), penPressure);

    private void Report(Contact contact, TouchPhase phase, Vector2 position, float pressure)
    {
        int id = contacts.IndexOf(contact);
        if (id < 0 && phase != TouchPhase.Began)
        {
            return;
        }

        if (id < 0)
        {
            if (!contacts.Contains(null))
            {
                contacts.Add(null);
            }

            id = contacts.IndexOf(null);
        }

        contacts[id] = phase is TouchPhase.Ended or TouchPhase.Canceled ? null : contact;
        InputState.Enqueue(new TouchChanged(id, phase, position, contact.IsPen, pressure));
    }

    private readonly record struct Contact(bool IsPen, ulong Device, ulong Finger);
}
