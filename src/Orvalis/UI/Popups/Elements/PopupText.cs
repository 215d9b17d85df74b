/*
 * Shows one paragraph of a popup, from a text key or from finished words. Each new text goes
 * through SetText, which keeps it whole in unbroken and starts a routine that writes the version
 * with line breaks into the label at the end of the frame. A resized rectangle starts only that
 * routine again, while a change of language goes back to the key in textID.
 */
using Orvalis.Views;

namespace Orvalis.UI;

/// <summary>A paragraph of a popup.</summary>
public sealed class PopupText : Component
{
    /// <summary>
    /// Null while the words were set directly; a change of language then leaves them alone.
    /// </summary>
    private string? textID;
    private string unbroken = "";
    private Routine? lineBreaking;

    public required KestruneTextCS textCS { get; init; }

    public CanvasRect textRect => textCS.Rect;

    public UITextCS uiTextCS => textCS.Owner.Require<UITextCS>();

    public ColumnLayout layoutGroup => Owner.Require<ColumnLayout>();

    public static SceneObject Template()
    {
        SceneObject element = LayoutBlocks.Column(null, "PopupText", padding: new Edges(0, Space.Hair));
        return element.Add(new PopupText { textCS = element.PopupLabel("Text", TextStyle.Body.Centred) }).Owner;
    }

    /// <summary>"[br]" breaks the line; "[title of view]" and "[title of tour]" become the name of the view on screen.</summary>
    public void SetTextID(string uiTextID)
    {
        string known = LocalizationManager.Text(uiTextID);
        string text = (LocalizationManager.HasText(uiTextID) ? known : PopupTexts.NotFound).Replace("[br]", "\n");
        if (ViewManager.instance?.m_currentViewRoot is { } root)
        {
            string? name = root.GetName(localized: true, useNameField: true);
            // A null name takes the marker out, since Replace treats a null replacement as
            // nothing.
            text = ViewManager.instance.GetCurrentActiveView() is null ? text : text.Replace("[title of view]", name);
            text = text.Replace("[title of tour]", name);
        }

        // SetText clears textID, so the key is stored after it; the other way round, a change of
        // language would find no key.
        SetText(text);
        textID = uiTextID;
    }

    public void SetText(string text)
    {
        textID = null;
        textCS.Value = unbroken = text;
        UpdateLanguageEndings();
    }

    /// <summary>
    /// After the routine has run this may hold added line breaks, so it can differ from what
    /// SetText was given.
    /// </summary>
    public string GetText() => textCS.Value;

    public void SetBold(bool val)
    {
        uiTextCS.useBold = val;
        uiTextCS.UpdateData();
    }

    public void SetFontSize(int fontSize) => uiTextCS.Resize(fontSize);

    public void SetAlignment(Alignment align) => textCS.Alignment = align;

    // Japanese and Chinese lines are broken for one width and size, so every change starts again from the whole text.
    protected override void OnCreate()
    {
        textRect.Resized += UpdateLanguageEndings;
        LocalizationManager.instance?.languageChangeEvent += FollowLanguage;
    }

    protected override void OnDestroy() => LocalizationManager.instance?.languageChangeEvent -= FollowLanguage;

    private void FollowLanguage()
    {
        if (textID is not null && !IsDestroyed)
        {
            SetTextID(textID);
        }
    }

    private void UpdateLanguageEndings()
    {
        // Several changes within one frame leave one routine waiting, and it reads unbroken only
        // when it resumes.
        lineBreaking?.Stop();
        lineBreaking = StartRoutine(BreakLinesAfterLayout());
    }

    private IEnumerator BreakLinesAfterLayout()
    {
        yield return Wait.EndOfFrame;
        TextSettings settings = textCS.Settings with { Height = float.PositiveInfinity };
        textCS.Value = LocalizationManager.instance?.ModifyLanguageEndings(unbroken, settings) ?? unbroken;
    }
}
