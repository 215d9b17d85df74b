namespace Orvalis.Authoring.DevTools;

/// <summary>The two options with their widgets, for a row or column in any theme. Their words are set by code.</summary>
public static class OptionBlocks
{
    public static DeveloperToolCheckboxOption Checkbox(SceneObject parent, string name, TextStyle style)
    {
        Toggle toggle = parent.CheckBox<Toggle>(name, "");
        toggle.Owner.Children[^1].DestroyNow();
        return toggle.Owner.Add(
            new DeveloperToolCheckboxOption { m_toggle = toggle, m_title = toggle.Owner.Words("Title", style) });
    }

    public static DeveloperToolInputOption Input(SceneObject parent, string name, float fieldWidth)
    {
        SceneObject row = parent.Row(name, Space.Medium);
        Text title = row.Words("Title", TextStyle.Row.OneLine);
        InputField field = row.Field<InputField>("Field").Sized(fieldWidth, Sizes.Pressable);
        field.Placeholder!.Owner.Require<UITextCS>().changeText = false;
        return row.Add(new DeveloperToolInputOption { m_inputField = field, m_title = title });
    }
}
