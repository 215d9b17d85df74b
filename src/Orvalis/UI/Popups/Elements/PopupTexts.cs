namespace Orvalis.UI;

/// <summary>What all texts of a popup share: they follow the user's font size and say so when their key is missing.</summary>
internal static class PopupTexts
{
    public const string NotFound = "TEXT NOT FOUND";
    public const string ColorID = "popup_text";
    public const string QuietColorID = "systems_tab_up_1";
    public const string LinkColorID = "subsection_text_on";

    public static readonly TextStyle Small = new(22);

    public static KestruneTextCS PopupLabel(this SceneObject parent, string name, TextStyle style, string colorID = ColorID) =>
        parent.Words(name, style, colorID);

    /// <summary>For the texts that a form block has made.</summary>
    public static void FollowFontSize(this SceneObject block) =>
        block.GetAllInChildren<UITextCS>(includeInactive: true).ForEach(text => text.useAppSettingScaledFontSize = true);

    /// <summary>An empty key shows nothing.</summary>
    public static void ShowKey(this UITextCS text, string textID)
    {
        text.changeText = true;
        text.GetTextComponent().Value = textID == "" ? "" : NotFound;
        text.SetTextID(textID);
    }

    /// <summary>Forgets the key, so that no refresh brings its text back.</summary>
    public static void ShowWords(this UITextCS text, string words)
    {
        text.changeText = false;
        text.upTextID = text.downTextID = null;
        text.GetTextComponent().Value = words;
    }

    /// <summary>Words as they are if they are translated already, else the text of a key.</summary>
    public static void Show(this UITextCS text, string wordsOrID, bool isTranslated)
    {
        if (isTranslated)
        {
            text.ShowWords(wordsOrID);
        }
        else
        {
            text.ShowKey(wordsOrID);
        }
    }

    /// <summary>0 keeps the size.</summary>
    public static void Resize(this UITextCS text, int fontSize)
    {
        if (fontSize > 0)
        {
            text.DefaultFontSize = fontSize;
            text.UpdateData();
        }
    }
}
