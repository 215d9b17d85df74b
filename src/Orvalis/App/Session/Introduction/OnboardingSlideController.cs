/*
 * Builds one slide from its record and fits it to the window. AddTo creates the scrolling list and
 * has Fill put in the title, the picture and the points; UpdateDimensions must follow, and runs
 * again whenever the window changes, to set place, margins, layout and picture size. PicturePath
 * serves both the early reading and the building, so that they look for the same file. In Japanese
 * and Chinese each new width also starts BreakLines, which puts line breaks into the descriptions.
 */
namespace Orvalis.App;

/// <summary>One slide: a title, a picture of the program and a few points, side by side where there is room. It scrolls if it must.</summary>
public sealed class OnboardingSlideController : Component
{
    private const float WidestColumn = 2200;

    /// <summary>
    /// The keys are kept because breaking lines overwrites the text, and the unbroken one must be
    /// fetched again for each new width.
    /// </summary>
    private readonly List<(Text Text, string Key)> descriptions = [];
    private SceneObject body = null!;
    /// <summary>
    /// Null when the slide has no picture or it could not be loaded; the points then have the body
    /// to themselves.
    /// </summary>
    private SceneObject? picture;
    private float pictureAspect = 1;
    private Routine? lineBreaking;

    public ScrollView scrollArea { get; private set; } = null!;

    public int slideIndex { get; private set; }

    public string continueCallback { get; private set; } = "";

    private static bool IsTablet => UniversalAppMaster.IsIPad();

    public static OnboardingSlideController AddTo(SceneObject strip, OnboardSlide slide, int index) => SceneObject.Build(() =>
    {
        ScrollView list = strip.ScrollList("OnboardSlide_" + slide.id, IsTablet ? 2 * Space.Wide : Space.Large);
        var controller = new OnboardingSlideController { scrollArea = list, slideIndex = index, continueCallback = slide.continue_callback };
        controller.Fill(list.Content.Owner, slide);
        return list.Owner.Add(controller);
    });

    /// <summary>Begins to read all pictures of a slideshow that is about to open, each on a thread of its own.</summary>
    public static void ReadPicturesAhead(OnboardTopic topic)
    {
        foreach (string path in topic.slides.Select(PicturePath).OfType<string>())
        {
            ReadAhead.Begin(path, () => Sprite.Load(path));
        }
    }

    public string GetContinueCallback() => continueCallback;

    public void UpdateDimensions(float width, float height)
    {
        Owner.Rect.Place(Vector2.UnitY, new Vector2(slideIndex * width, 0), new Vector2(width, height));
        SetCanvasBounds insets = SetCanvasBounds.instance;
        // On a window 3000 wide the side margin is (3000 - 2200) / 2 = 400, if that exceeds the
        // least margin. The left inset is added on both sides, which keeps the column centred.
        float margin = Math.Max(IsTablet ? 2 * Space.Huge : Space.Wide, (width - WidestColumn) / 2) + insets.Left();
        float column = width - 2 * margin;
        // With a height of 1000, a width of 1201 puts picture and points side by side, while 1200
        // still stacks them.
        bool isWide = width > 1.2f * height;
        SceneObject content = scrollArea.Content.Owner;
        // A short slide fills the view, so that its content can be centred; a longer one grows
        // past it and scrolls.
        content.GetOrAdd<LayoutElement>().MinHeight = height;

        // The upper margin keeps the title clear of the exit button.
        content.Require<ColumnLayout>().Padding = new Edges(margin, insets.Top() + (isWide ? Space.Large : 2 * Space.Huge), margin, Space.Wide);
        (body.Require<RowLayout>().Enabled, body.Require<ColumnLayout>().Enabled) = (isWide, !isWide);

        // Larger text takes its room from the picture.
        float share = (IsTablet ? 0.62f : 0.44f) * MathF.Sqrt(100f / UniversalAppMaster.GetAppSettingScaledFontSize(100));
        // The smaller of two limits wins: a share of the column, or all of it when stacked, and
        // the width at which the picture reaches its greatest height. Stacked at a height of 1000
        // with an aspect of 1.5, that is 690 wide and 460 high. A scaled font size of 144 instead
        // of 100 cuts the share to 0.83 of itself.
        float pictureWidth = Math.Min(column * (isWide ? share : 1), pictureAspect * height * (isWide ? 0.66f : 0.46f));
        picture?.Sized(pictureWidth, pictureWidth / pictureAspect);

        if (LocalizationManager.Language is Languages.Japanese or Languages.Chinese)
        {
            // A run begun for the former width must not write its breaks after this one.
            lineBreaking?.Stop();
            lineBreaking = StartRoutine(BreakLines());
        }
    }

