namespace Orvalis.UI;

/// <summary>The one bubble that all tooltips share.</summary>
public sealed class Tooltip : Component
{
    private const float Padding = Space.Medium;

    public required Text m_text { get; init; }

    public required TooltipFadeAnimation m_fadeAnimation { get; init; }

    public required TooltipTranslateAnimation m_translationAnimation { get; init; }

    public TooltipAlignment alignment { get; set; } = TooltipAlignment.None;

    public CanvasRect rect => Owner.Rect;

    public bool hidden
    {
        get => m_fadeAnimation.canvasGroup.Alpha == 0;
        set => m_fadeAnimation.canvasGroup.Alpha = value ? 0 : 1;
    }

    public static Tooltip AddTo(SceneObject parent)
    {
        SceneObject bubble = parent.Box("Tooltip");
        bubble.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
        bubble.Fill("info_box_dark_grey", Space.Tight);
        Text words = bubble.Words("Text", TextStyle.Caption, "white");
        words.Rect.Stretch();
        return bubble.Add(new Tooltip
        {
            m_text = words,
            m_fadeAnimation = bubble.Add<TooltipFadeAnimation>(),
            m_translationAnimation = bubble.Add<TooltipTranslateAnimation>(),
        });
    }

    public void AdjustSize(string text)
    {
        m_text.Value = text;
        rect.Size = new Vector2(m_text.Rect.PreferredSize(Axis.Horizontal) + 2 * Padding, 1.5f * Padding + m_text.FontSize);
    }

    /// <summary>Of its middle, in pixels.</summary>
    public void SetPosition(float x, float y) => rect.ScreenPosition = new Vector2(x, y);

    public void Animate(bool isIn)
    {
        if (isIn)
        {
            m_fadeAnimation.Show();
            m_translationAnimation.Show(alignment);
        }
        else
        {
            m_fadeAnimation.Hide();
            m_translationAnimation.Hide(alignment);
        }
    }
}
