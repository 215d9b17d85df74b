namespace Orvalis.UI;

/// <summary>
/// Times the pointer's rest on a control and supplies its tooltip's text. Tooltips are switched off: each button does so
/// in its first frame, and one shows only if it is switched on again and registered with the <see cref="TooltipManager"/>.
/// </summary>
public class TooltipButton : Component, IPointerEnterHandler, IPointerExitHandler
{
    /// <summary>Seconds of rest so far; none while the timer does not run.</summary>
    private float? rested;

    /// <summary>With true and the text when the tooltip should appear, with false when it should go.</summary>
    public event Action<TooltipButton, bool, string>? onHover;

    public bool useTooltip { get; set; } = true;

    /// <summary>The text is that of the key <see cref="textOverride"/>, not the control's label.</summary>
    public bool useTextOverride { get; set; }

    public string textOverride { get; set; } = "";

    public bool useAlignmentOverride { get; set; }

    public TooltipAlignment alignmentOverride { get; set; }

    public bool isHovering { get; set; }

    public CanvasRect rect => Owner.Rect;

    private string Words => (useTextOverride ? LocalizationManager.Text(textOverride) : Owner.GetInChildren<UITextCS>()?.GetText())
        ?.Replace("\n", "") ?? "";

    public virtual void OnPointerEnter(PointerEvent pointer)
    {
        if (useTooltip)
        {
            (rested, isHovering) = (0, true);
        }
    }

    public virtual void OnPointerExit(PointerEvent pointer)
    {
        if (useTooltip)
        {
            isHovering = false;
            Release();
        }
    }

    public void ForceExit(bool val = false)
    {
        useTooltip = false;
        if (isHovering)
        {
            Release();
        }
    }

    public void ForceEnter() => (useTooltip, rested) = (false, isHovering ? 0 : rested);

    protected override void OnFirstFrame() => useTooltip = false;

    protected override void OnDisable() => (rested, isHovering) = (null, false);

    protected override void OnUpdate()
    {
        if (!useTooltip || !isHovering || rested is null || TooltipManager.instance is not { } manager)
        {
            return;
        }

        if (rested < manager.showDelay)
        {
            rested += Clock.FrameTime;
            return;
        }

        rested = null;
        onHover?.Invoke(this, true, Words);
    }

    private void Release()
    {
        rested = null;
        onHover?.Invoke(this, false, "");
    }
}
