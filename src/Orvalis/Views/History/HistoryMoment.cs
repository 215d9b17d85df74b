using Orvalis.Anatomy;
using Orvalis.Drawing;

namespace Orvalis.Views;

/// <summary>What is on the screen when a reset, or the way back from one, leaves a history for another.</summary>
public sealed record HistoryMoment(string Script, string Gender, bool HasDrawings)
{
    public static HistoryMoment Now() =>
        new(StateScript.OnScreen(), GenderController.instance.getGender(), DrawManager.Instance.IsThereAnyDrawData());
}
