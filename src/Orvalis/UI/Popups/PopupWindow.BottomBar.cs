/*
 * Fills the foot of the sheet with buttons and carries out what they answer. AddButton makes each
 * one and lists it in bottomBarButtons; the row comes through SetRow, while wide buttons go
 * directly under bottomBar. SetAnswers empties the bar before it builds, whereas the SetBottomBar
 * methods add to what is there. A button made from an answer runs Give, which checks, closes and
 * acts in that order.
 */
namespace Orvalis.UI;

// The buttons at the foot of the sheet: a row of one to three, and any number of wide ones above it.
public partial class PopupWindow
{
    /// <summary>
    /// Holds just the buttons that could be pressed when the hold began, so a release does not
    /// enable one that was disabled before.
    /// </summary>
    private readonly List<PopupBottomButton> heldButtons = [];

    public required SceneObject bottomBar { get; init; }

    public required SceneObject bottomBarBottomRow { get; init; }

    /// <summary>In the order in which they were added.</summary>
    public List<PopupBottomButton> bottomBarButtons { get; private set; } = [];

    public void EmptyBottomBarButtons()
    {
        bottomBarButtons.ForEach(button => button.Owner.Destroy());
        bottomBarButtons = [];
        KeepRoomForButtons(false);
    }

    [Promised]
    public void SetBottomBarOneButton(string b1TextID = "ok", bool b1SelectedColor = true, Action? b1Event = null,
        bool useDefaultCancelCallback = true) =>
        SetRow(useDefaultCancelCallback, new ButtonWish(b1TextID, b1SelectedColor, b1Event));

    /// <summary>
    /// With useDefaultCancelCallback the action of the first button also becomes the cancel
    /// callback.
    /// </summary>
    public void SetBottomBarTwoButton(string b1TextID = "ok", bool b1SelectedColor = false, Action? b1Event = null,
        string b2TextID = "ok", bool b2SelectedColor = true, Action? b2Event = null, bool useDefaultCancelCallback = true) =>
        SetRow(useDefaultCancelCallback, new(b1TextID, b1SelectedColor, b1Event), new(b2TextID, b2SelectedColor, b2Event));

    [Promised]
    public void SetBottomBarThreeButton(string b1TextID = "ok", bool b1SelectedColor = false, Action? b1Event = null,
        string b2TextID = "ok", bool b2SelectedColor = false, Action? b2Event = null,
        string b3TextID = "ok", bool b3SelectedColor = true, Action? b3Event = null, bool useDefaultCancelCallback = true) =>
        SetRow(
            useDefaultCancelCallback,
            new(b1TextID, b1SelectedColor, b1Event),
            new(b2TextID, b2SelectedColor, b2Event),
            new(b3TextID, b3SelectedColor, b3Event));

    /// <summary>Goes on top of those that are there.</summary>
    [Promised]
    public void AddUpperRowBottomBarButton(string bTextID = "entertext", bool bSelectedColor = false, Action? bEvent = null,
        bool setCancelEvent = false)
    {
        PopupBottomButton button = AddButton(bottomBar, new ButtonWish(bTextID, bSelectedColor, bEvent));
        button.Owner.MoveToFirst();
        // It fills its line alone, so it both opens and closes a row, but the bottom row lies
        // below it.
        button.SetPlace(opensRow: true, closesRow: true, isAtFoot: false);
        if (setCancelEvent)
        {
            SetCancelCallback(bEvent);
        }
    }

    /// <summary>Builds the whole bar from descriptions.</summary>
    public void SetAnswers(params PopupAnswer[] answers)
    {
        // From the answers A, B and an upper C the row gets A and B: A cancels, B is coloured, and
        // C stands above them.
        PopupAnswer[] row = [.. answers.Where(answer => !answer.IsUpper)];
        ButtonWish WishFor(PopupAnswer answer, bool isLast) =>
            new(answer.TextID, answer.IsColoured ?? isLast, () => Give(answer), answer.IsDestructive);

        // Must come first, as SetRow and AddButton only add to the bar.
        EmptyBottomBarButtons();
        // Without row answers firstCancels has to be false, because SetRow reads wishes[0].
        SetRow(firstCancels: row.Length > 0, [.. row.Select((answer, index) => WishFor(answer, index == row.Length - 1))]);
        // Replaces the callback that SetRow has just set. The copy differs in its action alone, so
        // Check and Then of the first answer still count for Escape.
        if (row is [{ ByEscape: { } action } first, ..])
        {
            SetCancelCallback(() => Give(first with { Action = action }));
        }

        // Runs after the row, so an upper answer with Cancels takes Escape over from it.
        foreach (PopupAnswer answer in answers.Where(answer => answer.IsUpper))
        {
            PopupBottomButton button = AddButton(bottomBar, WishFor(answer, isLast: false));
            button.SetPlace(opensRow: true, closesRow: true, isAtFoot: false);
            if (answer.HasFocus)
            {
                // Ends the earlier wait, or two routines would compete for the focus.
                initialFocus?.Stop();
                initialFocus = StartRoutine(WaitToFocusButton(button));
            }

            if (answer.Cancels)
            {
                SetCancelCallback(() => Give(answer));
            }
        }

        // The wide buttons were added after the row object; moving it to the end puts them above
        // it in the order in which they were named.
        bottomBarBottomRow.MoveToLast();
    }

