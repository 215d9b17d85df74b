using Orvalis.Input;

namespace Orvalis.App;

/// <summary>Hands out the canvas that scales the interface, whatever the device class.</summary>
public sealed class orientationFunctions : Manager<orientationFunctions>
{
    [Promised]
    public CanvasRoot uiScaler => field ??=
        (UniversalAppMaster.IsIPad() ? OrientationManager.Instance.Owner : iPhoneOrientationManager.instance.Owner)
            .Require<CanvasRoot>();
}
