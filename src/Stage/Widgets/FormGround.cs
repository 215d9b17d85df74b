namespace Stage.Widgets;

/// <summary>
/// Marks an object as the ground of a form: a click beside the controls on it leaves the caret in the field that has it, so
/// that whoever missed a field can type on.
/// </summary>
public sealed class FormGround : Component
{
    /// <summary>What the whole form is there for: a press anywhere beside the controls gives it the caret.</summary>
    public InputField? ChiefField { get; init; }
}
