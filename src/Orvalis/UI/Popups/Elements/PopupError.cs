namespace Orvalis.UI;

/// <summary>The red line under a field, a list or a check box. It takes no room while it is hidden.</summary>
public sealed class PopupError : Component
{
    public const string ColorID = "help_notification";
    public const string RestingBorderID = "popup_inputfield_border";

    private const float IconSize = 28;

    public required UITextCS Words { get; init; }

    public bool IsShown => Owner.IsActive;

    internal static PopupError AddTo(SceneObject element)
    {
        SceneObject row = element.Row("Error", Space.Tight, new Edges(0, Space.Tight, 0, 0));
        row.Icon("info", IconSize, ColorID);
        Text words = row.PopupLabel("Text", PopupTexts.Small, ColorID).Grow();
        row.SetActive(false);
        return row.Add(new PopupError { Words = words.Owner.Require<UITextCS>() });
    }

    internal void SetTextID(string textID)
    {
        Words.ShowKey(textID);
        Owner.SetActive(false);
    }

    /// <param name="textID">Empty keeps the last one.</param>
    internal void Show(Component element, PopupWindow? window, string textID)
    {
        if (textID != "")
        {
            Words.ShowKey(textID);
        }

        Owner.SetActive(true);
        Checked(element, window)?.Reveal(Owner);

        // Return has ended the editing, and the correction must not be typed into nothing.
        Focus.Selected?.Get<PopupInputField>()?.BeginEditing();
    }

    internal void Hide(Component element, PopupWindow? window)
    {
        Owner.SetActive(false);
        Checked(element, window);
    }

    private static PopupWindow? Checked(Component element, PopupWindow? window)
    {
        if (window is null)
        {
            Log.Error($"{element.GetType().Name}'s PopupWindow reference is NULL");
        }

        return window;
    }
}
