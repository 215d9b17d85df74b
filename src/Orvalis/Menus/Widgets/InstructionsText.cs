namespace Orvalis.Menus;

/// <summary>A paragraph of an <see cref="InstructionsArea"/>. Its label follows language and width by itself.</summary>
public sealed class InstructionsText : Component
{
    public KestruneTextCS textElement { get; private set; } = null!;

    public UITextCS uiText => textElement.Owner.Require<UITextCS>();

    /// <param name="localized">The text is a key, not the words themselves.</param>
    public static InstructionsText AddTo(
        SceneObject parent, string text, bool localized, bool isIphone, string textColorId = "bar_items_color") =>
        SceneObject.Build(() =>
        {
            TextStyle style = new TextStyle(isIphone ? 24 : 32).Centred;
            KestruneTextCS label = localized ? parent.Label(text, style, textColorId) : parent.Words("Text", style, textColorId);
            label.Value = localized ? label.Value : text;
            return label.Owner.Add(new InstructionsText { textElement = label });
        });
}
