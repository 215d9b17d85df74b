/*
 * Gathers the steps that journeys through labels, subviews and quizzes share, as extension methods
 * on User and shortcuts to the running program's singletons. The shortcuts look up the instance at
 * each use, so they follow a restart, but they need a program that is already running. The methods
 * check as they go: a click that selects the wrong structure fails here, before the journey
 * continues.
 */
namespace Journeys.Tests.Study;

/// <summary>What the journeys through labels, subviews and quizzes all do.</summary>
internal static class Student
{
    public static StructureTagManager Labels => StructureTagManager.instance;

    public static StructureTagsControl LabelRow => StructureTagsControl.instance!;

    public static QuizManager Quiz => QuizManager.Instance;

    public static QuizBlockControl QuizBlock => QuizBlockControl.instance!;

    public static Vector2 Middle(this StructureTag label) => label.Owner.Rect.ScreenRect.Center;

    public static QuickviewJSON CopyOf(string view) =>
        QuickviewJSON.CreateFromQuickviewJSON(ViewManager.instance.GetViewByID(view)!);

    /// <summary>Looks for a place clear of the info box at which the structure shows, and clicks there.</summary>
    public static void ClickOn(this User user, SceneObject structure)
    {
        // The body makes room for the box only once the hand has been still for a while.
        user.Seconds(2.7f);
        // Takes about sixty vertices of each mesh: with 600 vertices the step is 600 / 60 + 1 =
        // 11, which gives 55 points. Points under the box, outside the free area or on a label are
        // dropped, as a click there would not reach the body.
        Vector2[] points =
        [
            .. structure.GetAllInChildren<MeshRenderer>()
                .SelectMany(part => part.Mesh!.Positions.Where((_, index) => index % (part.Mesh.Positions.Length / 60 + 1) == 0)
                    .Select(vertex => user.Camera.WorldToScreenPoint(part.Owner.PointToWorld(vertex)).AsVector2()))
                .Select(point => Vector2.Round(point))
                .Where(point => !BoxUser.PanelOnScreen.Contains(point)
                    && TagArea.Current.Free.Contains(point / ScalingManager.ScaleFactor)
                    && !Labels.Tags.Any(label => label.Owner.Rect.ScreenRect.Contains(point))),
        ];
        // The answers come in the order of the points, so the index pairs them below.
        MeshRenderer?[] met = Picking.At(user.Camera, points, part => !BodyHighlightManager.instance.IsHidden(part.Owner));
        Vector2[] showing = [.. points.Where((_, index) => met[index]?.Owner.IsWithin(structure) == true)];
        Assert.True(showing.Length > 0, $"{structure.Name} cannot be seen.");
        // The mean of the points may lie beside a curved or partly covered structure, so the click
        // goes to the visible point nearest to it.
        Vector2 middle = showing.Aggregate(Vector2.Add) / showing.Length;
        user.Click(showing.MinBy(point => Vector2.Distance(point, middle)));
        Assert.Same(structure, SelectionFunctions.instance.LastSelectedObject);
    }

    /// <summary>
    /// Single fails if the click made no label for the structure, or more than one.
    /// </summary>
    public static StructureTag Label(this User user, string id)
    {
        BoxUser.Choose(id);
        user.Settle();
        user.Click(LabelRow.addTagButton.Owner);
        return Labels.Tags.Single(label => label.GetStructureID() == id);
    }

    /// <summary>In every language, each with one of the themes.</summary>
    public static void CheckInEveryLanguage(this User user, string picture)
    {
        // The index picks the theme, which starts again from the first when the themes run out.
        foreach ((int index, string language) in Languages.All.Reverse().Index())
        {
            string theme = Theme.All[index % Theme.All.Count];
            // Storing the theme does not go through the bar or the menu, so the next line hands it
            // to whichever of them is there.
            Settings.SetText(Theme.SettingKey, theme);
            (UIBarManager.instance is { } bar ? bar.SwitchBackground : (Action<string>)guiMenu.instance.SpreadTheme)(theme);
            user.Speak(language);
            Legibility.AssertWhole(BoxUser.Box.tab.Owner, picture, TopHeaderControl.instance!.textObject.Value);
            user.Keep($"{picture}-{language}");
        }
    }
}
