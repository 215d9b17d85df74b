using Stage.Video;

namespace Orvalis.Views;

/// <summary>The movie player's objects. It is dark in every theme.</summary>
public static class MoviePlayerTemplate
{
    private const string Ink = "infobox_icons";

    private static readonly ButtonLook Look = new("white_zero", "movie_pressed", Ink);

    /// <summary>The player's units follow the window's longer side, and would be too small for a finger on a phone.</summary>
    private static float Unit => UniversalAppMaster.IsIPhone() ? 1.3f : 1;

    private static float BarHeight => 104 * Unit;

    public static SceneObject Build()
    {
        SceneObject root = new SceneObject("MoviePlayer").Rect.Stretch().Owner;
        root.Fill("movie_backdrop");
        SceneObject frame = root.Box("Frame");
        RawImage screen = frame.Box("Screen").Add<RawImage>();
        screen.Owner.Add(new AspectFitter { Mode = AspectMode.FitInParent });
        screen.Owner.Add(new Mask());
        var tap = screen.Owner.Add(new Button { Colors = ColorBlock.Untinted, SelectsOnPress = false });
        var texts = screen.Owner.Box("Additional Texts").Rect.Stretch().Owner.Add<AdditionalTexts>();
        Image sign = Sign(frame);
        SubtitlesDisplayer subtitle = Subtitle(frame);

        SceneObject ui = frame.Box("Controls").Rect.Stretch().Owner;
        SceneObject top = ui.Row("Top", Space.Medium, new Edges(Space.Wide, 0)).AlongTop(BarHeight);
        top.Fill("movie_bar");
        Text title = Words(top, "Title", TextStyle.Heading.OneLine).Grow();
        AnimatedButton close = Control(top, "Close Movie", "close");
        SceneObject strip = ui.Box("Bottom Strip").AlongBottom(BarHeight).Fill("movie_bar").Owner;
        SceneObject bottom = ui.Row("Bottom", Space.Medium, new Edges(Space.Wide, 0)).AlongBottom(BarHeight);
        AnimatedButton play = Control(bottom, "Play Movie", "play");
        Slider slider = bottom.Slider("Movie Position");
        slider.Fill!.Owner.Parent!.Require<KestruneImageCS>().Toned("movie_pressed");
        Text time = Words(bottom, "Timestamp", TextStyle.Row.OneLine.Centred).Sized(width: 210 * Unit);
        AnimatedButton captions = Control(bottom, "Captions", "captions_off"), mute = Control(bottom, "Mute", "pronunciation");

        SceneObject waiting = frame.Row("Leave", 0, new Edges(Space.Wide, 0), Alignment.MiddleRight).AlongTop(BarHeight);
        AnimatedButton leave = Control(waiting, "Leave Movie", "close");
        Text trouble = Words(frame, "Trouble", new TextStyle(38).Centred);
        (trouble.Rect.Stretch().AnchorMin, trouble.Rect.AnchorMax) = (new Vector2(0.15f), new Vector2(0.85f));

        MoviePlayer player = root.Add(new MoviePlayer
        {
            m_videoPlayer = root.Add<VideoPlayer>(),
            scaleAnimation = root.Add<ScaleAnimation>(),
            m_uiFadeAnimation = ui.Add<FadeAnimation>(),
            frame = frame.Rect,
            screen = screen,
            additionalTextHolder = texts,
            subtitle = subtitle,
            leaveButton = waiting,
            trouble = trouble,
            topBar = top.Rect,
            bottomBgRect = strip.Rect,
            buttons = Array.ConvertAll([close, play, captions, mute], button => button.Owner.GetOrAdd<CanvasGroup>()),
            title = title,
            slider = slider,
            timestamp = time,
            playStateDisplayImage = sign,
            playPauseImage = play.image!,
            closedCaptionImage = captions.image!,
            audioImage = mute.image!,
        });
        tap.Clicked += () => player.TogglePlayState(fromButton: false);
        play.OnClick(() => player.TogglePlayState(fromButton: true));
        close.OnClick(player.Exit);
        leave.OnClick(player.Exit);
        captions.OnClick(player.ToggleClosedCaptions);
        mute.OnClick(player.ToggleMuteState);
        slider.Pressed += player.StartDrag;
        slider.Released += player.EndDrag;
        return root;
    }

    private static AnimatedButton Control(SceneObject bar, string name, string icon) =>
        bar.IconButton(name, icon, Sizes.Icon * Unit, Look);

    private static Text Words(SceneObject parent, string name, TextStyle style)
    {
        Text text = parent.Words(name, style with { Size = (int)(style.Size * Unit) }, Ink);
        text.RichText = false;
        return text;
    }

    private static Image Sign(SceneObject frame)
    {
        SceneObject sign = frame.Box("Play State").Sized(200, 200);
        sign.Fill("movie_bar", CornerRadii.Full).CatchesPointer = false;
        sign.Add<FadeAnimation>().canvasGroup.Alpha = 0;
        sign.Add<ScaleAnimation>();
        return sign.Icon("play", 110, Ink);
    }

    private static SubtitlesDisplayer Subtitle(SceneObject frame)
    {
        const float Padding = 20;
        SceneObject bar = frame.Box("Subtitle").AlongBottom(0);
        (bar.Rect.AnchorMin, bar.Rect.AnchorMax, bar.Rect.Pivot) = (new(0.06f, 0), new(0.94f, 0), new(0.5f, 0));
        bar.Rect.AnchoredPosition = new Vector2(0, BarHeight + Space.Wide);
        Image backdrop = bar.Box("Backdrop").Fill("movie_bar", Sizes.ButtonRadius);
        backdrop.Rect.Place(new Vector2(0.5f, 0), Vector2.Zero, Vector2.Zero);
        backdrop.CatchesPointer = false;
        Text line = Words(bar, "Line", new TextStyle(40, TextStyle.Medium) { Alignment = Alignment.LowerCenter });
        line.Owner.AlongBottom(0);
        return bar.Add(new SubtitlesDisplayer
        {
            subtitle = line,
            backdrop = backdrop,
            m_translationAnimation = bar.Add(new TranslateAnimation { inCurve = Curve.Linear(0, 1, 1) }),
            backdropEdgePadding = Padding,
            bottomPositionPadding = Space.Huge,
        });
    }
}