    private static string? PicturePath(OnboardSlide slide)
    {
        // The order is the order of preference. A phone tries its own picture in the user's
        // language, then in English, and only then the common picture in the same two languages.
        // The result is null if none exists.
        string[] names = slide.picture == "" ? [] : IsTablet ? [slide.picture] : [ContentPaths.OnPhone(slide.picture), slide.picture];
        return names
            .SelectMany(name => new[] { LocalizationManager.Language, Languages.English },
                (name, language) => ContentPaths.OnboardingPicture(name, language))
            .FirstOrDefault(path => Resources.Exists(path));
    }

    // The breaks for the former width go first: the new width is known only after the layout.
    private IEnumerator BreakLines()
    {
        descriptions.ForEach(one => one.Text.Value = LocalizationManager.Text(one.Key));
        yield return Wait.EndOfFrame;
        foreach (Text text in descriptions.Select(one => one.Text).Where(text => text.Value != ""))
        {
            // With an endless height, only the width decides where lines break.
            text.Value = LocalizationManager.instance.ModifyLanguageEndings(text.Value, text.Settings with { Height = float.PositiveInfinity });
        }
    }

    private void AddBullet(SceneObject points, OnboardBullet bullet)
    {
        SceneObject row = points.Row("Point", IsTablet ? Space.Wide : Space.Medium, alignment: Alignment.UpperLeft);
        float side = IsTablet ? 104 : 64;
        // The chip is made even when there is no icon, so that the words of all points line up.
        SceneObject chip = row.Row("Chip", alignment: Alignment.MiddleCenter).Sized(side, side);
        if (bullet.icon != "" && Sprite.Load(ContentPaths.OnboardingIcon(bullet.icon)) is { } icon)
        {
            chip.Fill("systems_plate_", CornerRadii.Full);
            chip.Box("Icon").Sized(0.6f * side, 0.6f * side).Add(new KestruneImageCS { Sprite = icon, PreservesAspect = true })
                .Toned(bullet.ignoreColor ? "white" : Tone.Emphasis);
        }

        SceneObject words = row.Column("Words", Space.Tight).ShareWidth();
        words.Label(bullet.subtitle, TextStyle.Heading with { Size = IsTablet ? 44 : 28 }, name: "Title");
        descriptions.Add((words.Label(bullet.text, TextStyle.Body with { Size = IsTablet ? 34 : 24 }, name: "Description"), bullet.text));
    }

    private void AddPoints(SceneObject points, OnboardSlide slide)
    {
        string version = "";
        // Points only for English are dropped before the grouping, so a version whose points are
        // all hidden gets no heading.
        foreach (OnboardBullet bullet in slide.bullets.Where(one => !one.onlyInEnglish || LocalizationManager.Language == Languages.English))
        {
            // A heading appears whenever the version changes. For points of A, A, none, B there is
            // one before the first and one, with a divider, before the last; the point without a
            // version stays under A.
            if (bullet.relatedVersion != "" && bullet.relatedVersion != version)
            {
                if (version != "")
                {
                    points.Divider();
                }

                version = bullet.relatedVersion;
                points.Words("Version", TextStyle.PanelTitle with { Wraps = true }, Tone.Emphasis).Value =
                    LocalizationManager.Text("onboarding_new_in_version").Replace("[XXXX.XX.XX]", version);
            }

            AddBullet(points, bullet);
        }
    }

    private void Fill(SceneObject content, OnboardSlide slide)
    {
        content.Require<ColumnLayout>().ChildAlignment = Alignment.MiddleCenter;
        content.Label(slide.title, TextStyle.Heading.Centred with { Size = IsTablet ? 76 : 40, FollowsFontSize = false }, name: "Slide Title");
        float gap = IsTablet ? 2 * Space.Huge : Space.Wide;
        body = content.Row("Body", gap, alignment: Alignment.MiddleCenter);
        // The body carries both layouts and just one may be enabled at a time; UpdateDimensions
        // chooses which.
        body.Add(new ColumnLayout { Spacing = gap, ChildAlignment = Alignment.MiddleCenter, Enabled = false });
        // Asks by the same path under which ReadPicturesAhead began the reading, and passes the
        // loader along as well.
        if (PicturePath(slide) is { } path && ReadAhead.Take(path, () => Sprite.Load(path)) is { } sprite)
        {
            (picture, pictureAspect) = (body.Box("Picture"), sprite.Size.X / sprite.Size.Y);
            picture.Panel(Sizes.PanelRadius);
            picture.Box("Image").Rect.Stretch().Owner.Add(new Image { Sprite = sprite });
        }

        // Added after the picture, so that the points come second in either layout.
        AddPoints(body.Column("Points", IsTablet ? 2 * Space.Wide : Space.Large).ShareWidth(), slide);
    }
}
