namespace Orvalis.Input;

/// <summary>Marks the phone's canvas, and lets its settings switch the darkening of the body's hollows.</summary>
public sealed class iPhoneOrientationManager : Manager<iPhoneOrientationManager>
{
    public void AmbientObscuranceToggle(bool val) => ObjectInspectionCamera.instance.mainCamera.AmbientDarkening = val;
}
