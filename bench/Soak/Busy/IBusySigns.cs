namespace Orvalis.Bench.Soak;

/// <summary>What shows that a feature has not come to rest. Every class in this folder is asked; no list names them.</summary>
internal interface IBusySigns
{
    IEnumerable<(bool Holds, string Text)> Signs();
}
