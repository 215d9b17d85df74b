namespace Orvalis.InfoPanel;

/// <summary>The look of the title line: a grip, and beside it the title, which runs when it is too long.</summary>
public static class TopHeaderTemplate
{
    private const float DotSize = 6;
    private const float DotPitch = 11;

    private static readonly Vector2 GripSize = new(28, 44);
    private static readonly Tone GripTone = new(Tone.Quiet.OnLight, "none");

    public static float TitleWidth => InfoBox.SectionWidth - GripSize.X - 3 * Space.Medium;

    public static SceneObject Build()
    {
        SceneObject section = SectionBlocks.Section(Sizes.HeaderHeight);
        SceneObject header = section.SectionContent()
            .Row("Header", Space.Medium, new Edges(Space.Medium, 0)).Sized(height: Sizes.HeaderHeight);
        SceneObject grip = AddGrip(header);

        SceneObject area = header.Box("Visible Text Area").Sized(0, Sizes.HeaderHeight).Grow();
        area.Add<Mask>();
        SceneObject row = area.Box("Text Parent");
        Text title = row.Words("Title", TextStyle.PanelTitle, new Tone("settings_text", "infobox_icons"));
        (title.RichText, title.Overflow) = (false, TextOverflow.Overflow);

        TopHeaderControl control = section.Add(new TopHeaderControl
        {
            Grip = grip,
            textObject = title,
            textWrappingControl = area.Add(new WraparoundTextAnimator
            {
                textParent = row,
                textComponent = title,
                CentresShortText = false,
            }),
        });
        header.MakeButton(new ButtonLook(Tone.Header, Tone.Line, Tone.Ink)).Rounded(0).OnClick(control.OnButtonPressed);
        return section;
    }

    private static SceneObject AddGrip(SceneObject header)
    {
        SceneObject grip = header.Box("Drag Image").Sized(GripSize.X, GripSize.Y);
        grip.Fill(GripTone, Space.Small);
        for (int dot = 0; dot < 6; dot++)
        {
            var place = new Vector2(dot % 2 - 0.5f, dot / 2 - 1) * DotPitch;
            CanvasRect spot = grip.Box("Dot").Rect.Place(new Vector2(0.5f), place, new Vector2(DotSize));
            spot.Owner.Fill("infobox_icons", CornerRadii.Full);
        }

        return grip;
    }
}
