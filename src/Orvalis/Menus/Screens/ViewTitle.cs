using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.Menus;

/// <summary>Names the view on the screen, in the top bar and in the window's title.</summary>
public sealed class ViewTitle : Component
{
    private const string ApplicationName = "Orvalis";

    /// <summary>The root's name, then those of its subviews down to the one that shows. Empty for a view without one.</summary>
    public static string Of(QuickviewJSON? root)
    {
        // What the user has saved keeps the links of the view that it was made from, but has a name of its own.
        int usersOwn = root?.GetStringValue("shareableContentType") switch
        {
            null or "" => 0,
            "tour" or "sharedTour" => 2,
            _ => 1,
        };
        List<string> names = [];
        for (QuickviewJSON? view = root; view is not null; view = view.GetCurrentIndexSubview())
        {
            string name = names.Count < usersOwn && !string.IsNullOrEmpty(view.fields.name)
                ? view.fields.name
                : NameOf(view, isRoot: view == root) ?? "";

            // A cross section is named after the slice that it opened on, which the user may have left since.
            bool isOutdated = view.IsCrossSection()
                && view.GetSubviews()?.Any(slice => NameOf(slice, isRoot: false) == name) == true;
            names.Add(isOutdated ? "" : name);
        }

        return string.Join(" · ", names.Where(name => name != "").Distinct());
    }

    protected override void OnCreate()
    {
        // Not at the initialise event: only its handlers mark the view as one of the user's own.
        ViewManager.instance.onLaunchQuickview += ShowOnLaunch;
        LocalizationManager.instance.languageChangeEvent += () => StartRoutine(ShowInNewLanguage());
    }

    private static string? NameOf(QuickviewJSON view, bool isRoot)
    {
        string structure = view.GetTrackedStructureObjectID() ?? view.GetStringValue(ViewSettings.NAMED_AFTER_STRUCTURE);
        if (isRoot && StructureManager.Find(structure) is not null)
        {
            return StructureManager.GetStructureName(structure);
        }

        return LocalizationManager.HasText(view.fields.nameLink) ? view.GetName() : view.fields.name;
    }

    private static void Show()
    {
        string name = Of(ViewManager.instance.GetCurrentRootView()).ReplaceLineEndings(" ");
        MainMenuScreen.instance?.bottomBar.ViewName?.Value = name;
        Window.Title = name == "" ? ApplicationName : $"{name.Replace("\u00AD", "")} – {ApplicationName}";
    }

    private static IEnumerator ShowOnLaunch(bool isSubview, bool isDefaultSubview)
    {
        Show();
        yield break;
    }

    private static IEnumerator ShowInNewLanguage()
    {
        yield return Wait.Until(() => StructureManager.doneLoading);
        Show();
    }
}
