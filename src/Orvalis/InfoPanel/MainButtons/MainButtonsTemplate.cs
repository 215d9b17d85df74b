namespace Orvalis.InfoPanel;

/// <summary>The look of the button row. The two buttons that lead to another view are shaded.</summary>
public static class MainButtonsTemplate
{
    private const float PhoneHeight = 92;

    public static SceneObject Build()
    {
        bool isPhone = UniversalAppMaster.IsIPhone();
        float height = isPhone ? PhoneHeight : Sizes.ButtonRowHeight;
        SceneObject section = SectionBlocks.Section(height);
        SceneObject content = section.SectionContent();
        content.Divider();
        SceneObject row = content.FilledRow("Buttons", Space.Hair, new Edges(Space.Tight)).Sized(height: height - Sizes.Line);

        AnimatedButton info = row.ToolButton("Info Button", "info", "label_view_info").AsSwitch();
        SceneObject title = row.FilledRow("Title", padding: new Edges(Space.Tight, 0)).ShareWidth().Grow(height: 1);
        Text titleText = title.Words("Title Text", TextStyle.PanelTitle with { Wraps = true });
        (titleText.RichText, titleText.Overflow) = (false, TextOverflow.Shrink);
        AnimatedButton definitions = row.ToolButton("Definitions Button", "definitions", "label_definition").AsSwitch();
        AnimatedButton diseases = row.ToolButton("Diseases Button", "diseases", "label_diseases").AsSwitch();
        AnimatedButton listen = row.ToolButton("Pronunciation Button", "pronunciation", "label_listen").AsSwitch();
        AnimatedButton explore = row.ToolButton("Details Button", "details", "label_explore", ButtonLook.Special);
        AnimatedButton isolate = row.ToolButton("Isolate Button", "isolate", "label_isolate", ButtonLook.Special);

        MainButtonsControl control = section.Add(new MainButtonsControl
        {
            titleText = titleText,
            infoButton = info,
            definitionsButton = definitions,
            diseasesButton = diseases,
            pronunciationButton = listen,
            detailsButton = explore,
            isolateButton = isolate,
            Row = row.Add(new LabelledButtonRow
            {
                LoneWidth = height - Sizes.Line - 2 * Space.Tight,
                MayShowLabels = !isPhone,
                Buttons = [info, definitions, diseases, listen, explore, isolate],
            }),
        });
        info.OnClick(control.InfoButton);
        definitions.OnClick(control.DefinitionsButton);
        diseases.OnClick(control.DiseasesButton);
        listen.OnClick(control.Listen);
        explore.OnClick(control.DetailsButton);
        isolate.OnClick(control.IsolateButton);
        return section;
    }
}
