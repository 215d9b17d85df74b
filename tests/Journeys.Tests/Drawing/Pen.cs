namespace Journeys.Tests.Drawing;

/// <summary>What the journeys about drawings and notes do, and read from the screen.</summary>
internal static class Pen
{
    public static DrawManager Drawings => DrawManager.Instance;

    public static NotepadBox Note => Assert.Single(World.FindAll<NotepadBox>());

    /// <summary>The note's text, with the style in brackets before each run: "[]plain[b36]large and bold".</summary>
    public static string StyledNote
    {
        get
        {
            string text = "";
            CustomTextEditTags? running = null;
            foreach ((char character, CustomTextEditTags style) in Note.textInputDisplay!.Characters)
            {
                string marks = (style.bold ? "b" : "") + (style.italic ? "i" : "")
                    + (style.fontSize == 28 ? "" : style.fontSize) + (style.color == CustomTextEditTags.DefaultColor
                        ? "" : "#" + style.color);
                text += (style == running ? "" : $"[{marks}]") + character;
                running = style;
            }

            return text;
        }
    }

    public static void Press(this User user, params string[] controls) =>
        Array.ForEach(controls, name => user.Click(user.Find(name)));

    public static void Type(this User user, string text)
    {
        SyntheticInput.Type(text);
        SyntheticInput.RunUntilTaken();
        user.Frames();
    }

    /// <summary>There the info box, which speaks of a bone, has to make way.</summary>
    public static void AddNoteOnUprightPhone(this User user)
    {
        user.CloseEyes();
        user.Resize(480, 854);
        BoxUser.Choose(BoxUser.LeftFemur);
        user.Seconds(2);
        user.PressOnBar("Tools", "Annotate", "Add Note");
        user.Seconds(2);
    }

    /// <summary>From off to drawing on a plane through the camera's pivot.</summary>
    public static void BeginDrawing(this User user)
    {
        user.Press("Draw");
        user.ConfirmPlane();
    }

    public static void ConfirmPlane(this User user)
    {
        user.Click(VisibilityButtonsControl.instance!.confirmPlanePosition.Owner);
        Assert.True(Drawings.IsInEditMode());

        // The body makes room for the panel; from then on it stands still.
        user.Seconds(3);
    }

    public static bool IsInk(this Screenshot shot, Vector2 point, Color ink) =>
        shot[(int)point.X, (int)point.Y] is var seen
            && Math.Abs(seen.R - ink.R) + Math.Abs(seen.G - ink.G) + Math.Abs(seen.B - ink.B) < 0.06f;
}
