using static Stage.Input.InputEvent;

namespace Stage.Input;

/// <summary>Folds events into the state that one frame sees, and knows which event would hide an earlier one.</summary>
internal sealed class InputSnapshot
{
    private bool pointerMoved;

    public Switches<Key> Keys { get; } = new();

    public Switches<MouseButton> Buttons { get; } = new();

    public List<Touch> Touches { get; } = [];

    public List<Keystroke> Keystrokes { get; } = [];

    public Vector2 Pointer { get; private set; }

    public Vector2 PointerDelta { get; private set; }

    public bool IsPointerInside { get; private set; }

    public Vector2 Wheel { get; private set; }

    public string Composition { get; private set; } = "";

    public int CompositionCaret { get; private set; }

    public bool WasInterrupted { get; private set; }

    public bool HadEvents { get; private set; }

    public void BeginFrame()
    {
        Keys.BeginFrame();
        Buttons.BeginFrame();
        Keystrokes.Clear();
        PointerDelta = Wheel = Vector2.Zero;
        pointerMoved = WasInterrupted = HadEvents = false;
        Touches.RemoveAll(touch => touch.IsOver);
        for (int i = 0; i < Touches.Count; i++)
        {
            Touches[i] = Touches[i] with { Phase = TouchPhase.Stationary, Delta = Vector2.Zero };
        }
    }

    /// <summary>
    /// Whether taking the event now would overwrite, or change the meaning of, something this frame has to show.
    /// </summary>
    public bool MustWait(InputEvent next) => WasInterrupted || next switch
    {
        KeyChanged { Key: >= Key.LeftShift } key => Keys.Changed(key.Key) || HasActed(),
        KeyChanged key => Keys.Changed(key.Key) || (key.IsDown && (HasTyped() || HasClicked() || BeginsChord())),
        ButtonChanged button => Buttons.Changed(button.Button) || HasTyped() || (pointerMoved && Buttons.Held.Count > 0),
        PointerMoved or PointerLeft => Buttons.AnyChanged || (Wheel != Vector2.Zero && Buttons.Held.Count == 0),
        TouchChanged touch => MustWait(touch),
        TextTyped { IsEarly: true } => HasClicked(),
        FocusLost => HadEvents,
        _ => false,
    };

    public void Apply(InputEvent next)
    {
        HadEvents = true;
        switch (next)
        {
            case KeyChanged key:
                Apply(key);
                break;
            case ButtonChanged button:
                // The way to the place of a press is not part of the drag that begins there.
                PointerDelta = Vector2.Zero;
                pointerMoved = false;
                Buttons.Set(button.Button, button.IsDown);
                break;
            case PointerMoved move:
                Apply(move);
                break;
            case PointerLeft:
                IsPointerInside = false;
                break;
            case WheelTurned wheel:
                Wheel += wheel.Notches;
                break;
            case TouchChanged touch:
                Apply(touch);
                break;
            case TextTyped { IsEarly: true } when !InputState.IsTextInputActive:
                break;
            case TextTyped typed:
                Keystrokes.Add(new Keystroke(Key.None, typed.Text));
                EndComposition();
                break;
            case CompositionChanged composition:
                Composition = composition.Text;
                CompositionCaret = Math.Clamp(composition.Caret, 0, Composition.Length);
                break;
            case FocusLost:
                Interrupt();
                break;
        }
    }

    public void EndComposition() => (Composition, CompositionCaret) = ("", 0);

    private bool HasTyped() => Keystrokes.Exists(stroke => stroke.Key == Key.None);

    private bool HasActed() => Keystrokes.Count > 0 || Wheel != Vector2.Zero || HasClicked();

    /// <summary>What is typed next may be meant for what that opens.</summary>
    private bool HasClicked() =>
        Buttons.AnyChanged || Touches.Exists(touch => touch.Phase == TouchPhase.Began || touch.IsOver);

    /// <summary>Shift + Z is Shift held and then Z, also when a slow frame brings both. Text knows its capitals by itself.</summary>
    private bool BeginsChord() => !InputState.IsTextInputActive && Keys.WentDown.Any(key => key >= Key.LeftShift);

    private bool MustWait(TouchChanged next)
    {
        int index = IndexOfTouch(next.Id);
        return index >= 0 && Touches[index].Phase switch
        {
            TouchPhase.Stationary => false,
            TouchPhase.Moved => next.Phase != TouchPhase.Moved,
            _ => true,
        };
    }

    private int IndexOfTouch(int id) => Touches.FindIndex(touch => touch.Id == id);

    private void Apply(KeyChanged key)
    {
        if (key.IsDown && key.Key is > Key.None and < Key.LeftShift)
        {
            Keystrokes.Add(new Keystroke(key.Key, "", IsRepeat: Keys.Held.Contains(key.Key)));
        }

        Keys.Set(key.Key, key.IsDown);
    }

    private void Apply(PointerMoved move)
    {
        // A pointer that comes back into the window has not travelled the way from where it left.
        if (IsPointerInside || Buttons.Held.Count > 0)
        {
            PointerDelta += move.Position - Pointer;
        }

        pointerMoved |= move.Position != Pointer;
        Pointer = move.Position;
        IsPointerInside = true;
    }

    private void Apply(TouchChanged next)
    {
        int index = IndexOfTouch(next.Id);
        if (index < 0)
        {
            if (next.Phase == TouchPhase.Began)
            {
                Touches.Add(new Touch(next.Id, TouchPhase.Began, next.Position, Vector2.Zero, next.IsPen, next.Pressure));
            }

            return;
        }

        Touch before = Touches[index];
        Vector2 delta = before.Delta + next.Position - before.Position;
        TouchPhase phase = next.Phase is TouchPhase.Ended or TouchPhase.Canceled ? next.Phase
            : next.Position == before.Position ? before.Phase
            : TouchPhase.Moved;
        Touches[index] = before with { Phase = phase, Position = next.Position, Delta = delta, Pressure = next.Pressure };
    }

    private void Interrupt()
    {
        WasInterrupted = true;
        Keys.ReleaseAll();
        Buttons.ReleaseAll();
        EndComposition();
        for (int i = 0; i < Touches.Count; i++)
        {
            Touches[i] = Touches[i] with { Phase = TouchPhase.Canceled };
        }
    }
}
