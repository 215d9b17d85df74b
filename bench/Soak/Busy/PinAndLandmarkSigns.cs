/*
 * Reads one flag each from the pin control and the landmark manager, at the moment of asking.
 */
namespace Orvalis.Bench.Soak;

internal sealed class PinAndLandmarkSigns : IBusySigns
{
    public IEnumerable<(bool Holds, string Text)> Signs() =>
    [
        (MusclePinsControl.instance.waitingForPinBackout, "the camera is still on its way from pin to pin"),
        (GenericLandmarkManager.instance.IsSettingUp, "the map of the landmarks is still loading"),
    ];
}
