using static Journeys.Tests.Study.Student;

namespace Journeys.Tests.Study;

/// <summary>Learning with the content that comes with the application.</summary>
public sealed class CourseJourneys
{
    private static readonly string[] Carpals =
        ["Scaphoid", "Lunate", "Triquetral", "Pisiform", "Trapezium", "Trapezoid", "Capitate", "Hamate"];

    [Fact]
    public void The_carpal_bones_are_labelled_blanked_and_asked_for() => Journey.Run(user =>
    {
        SceneObject Bone(string name) => Model.Meshes().Single(mesh => mesh.Name.StartsWith(name + ", L#"));

        foreach (string name in Carpals)
        {
            user.ClickOn(Bone(name));
            user.Click(LabelRow.addTagButton.Owner);
        }

        IReadOnlyList<StructureTag> labels = Labels.Tags;
        Assert.Equal(Carpals.Length, labels.Count);
        Assert.All(labels, label => Assert.Contains(label.title.Value, user.Read()));
        user.Click(new Vector2(900, 100));
        user.Keep("carpals-labelled");

        OrvalisContentDrivenListManager.instance.OpenSettingsWindow();
        user.Settle();
        user.PressRow("settings_blank_labels");
        user.Press(Key.Escape);
        Assert.All(labels, label => Assert.DoesNotContain(label.title.Value, user.Read()));
        user.Keep("carpals-blank");
        user.Click(labels[0].Middle());
        Assert.Equal(labels[0].title.Value, BoxUser.Naming.primaryText.Value);

        user.Visit("quiz_carpals");
        for (int question = 1; question <= Carpals.Length; question++)
        {
            SceneObject asked = StructureManager.GetStructureSceneObject(
                Assert.Single(Quiz.GetCurrentQuestion()!.GetAnswers()!).getLinkEntryID()!)!;
            user.ClickOn(question == 3 ? Carpals.Select(Bone).First(bone => bone != asked) : asked);
            user.Click(QuizBlock.submitOrNextButton.Owner);
            if (question == 3)
            {
                user.Keep("carpals-wrong");
                user.Click(QuizBlock.showAnswerButton.Owner);
                Assert.Equal([UtilityFunctions.getID(asked)], Model.SelectedIDs());
            }

            user.Click(QuizBlock.submitOrNextButton.Owner);
        }

        Assert.Equal("You got 7 out of 8 questions correct!", QuizBlock.Info.promptText.Value);
    }, new StartOptions { View = "carpal_bones" });

    [Fact]
    public void Every_stop_layer_and_disorder_opens_and_a_guide_s_text_is_there_without_asking() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        DefinitionsAndDiseasesControl texts = DefinitionsAndDiseasesControl.instance!;
        List<QuickviewJSON> views = [.. ViewManager.instance.AllViews];
        List<QuickviewJSON> guides = views.FindAll(view => view.GetBoolValue(ViewSettings.INFO_OPENS_WITH_VIEW));
        Assert.True(guides.Count(view => view.GetSubviews()?.Count >= 5) >= 8 && guides.Count(view => !view.HasSubviews()) >= 4);
        foreach (QuickviewJSON view in guides.Concat(views.Where(view => view.GetViewID()!.EndsWith("_layers"))))
        {
            user.Launch(view);
            for (int stop = 1; stop <= (view.GetSubviews()?.Count ?? 1); stop++)
            {
                if (stop > 1)
                {
                    ViewManager.instance.LaunchSubview(ViewManager.instance.GetCurrentRootView(), stop - 1);
                }

                user.Settle();
                Assert.NotEmpty(Model.Drawn());
                Assert.True(BoxUser.Box.IsOnScreen);
                Assert.Equal(guides.Contains(view), texts.IsOn());
                Assert.True(!texts.IsOn()
                    || texts.definitionText.Value.Contains(ViewManager.instance.GetCurrentActiveView()!.GetName()!));
                user.Keep($"view-{view.GetViewID()}-{stop}");
            }
        }

        user.Launch(guides[0]);
        user.Visit("human_body");
        Assert.False(MainButtonsControl.instance!.infoButton.IsOn());
    });

    [Fact]
    public void Labels_point_at_their_structures_however_bent_these_are() => Journey.Run(user =>
    {
        foreach (string name in
            (string[])["Rib 06, L", "Mandible", "Sartorius, L", "Ulnar nerve, L", "Aortic arch", "Parietal bone, L"])
        {
            SceneObject mesh = Model.Meshes().First(found => found.Name.StartsWith(name) && UtilityFunctions.Renders(found));
            string id = UtilityFunctions.getID(mesh);
            user.Open($"{{0||enableRender|~{id}}}{{0||zoom|~{id}}}");
            StructureTag label = Labels.CreateTag(id, Vector2.Zero, 0, saveTags: false)!;
            user.Frames(2);
            Assert.Same(mesh,
                SelectionFunctions.instance.GetStructureAtScreenPoint(label.leaderLine.targetPoint.ScreenRect.Center));
        }
    });
}
