/*
 * Answers popups by mouse, finger and keyboard, mostly through the windows that SamplePopups
 * builds. Each sample button or choice writes its name into Answers, so the list shows what was
 * answered, how often and in which order. User methods play a whole gesture, while SyntheticInput
 * only sends the single event, which lets a journey act in the middle of a slide or twice before
 * the next frame. Settle lets movement finish before places on the screen are read. Manager holds
 * the open windows and their IDs, and several journeys end by checking that neither is left over.
 */
using static Journeys.Tests.Popups.SamplePopups;

namespace Journeys.Tests.Popups;

/// <summary>Answering popups with mouse, finger and keyboard, also clumsily.</summary>
public sealed class PopupJourneys
{
    /// <summary>
    /// A point on the backdrop, left of the centred sheet.
    /// </summary>
    private static readonly Vector2 BesideTheSheet = new(200, 400);

    [Fact]
    public void A_form_slides_in_is_filled_by_keyboard_and_is_sent_once() => Journey.Run(user =>
    {
        var popups = new SamplePopups();
        PopupWindow form = popups.Form();
        // The same form cannot be opened a second time while it is up; the call returns null.
        Assert.Null(popups.Form());
        float width = ScalingManager.ScaledScreenWidth;
        Assert.Equal(width, form.windowObjRect.AnchoredPosition.X);
        // Typed while the sheet is still sliding in. The letters must not be lost: with "na@"
        // typed later they make "anna@". The slide runs from one screen width to 0 in half a
        // second, so at 0.25 seconds it is half way.
        SyntheticInput.Type("an");
        user.Seconds(0.25f);
        Assert.InRange(form.windowObjRect.AnchoredPosition.X, 0.49f * width, 0.51f * width);
        user.Seconds(0.25f);
        Assert.Equal(0, form.windowObjRect.AnchoredPosition.X);
        user.Frames();

        SyntheticInput.Type("na@");
        user.Press(Key.Tab);
        SyntheticInput.Type("Anna");
        user.Press(Key.Tab);
        // Tab after the name leads round to the address, and Shift with Tab leads back round to
        // the name.
        Assert.True(popups.Address.IsEditing);
        PressShiftTab(user);
        Assert.True(popups.Name.IsEditing);
        Assert.Equal(("anna@", "Anna"), (popups.Address.Text, popups.Name.Text));

        float height = form.windowObjRect.Height;
        user.Press(Key.Return);
        Assert.Contains("Enter a valid email address.", user.Read());
        Assert.Equal("help_notification", popups.Address.borderImage.colorID);
        // "anna@" is refused: the message makes the sheet taller, nothing is answered, and the
        // focus stays in the field where Return was pressed.
        Assert.True(form.windowObjRect.Height > height);
        Assert.Empty(popups.Answers);
        Assert.True(popups.Name.IsEditing, "What is typed after a refusal is lost.");

        user.Press(Key.Tab);
        SyntheticInput.Type("anna@example.org");
        // Three keys in a row that could each end the form. Only the first may count, which leaves
        // a single answer; the window is still open right afterwards because it has yet to slide
        // out.
        SyntheticInput.Strike(Key.KeypadEnter);
        SyntheticInput.Strike(Key.Return);
        SyntheticInput.Strike(Key.Escape);
        SyntheticInput.RunUntilTaken();
        Assert.True(Manager.IsOpen(PopupID.UserAccountsSignUpEmail));
        user.Settle();
        Assert.Equal(["user_accounts_continue"], popups.Answers);
        Assert.False(Manager.HasActivePopups());
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_first_tap_beside_a_form_drops_the_focus_and_the_second_closes_it(bool byFinger) => Journey.Run(user =>
    {
        Action<Vector2> tap = byFinger ? user.Tap : user.Click;
        var popups = new SamplePopups();
        PopupWindow form = popups.Form(withTerms: true);
        user.Settle();
        // Taps on the top bar and on the text of the terms are inside the sheet: the first must
        // not close it, the second must switch the toggle.
        tap(form.topBar.Rect.ScreenRect.Center);
        tap(popups.Terms.toggleTextCS.Rect.ScreenRect.Center);
        tap(popups.Name.Rect.ScreenRect.Center);
        Assert.True(popups.Terms.IsOn());
        Assert.True(popups.Name.IsEditing);

        SyntheticInput.Type("A");
        user.Frames();
        tap(BesideTheSheet);
        tap(BesideTheSheet);
        // With a letter in the field even two taps on the backdrop leave the form open. Once
        // Backspace has emptied it, the first tap only drops the focus and the second answers
        // "backdrop".
        Assert.False(form.IsClosing, "What was typed is gone.");

        tap(popups.Name.Rect.ScreenRect.Center);
        user.Press(Key.Backspace);
        tap(BesideTheSheet);
        Assert.False(popups.Name.IsEditing);
        Assert.False(form.IsClosing);
        tap(BesideTheSheet);
        Assert.Equal(["backdrop"], popups.Answers);
        Assert.False(Manager.HasActivePopups());

        PopupWindow share = popups.Pictures();
        user.Settle();
        tap(share.displayBox.GetAllInChildren<PopupDisplayButton>()[2].displayButtonRect.ScreenRect.Center);
        tap(Centre(share.bottomBarButtons[0]));
        // Choosing the third picture is noted as "email" but leaves the window up, so Cancel can
        // still be tapped.
        Assert.Equal(["backdrop", "email", "cancel"], popups.Answers);
    });

    [Fact]
    public void Thirty_rows_stop_the_sheet_at_640_and_scroll_by_wheel_finger_and_keys() => Journey.Run(user =>
    {
        PopupWindow list = new SamplePopups().Rows(30);
        ScrollView view = list.scrollViewScrollRect;
        user.Settle();
        Assert.Equal(640, list.windowObjRect.Height, 0.01);
        Assert.True(list.scrollBarRect.Owner.IsActiveInHierarchy);

        SyntheticInput.MoveTo(user.Middle);
        SyntheticInput.Scroll(-2);
        user.Settle();
        // Two steps of the wheel move the list by 260, so 130 each.
        Assert.Equal(260, view.Offset.Y, 1.0);
        SyntheticInput.TouchDown(0, user.Middle);
        user.Frames();
        SyntheticInput.TouchMove(0, user.Middle + new Vector2(0, 80));
        user.Frames();
        SyntheticInput.TouchUp(0, user.Middle + new Vector2(0, 80));
        user.Settle();
        // The finger moves up by 80, from 260 to about 340; the limit of 320 leaves some play. The
        // same drag must not switch the row under the finger.
        Assert.True(view.Offset.Y > 320);
        Assert.DoesNotContain(list.displayBox.GetAllInChildren<PopupToggle>(), row => row.IsOn());
        user.Press(Key.End);
        Assert.Equal(view.Range.Y, view.Offset.Y, 1.0);
        user.Press(Key.Tab);
        // The focus may land on a row outside the visible part, and the list must then scroll to
        // it.
        Assert.True(view.Viewport.ScreenRect.Contains(Focus.Selected!.Rect.ScreenRect.Center));

        user.Press(Key.End);
        // The range is a copy of the list, so elements can be removed from the original while
        // looping. With the first element hidden as well, one row remains, and its height plus two
        // margins is all the sheet needs. The list was scrolled to its end before, so the offset
        // has to return to zero.
        list.displayElements[2..].ForEach(list.RemoveElement);
        list.displayElements[0].SetActive(false);
        user.Frames(2);
        Assert.Equal(Sizes.Pressable + 2 * Space.Large, list.scrollViewRect.Height, 0.01);
        Assert.Equal((false, false, Vector2.Zero), (view.Vertical, list.scrollBarBackground.IsActive, view.Offset));
    });

    [Fact]
    public void Nothing_reaches_the_body_while_a_popup_is_up() => Journey.Run(user =>
    {
        user.Click(user.Middle);
        // Sums up camera, history position, selection and number of transparent parts in one
        // string; if any input reaches the body, the string differs. The click before it makes
        // sure that something is selected that could be lost.
        string Body() =>
            $"{ObjectInspectionCamera.instance.GetCameraString(false)} {HistoryManager.instance.CurrentHistoryIndex} "
            + $"{string.Join(',', BodyHighlightManager.instance.Selected)} {BodyHighlightManager.instance.Transparent.Count}";
        Assert.NotEmpty(BodyHighlightManager.instance.Selected);
        string before = Body();

        var popups = new SamplePopups();
        PopupWindow question = popups.Question();
        question.SetBackground();
        user.Frames();
        // Scrolled once while the question is still sliding in and once more after the gestures,
        // since both moments must be covered.
        SyntheticInput.Scroll(3);
        user.Click(user.Middle + new Vector2(0, 250));
        user.Drag(BesideTheSheet, BesideTheSheet + new Vector2(90, 60));
        user.Tap(user.Middle - new Vector2(20, 200));
        SyntheticInput.Scroll(3);
        foreach (Key key in new[] { Key.Space, Key.Z, Key.H, Key.Left, Key.W, Key.Digit2, Key.R })
        {
            SyntheticInput.Press(key);
            user.Frames(4);
            SyntheticInput.Release(key);
        }

        user.Press(Key.Tab);
        // Space answers "no" while it is held down. It is released only after the window has gone,
        // and that release must not reach the body either.
        SyntheticInput.Press(Key.Space);
        user.Settle();
        Assert.False(Manager.HasActivePopups());
        SyntheticInput.Release(Key.Space);
        user.Settle();
        Assert.Equal(["no"], popups.Answers);
        Assert.Equal(before, Body());

        // Counter-check: without a popup one of the same keys does change the body.
        user.Press(Key.Digit2);
        Assert.NotEqual(before, Body());
    });

    [Fact]
    public void Keys_go_to_the_window_in_front_and_to_an_open_list_first() => Journey.Run(user =>
    {
        var popups = new SamplePopups();
        // Held since before the question opened, so letting it go must not answer it.
        SyntheticInput.Press(Key.Return);
        user.Frames();
        popups.Question(yes: "ok");
        user.Settle();
        SyntheticInput.Release(Key.Return);
        popups.Question(PopupID.QuitAppWarning);
        // Comes right after the second question opened and must not answer it; the next Return
        // does. The window in front is answered first.
        user.Press(Key.Return);
        Assert.Empty(popups.Answers);
        user.Press(Key.Return);
        Assert.Equal(["yes"], popups.Answers);
        // With its buttons disabled the remaining question ignores Return, yet Escape still
        // answers "no".
        Manager.GetLatestPopupWindow()!.DisableBottomBarButtons();
        user.Press(Key.Return);
        user.Press(Key.Escape);
        Assert.Equal(["yes", "no"], popups.Answers);

        popups.Answers.Clear();
        PopupWindow choices = popups.Choices();
        user.Settle();
        // The first four keys open the list and choose entry 1. Space and Escape then open it
        // again and close just the list: the popup stays and takes the keys that follow.
        Key[] keys =
        [
            Key.Tab, Key.Space, Key.Down, Key.Return, Key.Space, Key.Escape,
            Key.Tab, Key.Tab, Key.Space, Key.Tab, Key.Tab, Key.Space, Key.Tab, Key.Return,
        ];
        Array.ForEach(keys, key => user.Press(key));
        Assert.Equal((1, false), (popups.Role.Value, popups.Role.IsOpen));
        Assert.Equal("user_accounts_save_locally", choices.GetSelectedRadioToggleValue());
        user.Press(Key.Tab);
        user.Press(Key.Return);
        Assert.Equal(["more", "link", "cancel"], popups.Answers);

        popups.Form();
        user.Settle();
        // A character is still being composed, so Escape belongs to the composition and the form
        // stays open.
        SyntheticInput.Compose("に");
        user.Frames();
        user.Press(Key.Escape);
        Assert.True(Manager.HasActivePopups());
    });

    [Fact]
    public void After_a_notice_over_a_form_typing_goes_on_in_its_field() => Journey.Run(user =>
    {
        Manager.OpenCreateFavoritePopupWindow();
        user.Settle();
        SyntheticInput.Type("Aor");
        user.Settle();
        DialogManager.MultiButtonDialog("Notice", "A film could not be loaded.", ["OK"], _ => { });
        user.Settle();
        user.Press(Key.Return);
        user.Settle();
        // Typed without clicking the field: the focus must have come back, with the caret behind
        // "Aor". Had the old text been selected, "ta" would have replaced it.
        SyntheticInput.Type("ta");
        user.Settle();
        Assert.Equal("Aorta", Assert.Single(World.FindAll<PopupInputField>()).Text);
    });

    [Fact]
    public void A_click_beside_the_field_of_a_form_or_search_leaves_the_caret_in_it() => Journey.Run(user =>
    {
        // Types "fem" into the focused field, clicks on the ground around it and types "ur". The
        // place is a share of the ground, so (0.5, 0.02) is the middle just above its lower edge.
        // "femur" comes back only if the click neither took the focus nor moved the caret.
        string TypeAround(SceneObject ground, Vector2 shareOfGround)
        {
            user.Settle();
            InputField field = Focus.Selected!.Require<InputField>();
            SyntheticInput.Type("fem");
            user.Settle();
            Rect place = ground.Rect.ScreenRect;
            user.Click(place.Min + place.Size * shareOfGround);
            SyntheticInput.Type("ur");
            user.Settle();
            return field.Text;
        }

        Manager.OpenUserAccountsLogInPopupWindow();
        Assert.Equal("femur", TypeAround(Manager.FrontWindow!.scrollViewRect.Owner, new Vector2(0.01f, 0.5f)));
        Manager.CloseAll();
        user.Settle();

        user.OpenIndex();
        Assert.Equal("femur", TypeAround(Seeker.Finder.inputField.Owner.Parent!, new Vector2(0.5f, 0.02f)));
        user.Press(Key.Escape);
        user.OpenSearch();
        Assert.Equal("femur", TypeAround(Seeker.Content.searchArea, new Vector2(0.5f, 0.02f)));
    });

    [Fact]
    public void What_has_been_chosen_is_no_longer_called_missing() => Journey.Run(user =>
    {
        var popups = new SamplePopups();
        popups.Choices();
        popups.Role.ShowError();
        user.Settle();
        string complaint = LocalizationManager.Text("user_accounts_please_make_a_selection");
        Assert.Contains(complaint, user.Read());
        // Set by code, not by a click, and still the complaint must go. As it is then nowhere on
        // screen, the one read further down can only come from the toggle of the terms.
        popups.Role.Value = 1;
        user.Settle();
        Assert.DoesNotContain(complaint, user.Read());

        popups.Form(withTerms: true);
        popups.Terms.ShowToggleError("user_accounts_please_make_a_selection");
        user.Settle();
        Assert.Contains(complaint, user.Read());
        user.Click(popups.Terms.toggleCS.Owner);
        Assert.DoesNotContain(complaint, user.Read());
    });

    [Fact]
    public void Clumsy_hands_and_resizes_leave_nothing_stuck() => Journey.Run(user =>
    {
        var popups = new SamplePopups();
        PopupWindow window = Manager.Ask(PopupID.UserAccountsLogIn, "save", "user_accounts_zqa_text",
            PopupAnswer.Cancel, popups.Noted("ok") with { Then = AfterAnswer.StayOpen })!;
        // Clicked before the sheet has arrived; it must not close the window, which is used
        // further on.
        SyntheticInput.Click(BesideTheSheet);
        user.Seconds(0.2f);
        user.Resize(700, 1000);
        Assert.Equal(user.Middle.X, window.windowObjRect.ScreenRect.Center.X, 1.0);

        // Read after the resize and used for all clicks below, because the window returns to the
        // same place when reopened.
        Vector2 ok = Centre(window.bottomBarButtons[1]);
        // Pressing on the button and letting go elsewhere is no click, nor is the reverse. Of the
        // two quick clicks that follow, one counts, which leaves a single "ok".
        user.Drag(ok, new Vector2(10, 10));
        user.Drag(new Vector2(10, 10), ok);
        SyntheticInput.Click(ok);
        SyntheticInput.Click(ok);
        user.Settle();
        Assert.Equal(["ok"], popups.Answers);

        window.Close();
        user.Seconds(0.2f);
        // Reopened 0.2 seconds into its closing; the window must come back whole and take an
        // answer again.
        window.Open();
        user.Settle();
        user.Click(ok);
        Assert.Equal(["ok", "ok"], popups.Answers);

        // The answer opens a question under the very ID of the window that is handing over. The ID
        // must be free by then, and afterwards be listed once.
        window.SetAnswers(
            new PopupAnswer("ok", () => popups.Question(PopupID.UserAccountsLogIn)) { Then = AfterAnswer.HandOver });
        user.Press(Key.Return);
        user.Settle();
        Assert.Contains("Clear all labels", user.Read());
        Assert.Equal([PopupID.UserAccountsLogIn], Manager.openPopupIDs);

        popups.Form();
        Manager.CloseAll();
        user.Seconds(0.2f);
        // Switched off while the form is still sliding out. A build that throws must then pass its
        // exception on and leave neither a window nor an ID behind.
        Manager.Owner.SetActive(false);
        Assert.Throws<InvalidDataException>(() => Manager.Open(PopupID.Startup, "ok", _ => throw new InvalidDataException()));
        Assert.False(Manager.HasActivePopups());
        Assert.Empty(Manager.openPopupIDs);
    });

    [Fact]
    public void Windows_built_step_by_step_are_cancelled_and_closed_in_their_order() => Journey.Run(user =>
    {
        List<string> answers = [];
        // All three windows carry the same ID, and each notes its own name on cancelling, so the
        // answers show which one a key has reached.
        PopupWindow Build(string name)
        {
            PopupWindow window = Manager.CreatePopupWindowWithID(PopupID.ARPlaneDetection);
            void Cancel()
            {
                answers.Add(name);
                window.Close(force: true);
            }

            window.UpdateAndOpen(() => window.SetBottomBarTwoButton(b1Event: Cancel, b2Event: () => answers.Add("ok")), true);
            return window;
        }

        PopupWindow[] windows = [Build("first"), Build("second"), Build("third")];
        user.Frames();
        // The buttons are not there yet after one frame, but the height already allows for them:
        // the sheet must not jump when they appear.
        Assert.Empty(windows[2].bottomBarButtons);
        float height = windows[2].windowObjRect.Height;
        user.Frames(2);
        Assert.Equal(height, windows[2].windowObjRect.Height);
        Assert.Equal([360, 360], windows[2].bottomBarButtons.Select(button => button.Owner.Rect.Width));

        // Answers "ok" in the third window, whose second button only notes the answer and leaves
        // it open.
        user.Press(Key.Return);
        Manager.CloseWindow(PopupID.ARPlaneDetection, forceClose: true);
        // Closing by ID takes the oldest window of that ID. Escape then works from the front, so
        // the third is cancelled before the second.
        Assert.Equal(windows[1..], Manager.activePopupWindows);
        user.Press(Key.Escape);
        user.Press(Key.Escape);
        Assert.Equal(["ok", "third", "second"], answers);
        Assert.Empty(Manager.openPopupIDs);
    });

    [Fact]
    public void Texts_name_the_view_follow_the_language_and_admit_a_missing_key() => Journey.Run(user =>
    {
        user.Expect("no_such_key");
        // Two placeholders are tested at once: [br] becomes a line break and [title of view] the
        // name of the current view.
        LocalizationManager.instance.uiTextHash["named"] = "Leave[br][title of view]?";
        Manager.Open(PopupID.AnnotateWarning, "no_such_key", window =>
        {
            window.AddTextElement("named");
            window.AddTextElement("cancel");
            window.AddLinkTextElement("ok").SetLinkText("as it stands");
            return [PopupAnswer.Ok];
        });
        user.Settle();
        string view = ViewManager.instance.m_currentViewRoot!.GetName(true, true)!;
        Assert.Subset(user.Read().ToHashSet(), new HashSet<string> { "TEXT NOT FOUND", $"Leave\n{view}?", "Cancel" });

        // The text "named" was put into the table by hand, so the change of language leaves its
        // key without a text. The link text was set directly, not by a key, and stays as it is.
        user.Expect("named");
        LocalizationManager.instance.ChangeLanguage("de");
        user.Settle();
        Assert.Subset(user.Read().ToHashSet(), new HashSet<string> { "Abbrechen", "as it stands" });
    });

    private static Vector2 Centre(PopupBottomButton button) => button.Owner.Rect.ScreenRect.Center;

    private static void PressShiftTab(User user)
    {
        // Shift goes down a frame before Tab and comes up after it, so that it is held when Tab is
        // handled.
        SyntheticInput.Press(Key.LeftShift);
        user.Frames();
        user.Press(Key.Tab);
        SyntheticInput.Release(Key.LeftShift);
    }
}
