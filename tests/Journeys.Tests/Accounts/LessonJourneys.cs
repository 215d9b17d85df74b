/*
 * Follows one lesson from lecturer to student. Teach builds a flipped, labelled slice with a
 * drawing, saves it, reopens it and writes its share link to a file in the lecturer's folder. The
 * test passes that link to a second device, on which Learn opens it with the other body in
 * Japanese. AssertLesson checks the result on both sides, so it holds what must survive saving as
 * well as sharing. Rest stands between steps because clicks and positions on screen count only
 * once the slice has stopped moving.
 */
using Orvalis.Server;
using static Journeys.Tests.Accounts.Member;

namespace Journeys.Tests.Accounts;

/// <summary>Cross sections, labels, drawings, the library and links, all in one view.</summary>
public sealed class LessonJourneys
{
    private const string Aorta = "Aorta, descending", Atrium = "Left atrium";

    private static CrossSectionController Stack => CrossSectionController.instance!;

    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void A_labelled_slice_with_a_drawing_is_saved_shared_and_opened_on_the_other_body_in_Japanese(
        bool fromPhone, bool onPhone)
    {
        using ScratchFolder data = new(), lecturer = new();
        using AccountServer server = ServerIn(data.Path);
        // Must finish first: it leaves the link file that the student's options read below.
        Journey.RunFromLaunch(user => Teach(user, fromPhone), Device(server.Root, lecturer.Path) with { Phone = fromPhone });
        Learn($"lesson-{fromPhone}-{onPhone}", Device(server.Root) with
        {
            Phone = onPhone,
            Language = "ja",
            Gender = "female",
            Link = File.ReadAllText(Path.Combine(lecturer.Path, "link")),
        });

        static void Learn(string picture, StartOptions options) => Journey.RunUsualStart(user =>
        {
            user.WaitForServer();
            AssertLesson(user, picture);
            // The label was set on a piece with an English name and must appear in Japanese here.
            Assert.Contains("胸大動脈", user.Read());
        }, options);
    }

    private static void Teach(User user, bool isPhone)
    {
        user.StartSignedIn();
        if (!isPhone)
        {
            // A projector, wider than the student's window.
            user.Resize(1280, 720);
        }

        user.Launch(ViewManager.instance.GetViewByID("xs_thorax_t7"));
        Rest(user);
        user.Click(SubviewCrossSectionControl.instance!.flipButton.Owner);
        Rest(user);
        user.ClickOn(Piece(Aorta).Owner);
        user.Click(Student.LabelRow.addTagButton.Owner);

        Press(["Tools", "Annotate", "Draw"], "Draw");
        user.ConfirmPlane();
        user.Keep($"lesson-{isPhone}-tools");
        Rect box = BoxUser.PanelOnScreen;
        // The centre of each piece has to be clear of the panel, or the drag below would start or
        // end on the tools.
        Assert.All(Stack.Slice!.GetAllInChildren<MeshRenderer>(), piece => Assert.False(
            box.Contains(user.Camera.WorldToScreenPoint(piece.Bounds.Center).AsVector2()), "The tools cover the slice."));
        user.Drag(Place(user, Atrium), Place(user, Aorta));
        if (!isPhone)
        {
            user.Press("Draw", "Add Note");
            user.Type("Why here?");
            Rect note = NotepadManager.instance!.NoteOnScreen!.Value;
            // Takes hold in the middle of the note's width, 15 pixels inside its Max edge, and
            // moves it 420 to the left and 130 up the Y axis.
            Vector2 grip = note.Max - new Vector2(note.Width / 2, 15);
            user.Drag(grip, grip - new Vector2(420, -130));
        }

        Press(["Annotate Back", "Save View"], "Save View");
        user.NameAndSave("Behind the heart");
        user.WaitForServer();

        // Another view comes in between, so that opening the saved item has to rebuild the slice,
        // label and drawing.
        user.Launch(ViewManager.instance.GetViewByID("skull"));
        Shelf.Items.GetElementNamed("Behind the heart")!.Open();
        AssertLesson(user, $"lesson-{isPhone}-saved");
        // The callback writes the link once it exists, and the wait below gives it time to do so
        // before the app ends.
        SharePopups.CreateLink(() => File.WriteAllText(DataFolder.Resolve("link")!, Settings.GetText(guiMenu.EmailLinkKey)));
        user.WaitForServer();

        // Picks the bar's path on a phone and the plain buttons otherwise, since a phone needs
        // further steps to reach the same tool.
        void Press(string[] onPhone, params string[] onTablet) =>
            (isPhone ? (Action<string[]>)user.PressOnBar : user.Press)(isPhone ? onPhone : onTablet);
    }

    private static void AssertLesson(User user, string picture)
    {
        // The pattern also fails while there is no controller, so this waits for the slice to
        // exist as well as to stand still.
        user.Until(() => !ViewManager.instance.IsLaunching && CrossSectionController.instance is { IsChangingSlice: false });
        Rest(user);
        user.Keep(picture);
        Assert.Equal((5, false), (Stack.m_currSlice, Stack.IsFlippedBottom()));

        StructureTag label = Assert.Single(Student.Labels.Tags);
        Assert.False(label.isStructureObscured);
        Rect sign = label.Owner.Rect.ScreenRect;
        // The viewport's X is a fraction of the screen: 0.25 on a width of 1280 puts the left
        // limit at 320.
        Assert.True(sign.X >= user.Camera.Viewport.X * Screen.Width && sign.Max.X <= Screen.Width, "The label is out of sight.");
        Assert.False(BoxUser.PanelOnScreen.Contains(sign.Center), "The label lies behind the box.");
        // Teach adds a note only when not on a phone, so a lesson may come without one.
        if (NotepadManager.instance!.NoteOnScreen is { } note)
        {
            Assert.False(note.Contains(sign.Center) || BoxUser.PanelOnScreen.Contains(note.Center), "The note hides or is hidden.");
        }

        // The other end lies under the label's line.
        Assert.True(user.Look().IsInk(Vector2.Lerp(Place(user, Atrium), Place(user, Aorta), 0.1f), Color.Black));
    }

    /// <summary>
    /// Matches part of the name and takes the first hit; First throws if the slice lacks the piece.
    /// </summary>
    private static MeshRenderer Piece(string name) =>
        Stack.Slice!.GetAllInChildren<MeshRenderer>().First(piece => piece.Owner.Name.Contains(name));

    private static Vector2 Place(User user, string name) => user.Camera.WorldToScreenPoint(Piece(name).Bounds.Center).AsVector2();

    private static void Rest(User user)
    {
        // Passes at once when no controller exists, unlike the wait in AssertLesson, so it also
        // serves after leaving a cross section.
        user.Until(() => CrossSectionController.instance is not { m_isAnimating: true });
        user.Seconds(2);
        user.Settle();
    }
}
