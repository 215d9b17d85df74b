/*
 * Leads the program into three states, a chosen muscle, the open list of systems and the main
 * menu, and calls Take at each. Take writes one file per language if ORVALIS_PICTURES names a
 * folder and otherwise does nothing, so an ordinary run only proves that the steps can be carried
 * out.
 */
using Orvalis.Bench.Soak;
using SkiaSharp;

namespace Journeys.Tests.Session;

/// <summary>Plays what the introduction's pictures show. With a folder for pictures named, it takes them anew.</summary>
[Trait(Slow.Name, Slow.Value)]
public class IntroductionPictures
{
    [Theory]
    [InlineData(false, 1024, 640)]
    [InlineData(true, 420, 700)]
    public void What_the_introduction_shows_can_be_done(bool phone, int width, int height) => Journey.Run(user =>
    {
        user.Resize(width, height);
        user.Visit("chest_muscles");
        user.Choose(Named("sternocostal part"));
        user.Settle();
        if (!phone)
        {
            user.Click(MainButtonsControl.instance!.definitionsButton.Owner);
        }

        // With the pointer outside the window nothing is hovered in the picture.
        SyntheticInput.LeaveWindow();
        Take(user, "select");

        user.Visit("thorax");
        SystemsTray.instance.Toggle();
        Take(user, "layers");

        MainMenuScreen.instance.AnimateIn();
        Take(user, "menu");
    }, new StartOptions { Phone = phone });

    /// <summary>
    /// Searches only what is drawn now and throws if nothing matches, so the view has to be visited
    /// first.
    /// </summary>
    private static string Named(string part) =>
        UtilityFunctions.getID(Model.Drawn().First(mesh => mesh.Name.Contains(part, StringComparison.OrdinalIgnoreCase)));

    private static void Take(User user, string name)
    {
        string? folder = Environment.GetEnvironmentVariable("ORVALIS_PICTURES");
        // Going backwards ends on the first language, in which the next steps then run.
        foreach (string language in string.IsNullOrEmpty(folder) ? [] : Languages.All.Reverse())
        {
            Preferences.SetLanguage(language);
            user.Until(() => StructureManager.doneLoading);
            user.Settle();
            using SKBitmap picture = user.Look().ToBitmap();
            using SKData file = picture.Encode(SKEncodedImageFormat.Jpeg, 80);
            File.WriteAllBytes(Path.Combine(folder!, $"{(user.Options.Phone ? ContentPaths.OnPhone(name) : name)}_{language}.jpg"), file.ToArray());
        }
    }
}
