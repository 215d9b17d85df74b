using Orvalis.Anatomy;
using Orvalis.Drawing;
using Orvalis.InfoPanel;

namespace Orvalis.Views;

/// <summary>What is on the screen when a reset, or the way back from one, leaves a history for another.</summary>
public sealed record HistoryMoment(string Script, string Gender, bool HasDrawings)
{
    /// <summary>Where it stood in the window, and with which camera.</summary>
    internal PlacesLeft.Place? PlaceOfBody { get; } = RoomForBody.PlaceNow;

    public static HistoryMoment Now() =>
        new(StateScript.OnScreen(), GenderController.instance.getGender(), DrawManager.Instance.IsThereAnyDrawData());
}
