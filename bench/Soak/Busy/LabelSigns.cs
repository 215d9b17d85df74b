/*
 * Asks the tag manager whether it is still arranging labels.
 */
namespace Orvalis.Bench.Soak;

internal sealed class LabelSigns : IBusySigns
{
    public IEnumerable<(bool Holds, string Text)> Signs() =>
        [(StructureTagManager.instance.IsArranging, "the labels are still on their way to their places")];
}
