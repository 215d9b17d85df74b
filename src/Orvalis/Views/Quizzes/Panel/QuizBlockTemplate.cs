/*
 * Builds the quiz section of the info box: a scrolling text area above two rows of buttons, each
 * in a drawer. Build makes the layout first, then hands its pieces to a QuizInfoControl and a
 * QuizBlockControl, and last connects the clicks. The drawers start closed, and it is
 * QuizBlockControl that later eases them to the heights the quiz needs.
 */
using Orvalis.InfoPanel;

namespace Orvalis.Views;

/// <summary>The look of the quiz in the info box.</summary>
public static class QuizBlockTemplate
{
    /// <summary>
    /// QuizBlockControl opens a button row to this same height, so buttons and drawers stay in
    /// step.
    /// </summary>
    public const float ButtonHeight = 96;

    public static SceneObject Build()
    {
        SceneObject section = SectionBlocks.Section();
        SceneObject content = section.SectionContent();
        // The info control goes on the drawer itself, because QuizBlockControl looks for the
        // LayoutElement to ease on that control's owner.
        SceneObject info = Drawer(content, "Quiz Info").Owner;
        ScrollView list = info.ScrollList<SectionScrollView>("Scroll View");
        list.Rect.Stretch();
        LayoutElement area = list.Content.Owner.Box("Text Area").Add<LayoutElement>();
        LayoutElement submit = Drawer(content, "Submit Or Next"), showAndTry = Drawer(content, "Show And Try");
        SceneObject pair = showAndTry.Owner.CellRow(ButtonHeight);
        QuizBlockControl block = section.Add(new QuizBlockControl
        {
            Info = info.Add(new QuizInfoControl
            {
                List = list,
                TextArea = area,
                promptText = area.Owner.Words("Prompt", TextStyle.QuizPrompt with { Alignment = Alignment.UpperLeft }),
                feedbackText = area.Owner.Words("Feedback", TextStyle.Body with { LineSpacing = 1 }),
            }),
            SubmitOrNextRow = submit,
            ShowAndTryRow = showAndTry,
            submitOrNextButton = submit.Owner.SectionContent()
                .TextButton("Submit Button", "submit", null, ButtonLook.Coloured, TextStyle.Heading.OneLine)
                .Rounded(0).Sized(height: ButtonHeight),
            showAnswerButton = Half(pair, "Show Answer Button", "label_show_answer", ButtonLook.Special),
            tryAgainButton = Half(pair, "Try Again Button", "tryagain", ButtonLook.Coloured),
        });
        // The handlers are methods of the block, so they can be connected only once it exists.
        block.submitOrNextButton.OnClick(block.submitOrNextButtonPressed);
        block.showAnswerButton.OnClick(block.showAnswerButtonPressed);
        block.tryAgainButton.OnClick(block.tryAgainOrNextButtonPressed);
        return section;
    }

    /// <summary>
    /// One of two buttons that share the row's width; a text too long for its half shrinks.
    /// </summary>
    private static AnimatedButton Half(SceneObject row, string name, string textID, ButtonLook look)
    {
        // At the user's size the longer words would not fit.
        var style = new TextStyle(TextStyle.Body.Size, TextStyle.SemiBold) { FollowsFontSize = false };
        AnimatedButton half = row.TextButton(name, textID, null, look, style.Centred);
        half.text!.Overflow = TextOverflow.Shrink;
        return half.Rounded(0).ShareWidth();
    }

    /// <summary>
    /// At height 0 the mask hides the content, so nothing shows until the height is eased open.
    /// </summary>
    private static LayoutElement Drawer(SceneObject content, string name) =>
        content.Box(name).Add<Mask>().Owner.Add(new LayoutElement { PreferredHeight = 0 });
}
