using static Journeys.Tests.Media.Viewer;

namespace Journeys.Tests.Media;

public sealed class MovieJourneys
{
    private const string SinuatrialNode = "401124";

    [Fact]
    public void A_movie_of_the_menu_plays_at_once_with_title_controls_and_captions() => Journey.RunUsualStart(user =>
    {
        user.GoTo("orvalis_movies");
        user.Keep("movies-menu");
        Assert.All(MenuUser.Cells, cell => Assert.True(cell.content.IsDownloaded() && !cell.content.UseEditButton()));
        SyntheticInput.Click(CellOf("heartbeat").Rect.ScreenRect.Center);
        user.Until(() => Player.IsActive);
        user.Seconds(0.1f);
        Assert.InRange(Player.Owner.LocalScale.X, 0.01f, 0.99f);
        user.Seconds(0.2f);
        Assert.Equal(1, Player.Owner.LocalScale.X);

        Text Title() => Player.additionalTextHolder.Owner.GetAllInChildren<Text>().Single();
        user.Until(() => Video.Frame >= 12);
        Assert.Equal(("How the heart beats", 1), (Title().Value, Player.ControlsAlpha));
        Assert.Equal(0.5f, Title().Color.A, 0.1f);
        user.Until(() => Video.Frame >= 42);
        Assert.Equal((1, 0), (Title().Color.A, Player.ControlsAlpha));

        // The first click only brings the controls back.
        user.Click(user.Middle);
        Assert.True(Video.IsPlaying);
        user.Work("Screen");
        Assert.False(Video.IsPlaying);
        user.Seconds(3);
        Assert.Equal(1, Player.ControlsAlpha);
        user.Press(Key.Space);
        user.Until(() => Player.ControlsAlpha == 0);

        // The track takes a click while the controls are still on their way, and they stay under the mouse.
        Rect track = Player.slider.Owner.Rect.ScreenRect;
        SyntheticInput.MoveTo(track.Center);
        user.Until(() => Player.ControlsAlpha > 0);
        SyntheticInput.Click(track.Center + Vector2.UnitX * (0.04f * track.Width));
        SyntheticInput.RunUntilTaken();
        user.Until(() => Video.IsPlaying);
        Assert.Equal(0.54, Video.Time / Video.Movie!.Seconds, 0.02);
        user.Seconds(2);
        Assert.Equal(1, Player.ControlsAlpha);
        Assert.Equal(("", Icons.Get("captions_off")), (Player.subtitle.subtitle.Value, Player.closedCaptionImage.Sprite));
        user.Work("Captions");
        Assert.Equal(Icons.Get("captions_on"), Player.closedCaptionImage.Sprite);
        Assert.StartsWith("Then the ventricles contract.", Player.subtitle.subtitle.Value);
        Assert.Contains("Tricuspid valve", user.Read());
        user.Work("Mute");
        Assert.True(Player.IsMuted);
        user.Press(Key.Space);
        Assert.False(Video.IsPlaying);

        // A popup lies in front of the movie, and takes the first Escape.
        OrvalisPopupManager.instance.OpenNotEnoughDeviceSpaceWarningPopupWindow();
        user.Settle();
        Assert.InRange(OrvalisPopupManager.instance.Owner.SiblingIndex - Player.Owner.SiblingIndex, 1, 1);
        user.Press(Key.Escape);
        Assert.True(Player.IsActive);
        user.Work("Movie Position", 0.97f);
        user.Until(() => !Player.Owner.IsActive);
        Assert.Null(Video.Movie);

        user.Watch("breathing");
        Assert.False(Player.IsMuted);
        user.Press(Key.Escape);
        Assert.True(!Player.Owner.IsActive && MenuUser.Menu.IsOpen());
    });

    [Theory]
    [Trait(Slow.Name, Slow.Value)]
    [InlineData(false)]
    [InlineData(true)]
    public void A_structure_has_a_movie_whose_texts_are_whole_in_every_language(bool phone) => Journey.Run(user =>
    {
        foreach (string language in Languages.All)
        {
            user.Speak(language);
            StructureManager.GetStructureRelatedContent(user.Structure(SinuatrialNode))!.OfType<AnimationJSON>().Single()
                .LaunchAsRelatedContent();
            user.Until(() => Video.IsPlaying);
            user.Work("Movie Position", 0.3f);
            user.Work("Play Movie");
            Assert.Equal(language != Languages.English, Player.subtitle.subtitle.Value != "");
            Assert.Equal(3, Player.additionalTextHolder.Owner.GetAllInChildren<Text>().Count);
            Assert.All(Player.additionalTextHolder.Owner.GetAllInChildren<Text>(),
                label => Assert.InRange(label.FontSize * label.Owner.LocalScale.X * MoviePlayer.ScaleFactor, 12, 60));
            user.Keep($"movie-{language}-{(phone ? "phone" : "tablet")}");
            Legibility.AssertWhole(Player.Owner);
            user.Work("Close Movie");
            user.Until(() => !Player.Owner.IsActive);
        }
    }, new() { Phone = phone });

    [Fact]
    public void Damaged_files_and_a_missing_decoder_give_a_message_and_a_way_out()
    {
        using var pack = new ScratchFolder();
        PackCopy.To(pack.Path);
        File.WriteAllText(pack[ContentPaths.FreeMovie("heartbeat") + ".mp4"], "no movie");
        PackCopy.CutShort(pack.Path, "Contentful/moviePlayer/subtitles/breathing_en.json");
        Journey.RunUsualStart(user =>
        {
            user.ExpectAnyComplaints();
            user.GoTo("orvalis_movies");
            user.Watch("breathing");
            Assert.Contains("The subtitles could not be read in full.", user.Read());
            user.Press(Key.Escape);
            foreach ((string movie, string message) in ((string, string)[])[("heartbeat", "is damaged"),
                ("urine", "install ffmpeg")])
            {
                user.Click(CellOf(movie).Owner);
                user.Until(() => user.Read().Exists(text => text.Contains(message)));
                user.Keep("movie-trouble");
                user.Click(user.Find("Leave Movie"));
                Assert.False(Player.Owner.IsActive);
                Environment.SetEnvironmentVariable("PATH", "");
            }
        }, new() { ContentFolder = pack.Path });
    }
}
