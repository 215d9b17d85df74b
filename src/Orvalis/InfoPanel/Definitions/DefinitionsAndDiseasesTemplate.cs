namespace Orvalis.InfoPanel;

/// <summary>The look of the definitions section and of its rows of diseases.</summary>
public static class DefinitionsAndDiseasesTemplate
{
    private const float Margin = Space.Large;
    private const float CaretSize = 32;

    private static readonly TextStyle Running = TextStyle.Body with { Alignment = Alignment.MiddleLeft };
    private static readonly TextStyle DiseaseName = TextStyle.Row;

    internal static float TextWidth => InfoBox.SectionWidth - 2 * Margin;

    public static SceneObject Build()
    {
        SceneObject section = SectionBlocks.Section();
        ScrollView list = section.SectionList();

        LayoutElement area = list.Content.Owner.Box("Text Area").Add<LayoutElement>();
        Text text = Paragraph(area.Owner, "Definition Text", new Vector2(0.5f));
        return section.Add(new DefinitionsAndDiseasesControl { scrollRect = list, definitionText = text, TextArea = area }).Owner;
    }

    public static SceneObject BuildRow(NIHItem item)
    {
        SceneObject row = LayoutBlocks.Column(null, "Disease");
        SceneObject header = row.Box("Header");
        Text name = header.Words("Name", DiseaseName);
        name.Rect.Place(new Vector2(0, 0.5f), new Vector2(Margin, 0), new Vector2(TextWidth - CaretSize - Space.Tight, 0));
        (name.Value, name.RichText) = (item.disease, false);
        SceneObject caret = header.Box("Arrow");
        caret.Rect.Place(new Vector2(1, 0.5f), new Vector2(-Margin - CaretSize / 2, 0), new Vector2(CaretSize));
        caret.Rect.Pivot = new Vector2(0.5f);
        caret.Icon("caret_down", CaretSize);

        SceneObject drawer = row.Box("Drawer");
        drawer.Fill(Tone.PanelSpecial);
        drawer.Add<Mask>();
        SceneObject top = drawer.Box("Top").Rect.Place(new Vector2(0.5f, 1), new Vector2(0, -Space.Hair), Vector2.Zero).Owner;
        return row.Add(new DiseaseRow
        {
            Item = item,
            Header = header.MakeButton().Rounded(0),
            Name = name,
            Caret = caret,
            Drawer = drawer.Add<LayoutElement>(),
            Explanation = Paragraph(top, "Explanation", new Vector2(0.5f, 1)),
            BottomLine = row.Divider().Owner,
        }).Owner;
    }

    /// <summary>It has its width from the start, since it is measured before any layout.</summary>
    internal static Text Paragraph(SceneObject parent, string name, Vector2 anchor)
    {
        Text text = parent.Words(name, Running);
        text.Rect.Place(anchor, Vector2.Zero, new Vector2(TextWidth, 0));
        return text;
    }
}
