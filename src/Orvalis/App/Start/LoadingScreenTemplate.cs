/*
 * Builds the loading screen under the given canvas, from a backdrop in the theme's colour, the
 * icon and four lines of text. Build creates these children first and then hands them to the
 * LoadingScreen component, which fills in sprite and texts later. On a phone most sizes and
 * offsets shrink to 0.66.
 */
namespace Orvalis.App;

/// <summary>The loading screen: icon and name in the middle, the messages under them, the version at the foot.</summary>
internal static class LoadingScreenTemplate
{
    private static readonly Vector2 Middle = new(0.5f);

    public static void Build(SceneObject canvas, bool isPhone)
    {
        // A phone on its side is only 640 units high.
        float size = isPhone ? 0.66f : 1;
        Color ink = ColorManager.instance.GetColor(Theme.Current == Theme.Black ? "infobox_icons" : "button_text");

        var screen = new SceneObject("Loading Screen", canvas);
        screen.Rect.Stretch();
        screen.Add<Image>().Color = Theme.Background(Theme.Current)!.Value;

        var icon = new SceneObject("Icon", screen);
        // On a phone the offset becomes 145.2 and the side 171.6.
        icon.Rect.Place(Middle, new Vector2(0, 220 * size), new Vector2(260 * size));

        // The height y counts from the anchor, so the version line, anchored at the foot, takes a
        // positive one.
        Text Line(string name, Vector2 anchor, float y, float fontSize, float opacity, int weight = 400)
        {
            var line = new SceneObject(name, screen);
            line.Rect.Place(anchor, new Vector2(0, y), new Vector2(isPhone ? 600 : 1400, 100));
            return line.Add(new Text
            {
                FontSize = fontSize,
                Font = Font.Default with { Weight = weight },
                Color = ink.WithAlpha(opacity),
                Alignment = Alignment.MiddleCenter,
            });
        }

        // The lines are placed before the component is added, because its OnCreate records their
        // positions as the ones to shift from.
        screen.Add(new LoadingScreen
        {
            appIcon = icon.Add(new Image { PreservesAspect = true }),
            title = Line("Title", Middle, 10 * size, 76 * size, 1, weight: 600),
            message1 = Line("Message 1", Middle, -110 * size, isPhone ? 28 : 34, 1),
            message2 = Line("Message 2", Middle, isPhone ? -140 : -170, isPhone ? 22 : 26, 0.72f),
            version = Line("Version", new Vector2(0.5f, 0), 32 * size, 22, 0.72f),
        });
    }
}
