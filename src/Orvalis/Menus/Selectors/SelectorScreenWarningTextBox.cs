/*
 * Lays a message over a list and keeps its text clear of the canvas bounds. The unbroken text is
 * stored apart from what is displayed, because line breaks are put into the displayed text to suit
 * the current width. New text or a rotation starts the breaking over; other refreshes only move
 * the margins.
 */
namespace Orvalis.Menus;

/// <summary>The message that covers a list which has nothing to show, or must wait.</summary>
public sealed class SelectorScreenWarningTextBox : Component
{
    private const float SideInset = 50;
    private const float BottomInset = 40;

    private string m_originalTextValue = "";

    public required Text textObject { get; init; }

    /// <summary>It starts switched off.</summary>
    public static SelectorScreenWarningTextBox AddTo(SceneObject list)
    {
        SceneObject box = list.Box("Message").Rect.Stretch().Owner;
        box.Fill(Tone.Bar);
        Text text = box.Words("Text", TextStyle.Body.Centred with { Size = 32 }, Tone.Quiet);
        box.SetActive(false);
        return box.Add(new SelectorScreenWarningTextBox { textObject = text });
    }

    public void Activate(bool on) => Owner.SetActive(on);

    public void SetText(string text)
    {
        m_originalTextValue = text;
        RefreshTextBoxSize(fromRotation: true);
    }

    /// <param name="fromRotation">The lines are broken anew.</param>
    public void RefreshTextBoxSize(bool fromRotation)
    {
        SetCanvasBounds bounds = SetCanvasBounds.instance;
        textObject.Rect.Stretch(bounds.Left() + SideInset, 0, bounds.Right() + SideInset, BottomInset);
        if (fromRotation && m_originalTextValue != "")
        {
            // Puts the unbroken text back first, so that breaks made for the old width do not
            // linger.
            textObject.Value = m_originalTextValue;
            StartRoutine(BreakLines());
        }
    }

    private IEnumerator BreakLines()
    {
        // The settings are read at the end of the frame, after the box has taken its new margins.
        // The height is made infinite so that only the width limits the lines.
        yield return Wait.EndOfFrame;
        TextSettings box = textObject.Settings with { Height = float.PositiveInfinity };
        textObject.Value = LocalizationManager.instance.ModifyLanguageEndings(m_originalTextValue, box);
    }
}
