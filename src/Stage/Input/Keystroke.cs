namespace Stage.Input;

/// <summary>
/// One step of typing: either a key that went down or repeated, or (with <see cref="Key.None"/>) a piece of text.
/// </summary>
public readonly record struct Keystroke(Key Key, string Text, bool IsRepeat = false);
