/*
 * Offers adding, editing or resuming a drawing while the pen is in its move-body mode. Template
 * builds the three rows and ties each to a handler, which reports the press and then hands over to
 * the pen or to the list of drawings. Whether editing and resuming are offered depends on there
 * being drawings, and this is asked anew at each DetermineActiveState while the section is on.
 */
using Orvalis.Menus;

namespace Orvalis.Drawing;

/// <summary>The ways back to drawing while the body is being moved.</summary>
public sealed class DrawEditOptionsControl : DrawSection<DrawEditOptionsControl>
{
    private const float RowHeight = 76;

    public required AnimatedButton addDrawingButton { get; init; }

    public required AnimatedButton editDrawingButton { get; init; }

    public required AnimatedButton lastDrawingButton { get; init; }

    protected override bool ShouldBeOpen => Pen.IsInMoveBodyMode();

    public static SceneObject Template()
    {
        SceneObject section = PickerBlocks.PickerSection(3 * RowHeight, out SceneObject content);
        AnimatedButton Option(string name, string textID, string icon)
        {
            content.Divider();
            AnimatedButton button = content.TextButton(name, textID, icon, alignment: Alignment.MiddleLeft).Rounded(0);
            button.Owner.Require<RowLayout>().Padding = new Edges(Space.Large, 0);
            // The divider's line is taken off the button, so that three options add up to the 3 *
            // RowHeight given to the section.
            return button.Sized(height: RowHeight - Sizes.Line);
        }

        DrawEditOptionsControl control = section.Add(new DrawEditOptionsControl
        {
            addDrawingButton = Option("Add Drawing", "label_add_drawing", "add_drawing"),
            editDrawingButton = Option("Edit Drawing", "edit_drawing", "edit_drawing"),
            lastDrawingButton = Option("Last Drawing", "label_last_drawing", "draw"),
        });
        control.addDrawingButton.OnClick(control.AddDrawingButton);
        control.editDrawingButton.OnClick(control.EditDrawingButton);
        control.lastDrawingButton.OnClick(control.LastDrawingButton);
        return section;
    }

    public override void DetermineActiveState(bool force = false)
    {
        base.DetermineActiveState(force);
        // The base refreshes only on opening, but drawings may come or go while the section stays
        // open. On opening this is a second run, which asks the pen the same questions again.
        if (IsOn())
        {
            ShowCurrentSetting();
        }
    }

    public void AddDrawingButton()
    {
        Report("Add Drawing");
        Pen.EnterPositionPlaneMode();
    }

    public void EditDrawingButton()
    {
        Report("Edit Drawing");
        // Does nothing if the list is already the active screen.
        OrvalisContentDrivenListManager.instance.OpenEditDrawingScreen();
    }

    public void LastDrawingButton()
    {
        Report("Last Drawing");
        Pen.ReturnToLastDrawing();
    }

    protected override void ShowCurrentSetting()
    {
        editDrawingButton.Offer(Pen.AreThereAnyDrawingsCurrently());
        lastDrawingButton.Offer(Pen.AreThereAnyDrawingsCurrently());
    }
}
