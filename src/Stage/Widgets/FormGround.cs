namespace Stage.Widgets;

/// <summary>
/// Marks an object as the ground of a form: a click beside the controls on it leaves the caret in the field that has it, so
/// that whoever missed a field can type on.
/// </summary>
public sealed class FormGround : Component;
