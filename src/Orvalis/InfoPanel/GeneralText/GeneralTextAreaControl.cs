using Orvalis.Drawing;

namespace Orvalis.InfoPanel;

/// <summary>The instructions while a drawing's plane is placed or the body is moved. They scroll when room is short.</summary>
public sealed class GeneralTextAreaControl : InfoBoxSection<GeneralTextAreaControl>
{
    private const float topBottomBorder = 10;

    /// <summary>Two lines of usual type; the rest can be scrolled to.</summary>
    private const float LeastReadableHeight = 100;

    public required Text textObject { get; init; }

    public required ScrollView scrollRect { get; init; }

    public override HeightRank Rank => HeightRank.Text;

    public override float LeastHeight => Math.Min(GetDesiredHeight(), LeastReadableHeight);

    /// <summary>A key of the text table or, failing that, the words themselves.</summary>
    public string baseText { get; private set; } = "";

    protected override bool FollowsLanguage => true;

    private float ContentHeight => textObject.Rect.Height + 2 * topBottomBorder;

    public static SceneObject Template()
    {
        SceneObject section = SectionBlocks.Section();
        ScrollView list = section.SectionList();
        Text text = DefinitionsAndDiseasesTemplate.Paragraph(list.Content.Owner.Box("Text Area"), "Text", new Vector2(0.5f));
        return section.Add(new GeneralTextAreaControl { textObject = text, scrollRect = list }).Owner;
    }

    public void SetText(string newText)
    {
        baseText = newText;
        Resize();
    }

    public override void DetermineActiveState(bool force = false)
    {
        if (DrawManager.Instance.IsInPositionPlaneMode() || DrawManager.Instance.IsInMoveBodyMode())
        {
            ChangeState(new GeneralTextAreaOnState(this), skipIfSame: false);
        }
        else
        {
            SetOn(false);
        }
    }

    public void Resize()
    {
        if (IsOn())
        {
            DetermineActiveState();
        }
    }

    public override float GetDesiredHeight() => IsOn() ? Sizes.Line + ContentHeight : 0;

    public float GetAllowedHeight() => GivenHeight;

    public bool ShouldScrollingBeDisabled() => GivenHeight == GetDesiredHeight();

    /// <summary>An empty text leaves the last one standing.</summary>
    public void UpdateTextContent()
    {
        string text = LocalizationManager.HasText(baseText) ? LocalizationManager.Text(baseText) : baseText;
        if (text != "")
        {
            InfoBoxTextFormattingUtility.UpdateBoxText(text, textObject);
            textObject.Owner.Parent!.Sized(height: ContentHeight);
            scrollRect.StopMovement();
            scrollRect.Content.AnchoredPosition = Vector2.Zero;
        }
    }

    public void UpdateScrollbar() => scrollRect.AllowScrolling(!ShouldScrollingBeDisabled());

    [Promised]
    public void DestroyTextContent() => textObject.Value = baseText = "";

    private sealed class GeneralTextAreaOnState(GeneralTextAreaControl control) : InfoBoxSectionState(control)
    {
        protected override void Prepare(bool force)
        {
            control.UpdateTextContent();
            InfoBox.instance?.Favour(control);
        }

        protected override void AddCurves(ClipPlayer clip) => control.UpdateScrollbar();
    }
}