    public PopupBottomButton CreateBottomBarButton() =>
        Templates.Instantiate(PopupBottomButton.Template).Require<PopupBottomButton>();

    public void DisableBottomBarButtons() => bottomBarButtons.ForEach(button => button.SetInteractable(false));

    private void Give(PopupAnswer answer)
    {
        // An answer without Check yields null, which does not equal false, so it goes on.
        if (answer.Check?.Invoke() == false)
        {
            return;
        }

        // The routine runs on the manager because it outlives this window, which is destroyed
        // halfway through. The action is passed along to run after that. Without a manager the
        // answer closes and acts like an ordinary one.
        if (answer.Then == AfterAnswer.HandOver && popupManager is { } manager)
        {
            manager.StartRoutine(manager.CloseAndOpenWindow(this, openEvent: answer.Action));
            return;
        }

        // The close is asked for before the action runs.
        if (answer.Then != AfterAnswer.StayOpen)
        {
            Close();
        }

        answer.Action?.Invoke();
    }

    /// <summary>
    /// With firstCancels there must be at least one wish.
    /// </summary>
    private void SetRow(bool firstCancels, params ButtonWish[] wishes)
    {
        foreach (ButtonWish wish in wishes)
        {
            AddButton(bottomBarBottomRow, wish).Owner.ShareWidth();
        }

        // The real buttons now give the row its height, so the reserved minimum is dropped.
        KeepRoomForButtons(false);
        FitToScreen();
        if (firstCancels)
        {
            SetCancelCallback(wishes[0].Action);
        }
    }

    private PopupBottomButton AddButton(SceneObject parent, ButtonWish wish)
    {
        PopupBottomButton button = CreateBottomBarButton();
        button.Owner.SetParent(parent, keepWorldPlacement: false);
        button.SetButtonBGColorID(wish.IsColoured ? PopupBottomButton.ColouredFillID : PopupBottomButton.PlainFillID);
        // Coloured wins over destructive: a button that is both gets white words.
        button.SetButtonTextColor(wish.IsColoured ? "white" : wish.IsDestructive ? "alert_red" : PopupTexts.ColorID);
        button.SetButtonTextID(wish.TextID);
        button.AddButtonEvent(wish.Action);
        // A coloured button without an action is not made the positive choice. Wishes from
        // SetAnswers carry an action even if the answer has none, because Give stands in between.
        if (wish is { IsColoured: true, Action: not null })
        {
            button.SetAsPositiveChoice();
        }

        bottomBarButtons.Add(button);
        return button;
    }

    // The buttons come two frames after the rest, and the sheet must not jump then.
    private void KeepRoomForButtons(bool keep) =>
        bottomBarBottomRow.Require<LayoutElement>().MinHeight = keep ? Sizes.PopupButtonHeight : LayoutElement.Unset;

    /// <summary>Side by side while every label has room there, else one below the other.</summary>
    private void ArrangeButtonRow(float sheetWidth)
    {
        // The list also holds the wide buttons; the parent tells them apart.
        List<PopupBottomButton> row = bottomBarButtons.FindAll(button => button.Owner.Parent == bottomBarBottomRow);
        // One label that is too long stacks the whole row: at a sheet width of 300, three buttons
        // must each fit into 100. A single button is not stacked.
        bool isStacked = row.Count > 1 && !row.TrueForAll(button => button.FitsInto(sheetWidth / row.Count));
        bottomBarBottomRow.Require<RowLayout>().Enabled = !isStacked;
        bottomBarBottomRow.Require<ColumnLayout>().Enabled = isStacked;
        foreach ((int index, PopupBottomButton button) in row.Index())
        {
            bool isLast = index == row.Count - 1;
            // Side by side, the first opens the row, the last closes it and all are at the foot.
            // Stacked, each opens and closes its own row and only the last is at the foot.
            button.SetPlace(opensRow: isStacked || index == 0, closesRow: isStacked || isLast, isAtFoot: !isStacked || isLast);
        }
    }

    // They keep their colours: a sheet that turns pale as it leaves looks like a failure.
    private void HoldBottomBarButtons()
    {
        heldButtons.AddRange(bottomBarButtons.Where(button => button.button.Interactable));
        heldButtons.ForEach(button => button.SetInteractable(false, showsIt: false));
    }

    private void ReleaseBottomBarButtons()
    {
        // A held button may have been destroyed meanwhile, as when the bar was emptied; OrNull
        // skips it.
        heldButtons.ForEach(button => button.OrNull()?.SetInteractable(true));
        heldButtons.Clear();
    }

    private sealed record ButtonWish(string TextID, bool IsColoured, Action? Action, bool IsDestructive = false);
}
