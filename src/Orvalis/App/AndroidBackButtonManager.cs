namespace Orvalis.App;

/// <summary>What the back key can do, in order of precedence: it closes what is in front, and only then goes back.</summary>
public enum BackKeyRule
{
    Popups,
    Movie,
    Note,
    Slideshow,
    ListScreen,
    Notecard,
    ContentSearch,
    AskToQuitFromMenu,
    AnatomySearch,
    Drawing,
    HiddenMenus,
    Panel,
    Quiz,
    Undo,
    PreviousView,
    OpenMenu,
}

/// <summary>Closes or undoes the last thing when the back key, Escape, is pressed. One press does one thing.</summary>
public sealed class AndroidBackButtonManager
{
    private static readonly AndroidBackButtonManager instance = new();

    private readonly SortedDictionary<BackKeyRule, Func<bool>> rules = [];

    static AndroidBackButtonManager() => World.Cleared += instance.rules.Clear;

    public static AndroidBackButtonManager Instance() => instance;

    /// <summary>For a feature's set-up. The handler acts if its rule applies, and answers whether it did.</summary>
    public static void Add(BackKeyRule rule, Func<bool> handler) => instance.rules[rule] = handler;

    public void ActivateBackButton()
    {
        KestruneAnalyticsWrapper.doEventHit("Android", "Hardware Back Button");
        foreach ((BackKeyRule rule, Func<bool> handler) in rules)
        {
            // A screen closes together with the editing of its field, but what lies behind the screens stays as it is.
            if ((Focus.TakesEscape && rule > BackKeyRule.AnatomySearch) || handler())
            {
                return;
            }
        }
    }
}
