namespace Orvalis.Views;

/// <summary>Undo and redo.</summary>
[Placeholder]
public sealed class HistoryManager : Manager<HistoryManager>
{
    public void Refresh() { }
}
