/*
 * Shows a pressable text, optionally led by plain words, side by side or stacked as the width
 * allows. Template puts a row layout and a column layout on the same element, and OnAfterUpdate
 * enables one of them at a time. The plain words stay inactive until one of the AddLinkInfo
 * methods goes through ShowInfo.
 */
namespace Orvalis.UI;

/// <summary>A line of a popup that can be pressed, with a few plain words before it if wanted.</summary>
public sealed class PopupLinkText : Component
{
    public required KestruneButtonCS linkButton { get; init; }

    public required KestruneTextCS linkTextCS { get; init; }

    public UITextCS linkUITextCS => linkTextCS.Owner.Require<UITextCS>();

    public required KestruneTextCS infoTextCS { get; init; }

    public SceneObject infoText => infoTextCS.Owner;

    public UITextCS infoUITextCS => infoText.Require<UITextCS>();

    public static SceneObject Template()
    {
        SceneObject element = LayoutBlocks.Row(null, "PopupLinkText", alignment: Alignment.MiddleCenter);
        // Starts disabled so that it does not compete with the row layout for the same children.
        element.Add(new ColumnLayout { ChildAlignment = Alignment.MiddleCenter, Enabled = false });
        KestruneTextCS info = element.PopupLabel("Info", new TextStyle(TextStyle.Body.Size).Centred);
        info.Owner.SetActive(false);

        SceneObject link = element.Row("Link", padding: new Edges(Space.Small, Space.Tight));
        link.Add(new LayoutElement { MinHeight = Sizes.Pressable });
        link.Add(new Image { Color = Color.Clear, Radii = Sizes.ButtonRadius });
        var style = new TextStyle(TextStyle.Body.Size, TextStyle.SemiBold);
        KestruneTextCS words = link.PopupLabel("Text", style.Centred, PopupTexts.LinkColorID);
        var button = link.Add(new PopupButton { texts = [words.Owner.Require<UITextCS>()] });
        link.Add<FocusRing>();
        return element.Add(new PopupLinkText { linkButton = button, linkTextCS = words, infoTextCS = info }).Owner;
    }

    public void SetLinkTextID(string linkTextID) => linkUITextCS.ShowKey(linkTextID);

    public void SetLinkText(string linkText) => linkUITextCS.ShowWords(linkText);

    [Promised]
    public void AddLinkInfoText(string text) => ShowInfo().ShowWords(text);

    public void AddLinkInfoTextID(string textID) => ShowInfo().ShowKey(textID);

    public void SetFontSize(int fontSize)
    {
        // Both texts are resized, even while the plain words are hidden, so that they match the
        // link if they are shown later.
        linkUITextCS.Resize(fontSize);
        infoUITextCS.Resize(fontSize);
    }

    public void AddLinkEvent(Action? linkEvent) => linkButton.Clicked += linkEvent;

    // Where both do not fit into one line, the link goes below.
    protected override void OnAfterUpdate()
    {
        // Measured afresh on each call, so changes of text, font size or width need no notice.
        // With 200 for the words and 150 for the link, a width of 340 stacks them, while exactly
        // 350 keeps one line.
        float needed = infoTextCS.PreferredWidth + linkButton.Rect.PreferredSize(Axis.Horizontal);
        bool isStacked = infoText.IsActive && needed > Owner.Rect.Width;
        Owner.Require<RowLayout>().Enabled = !isStacked;
        Owner.Require<ColumnLayout>().Enabled = isStacked;
    }

    private UITextCS ShowInfo()
    {
        infoText.SetActive(true);
        // Centred words suit a link that stands alone; behind plain words the link starts at the
        // left, to read on from them.
        linkTextCS.Alignment = Alignment.MiddleLeft;
        return infoUITextCS;
    }
}
