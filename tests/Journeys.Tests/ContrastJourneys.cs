/*
 * Measures in screenshots how well filter buttons, a button of the selected structure and the
 * icons of an explored one stand out on a white, a grey and a black theme. OnEveryTheme sets each
 * theme, lets it settle and runs a check, which takes a fresh picture and has ContrastIn compare
 * colours by their luminance, from 1 for no contrast to 21 for black on white.
 */
namespace Journeys.Tests;

public sealed class ContrastJourneys
{
    private const string Serratus = "400510";
    private const float LeastForText = 4.5f, LeastForIcons = 3;

    [Fact]
    public void What_a_click_takes_stands_out_on_every_theme() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.OpenIndex();
        user.Retype("biceps");
        OnEveryTheme(user, "filter", () => Assert.InRange(
            ContrastsOf(user, Seeker.Finder.filter.filterButtons.Select(button => button.label!.Owner)).Max(), LeastForText, 21));

        user.Press(Key.Return);
        OnEveryTheme(user, "selected", () => Assert.InRange(
            ContrastsOf(user, [SelectedObjectInfoControl.instance!.radiusBlastButton.text!.Owner]).Max(), LeastForText, 21));

        user.Explore(Serratus);
        // Icons are judged by their worst, since each must reach 3; the texts above by their best.
        OnEveryTheme(user, "explore", () => Assert.InRange(
            ContrastsOf(user, SubviewBigIconControl.instance!.m_buttons.Select(button => button.iconToggle.Owner)).Min(),
            LeastForIcons, 21));
    });

    private static void OnEveryTheme(User user, string picture, Action check)
    {
        foreach (string theme in (string[])[Theme.White, Theme.Grey, Theme.Black])
        {
            ListUser.Manager.SettingsChangeBackground(theme);
            user.Settle();
            user.Keep($"contrast-{picture}-{theme}");
            check();
        }
    }

    /// <summary>Thin letters are blended with their ground, so of texts in one colour the highest tells.</summary>
    private static List<float> ContrastsOf(User user, IEnumerable<SceneObject> parts)
    {
        Screenshot picture = user.Look();
        return [.. parts.Select(part => ContrastIn(picture, part.Rect.ScreenRect))];
    }

    /// <summary>Between the commonest colour, which is the ground, and what differs most from it.</summary>
    private static float ContrastIn(Screenshot picture, Rect area)
    {
        List<Color> colours =
        [
            .. from x in Enumerable.Range((int)area.X, (int)area.Width)
               from y in Enumerable.Range((int)area.Y, (int)area.Height)
               select picture[x, y],
        ];
        float ground = Luminance(colours.CountBy(colour => colour).MaxBy(counted => counted.Value).Key);
        // For each colour the lighter luminance is divided by the darker, both raised by 0.05. A
        // luminance of 0.2 on white gives 1.05 / 0.25 = 4.2, enough for an icon but not for text.
        return colours.Select(Luminance).Max(other => (Math.Max(ground, other) + 0.05f) / (Math.Min(ground, other) + 0.05f));
    }

    private static float Luminance(Color colour) =>
        0.2126f * Linear(colour.R) + 0.7152f * Linear(colour.G) + 0.0722f * Linear(colour.B);

    /// <summary>
    /// Undoes the sRGB curve, as luminance must be summed from linear light: 0.5 becomes about
    /// 0.21.
    /// </summary>
    private static float Linear(float part) => part <= 0.04045f ? part / 12.92f : MathF.Pow((part + 0.055f) / 1.055f, 2.4f);
}
