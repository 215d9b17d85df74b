namespace Orvalis.InfoPanel;

/// <summary>The look of the selected-structure section: caret, texts and a round button, with the breadcrumb below.</summary>
public static class SelectedObjectInfoTemplate
{
    /// <summary>Where the texts begin while there is room for a caret before them.</summary>
    public const float TextLeft = 51;

    private const float LeastHeight = 120;
    private const float CaretSize = 32;
    private const float DiscSize = 72;
    private const float NameLineHeight = 1.2f;

    private static readonly Vector2 LabelledSize = new(132, 96);

    /// <summary>For each unit by which larger type widens the box: the name beside it keeps as many letters a line.</summary>
    private static readonly Vector2 LabelledGrowth = new(0.22f, 0.06f);

    private static readonly ButtonLook DiscLook = ButtonLook.Special with
    {
        Ink = new("radius_blast_normal", Tone.Emphasis.OnBlack),
        LabelInk = Tone.Emphasis,
    };

    /// <summary>Of the button beside the texts. A phone's box has no room for its label.</summary>
    public static Vector2 ButtonSize => UniversalAppMaster.IsIPhone()
        ? new Vector2(DiscSize)
        : LabelledSize + LabelledGrowth * (InfoBox.Width - Sizes.InfoBoxWidth);

    public static SceneObject Build()
    {
        SceneObject section = SectionBlocks.Section(LeastHeight);
        SceneObject content = section.SectionContent();

        SceneObject name = content.Box("Breadcrumb Button");
        name.Add<Mask>();
        SceneObject arrow = name.Box("Breadcrumb Arrow");
        arrow.Rect.Place(Vector2.UnitY, new Vector2(Space.Small + CaretSize / 2, 0), new Vector2(CaretSize));
        arrow.Rect.Pivot = new Vector2(0.5f);
        Image caret = arrow.Icon<Image>("caret_right", CaretSize);
        StructureTexts texts = BuildTexts(name);
        AnimatedButton nameButton = name.MakeButton(ButtonLook.Bare, caret).AsSwitch().Rounded(0);
        ScrollView list = content.ScrollList<SectionScrollView>("Breadcrumb List").Sized(height: 0);

        AnimatedButton disc = BuildNeighboursButton(content);

        SelectedObjectInfoControl control = section.Add(new SelectedObjectInfoControl
        {
            radiusBlastButton = disc,
            breadcrumbButton = nameButton,
            breadcrumbArrow = arrow,
            breadcrumbScrollRect = list,
            Texts = texts,
        });
        nameButton.OnClick(control.BreadcrumbToggleButtonPressed);
        disc.OnClick(control.RadiusBlastButtonPressed);
        return section;
    }

    private static AnimatedButton BuildNeighboursButton(SceneObject parent)
    {
        AnimatedButton button = UniversalAppMaster.IsIPhone()
            ? parent.IconButton("Radius Blast", "radius_blast", look: DiscLook).Rounded(CornerRadii.Full)
            : parent.ToolButton("Radius Blast", "radius_blast", "label_neighbours", DiscLook);
        button.Owner.Free().Place(Vector2.One, new Vector2(-Space.Medium, 0), ButtonSize);
        return button;
    }

    private static StructureTexts BuildTexts(SceneObject parent)
    {
        SceneObject texts = parent.Box("Texts").Rect.Place(Vector2.UnitY, Vector2.Zero, Vector2.Zero).Owner;
        TextStyle nameStyle = UniversalAppMaster.IsIPhone() ? TextStyle.Heading : TextStyle.StructureName;
        return texts.Add(new StructureTexts
        {
            Name = texts.Words("Name", nameStyle with { LineSpacing = NameLineHeight / Font.LineHeight }),
            Latin = texts.Words("Latin Name", TextStyle.Latin, Tone.Ink),
            Details = texts.Words("Landmark Details", TextStyle.Body),
            NameSize = nameStyle.Size,
        });
    }
}
