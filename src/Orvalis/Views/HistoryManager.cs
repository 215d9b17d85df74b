/*
 * Offers the calls by which undo steps are reported, both returning at once without changing any
 * state.
 */
namespace Orvalis.Views;

/// <summary>Undo and redo.</summary>
[Placeholder]
public sealed class HistoryManager : Manager<HistoryManager>
{
    public void Refresh() { }

    public void RecordEvent(
        string toSelect, string toDeselect, string toFade, string toSolid, string toShow, string toHide, bool isDeselectAll)
    { }
}
