namespace Orvalis.Views;

/// <summary>Shows one subtitle line on a backdrop of its size: above the controls, or lower once they have faded.</summary>
public sealed class SubtitlesDisplayer : Component
{
    private const float Duration = AnimationHelper.moviePlayerUIfadeDuration;

    private float m_startPosY;
    private Vector3 m_startPos;
    private Vector3 m_endPos;
    private string line = "";

    public required Text subtitle { get; init; }

    public required Image backdrop { get; init; }

    public required TranslateAnimation m_translationAnimation { get; init; }

    public required float backdropEdgePadding { get; init; }

    public required float bottomPositionPadding { get; init; }

    private float TranslationAmount => m_startPosY - bottomPositionPadding;

    /// <summary>From 0 when it is lowered to 1 when it is raised.</summary>
    private float Raised => Maths.InverseLerp(m_endPos.Y, m_startPos.Y, Owner.Rect.AnchoredPosition.Y);

    public void SetSubtitle(string? text)
    {
        if (line != (text ?? ""))
        {
            line = text ?? "";
            ShowLine();
        }
    }

    /// <param name="bottomInset">The part of the screen that must stay free, in the player's units.</param>
    public void UpdateStartAndEndPositions(float bottomInset)
    {
        m_startPos = new Vector3(0, m_startPosY + bottomInset, 1);
        m_endPos = m_startPos with { Y = m_startPos.Y - TranslationAmount };
        ShowLine();
    }

    public void ResetPosition()
    {
        m_translationAnimation.Stop();
        Owner.Rect.AnchoredPosition = m_startPos.AsVector2();
    }

    public void ShiftUp() => Shift(m_endPos, TranslationAmount, Raised);

    public void ShiftDown() => Shift(m_startPos, -TranslationAmount, 1 - Raised);

    protected override void OnAttached() => m_startPosY = Owner.Rect.AnchoredPosition.Y;

    private void Shift(Vector3 from, float amount, float shareDone) =>
        m_translationAnimation.Play(from, amount, Duration, shareDone * Duration, TranslateAnimation.Axis.Y, anchored: true);

    private void ShowLine()
    {
        subtitle.Owner.SetActive(line != "");
        backdrop.Owner.SetActive(line != "");
        subtitle.Font = subtitle.Font with { Language = LocalizationManager.Language };
        subtitle.Value = line == "" ? "" : LocalizationManager.instance.ModifyLanguageEndings(line, subtitle.Settings);
        var size = new Vector2(subtitle.Layout.Width + 2 * backdropEdgePadding, subtitle.PreferredHeight + backdropEdgePadding);
        subtitle.Rect.Height = subtitle.PreferredHeight;
        backdrop.Rect.AnchoredPosition = new Vector2(0, -backdropEdgePadding / 2);
        backdrop.Rect.Size = Vector2.Min(size, Owner.Rect.ParentRect?.Size ?? size);
    }
}
