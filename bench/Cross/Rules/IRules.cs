namespace Orvalis.Bench.Cross;

/// <summary>
/// What must agree whenever the application is at rest, whatever has been done to it. Every class in this folder is asked; no
/// list names them.
/// </summary>
internal interface IRules
{
    /// <summary>A sentence for each thing that does not agree. What varies in it stands in quotation marks.</summary>
    IEnumerable<string> Breaches();
}
