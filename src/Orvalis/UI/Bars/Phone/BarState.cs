namespace Orvalis.UI;

/// <summary>The six sets of buttons of which the phone's bar shows one at a time.</summary>
public enum BarState
{
    Main,
    Tools,
    Annotate,
    History,
    More,
    Share,
}
