using System.Text.Json.Serialization;

namespace Stage.Input;

/// <summary>One thing the user did, whether it came from the window, a test or a recording. Pixels, origin lower left.</summary>
[JsonPolymorphic(TypeDiscriminatorPropertyName = "Kind")]
[JsonDerivedType(typeof(KeyChanged), nameof(KeyChanged))]
[JsonDerivedType(typeof(ButtonChanged), nameof(ButtonChanged))]
[JsonDerivedType(typeof(PointerMoved), nameof(PointerMoved))]
[JsonDerivedType(typeof(PointerLeft), nameof(PointerLeft))]
[JsonDerivedType(typeof(WheelTurned), nameof(WheelTurned))]
[JsonDerivedType(typeof(TouchChanged), nameof(TouchChanged))]
[JsonDerivedType(typeof(TextTyped), nameof(TextTyped))]
[JsonDerivedType(typeof(CompositionChanged), nameof(CompositionChanged))]
[JsonDerivedType(typeof(FocusLost), nameof(FocusLost))]
public abstract record InputEvent
{
    /// <summary>A key that goes down while it is held is a repeat.</summary>
    public sealed record KeyChanged(Key Key, bool IsDown) : InputEvent;

    /// <summary>Happens where the pointer last moved to.</summary>
    public sealed record ButtonChanged(MouseButton Button, bool IsDown) : InputEvent;

    public sealed record PointerMoved(Vector2 Position) : InputEvent;

    public sealed record PointerLeft : InputEvent;

    public sealed record WheelTurned(Vector2 Notches) : InputEvent;

    public sealed record TouchChanged(int Id, TouchPhase Phase, Vector2 Position, bool IsPen = false, float Pressure = 1)
        : InputEvent;

    /// <param name="IsEarly">
    /// The window had not been asked for text when the key went down. It counts if a click before it has opened a field since.
    /// </param>
    public sealed record TextTyped(string Text, bool IsEarly = false) : InputEvent;

    public sealed record CompositionChanged(string Text, int Caret) : InputEvent;

    public sealed record FocusLost : InputEvent;
}
