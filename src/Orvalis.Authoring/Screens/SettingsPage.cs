/*
 * Fills a page once with the path of the settings file and a row for each setting in use, from the
 * values at that moment; nothing here refreshes the rows later.
 */
using static Orvalis.Authoring.Screens.ScreenLook;

namespace Orvalis.Authoring.Screens;

/// <summary>Every setting with its value, or with the word that it is missing. A token is never shown.</summary>
internal static class SettingsPage
{
    public static void Fill(SceneObject page, ToolSettings settings, string file)
    {
        SceneObject source = page.Row("Settings file", Space.Large, new Edges(0, Space.Tight));
        source.Plain("Path", Small, value: file).ShareWidth();
        source.CopyButton("Copy", () => file);
        // False sorts before true, so the settings that need attention come first. The sort is
        // stable and keeps the order of Used within both groups.
        foreach (string name in ToolSettings.Used.OrderBy(settings.IsUsable))
        {
            page.Divider();
            bool isUsable = settings.IsUsable(name), isSecret = ToolSettings.Secrets.Contains(name);
            SceneObject row = page.Row(name, Space.Large, new Edges(0, Space.Small));
            row.Icon(isUsable ? "check" : "close", Sizes.SmallIcon, isUsable ? Good : Bad);
            SceneObject words = row.Column("Words").ShareWidth();
            words.Plain("Name", TextStyle.Row.OneLine, value: name);
            // The order of the cases matters: an empty value is reported as missing before it can
            // count as unusable, and a secret is replaced by a word before the value could be
            // shown. A list such as "a|b" reads "a, b".
            words.Plain("Value", Small, isUsable ? Tone.Quiet : Bad, settings[name] switch
            {
                "" => Say("authoring_missing", ToolSettings.VariableOf(name)),
                _ when !isUsable => Say("authoring_unusable"),
                var value => isSecret ? Say("authoring_secret") : value.Replace("|", ", "),
            });
            // The "or" belongs to the pattern, so isUsable is required for all three folders.
            if (isUsable && name is ToolSettings.ProjectFolder or ToolSettings.AudioFolder or ToolSettings.MuscleIndexFolder)
            {
                row.CopyButton("Copy", () => settings[name]);
            }
        }
    }
}
