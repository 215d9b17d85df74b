namespace Orvalis.Input;

/// <summary>Tells the application about a pen on the screen, through the settings that carry its state.</summary>
public sealed class Stylus : Component
{
    public const string InUseKey = "UsingStylus";
    public const string ForceKey = "currentForce";

    private bool wasPen;

    public static bool IsInUse => Settings.GetInt(InUseKey) == 1;

    // A pen of an earlier session must not slow the mouse down.
    protected override void OnCreate() => Settings.SetInt(InUseKey, 0);

    protected override void OnUpdate()
    {
        bool isPen = InputState.Touches is [{ IsPen: true }, ..];
        if (isPen != wasPen)
        {
            wasPen = isPen;
            Settings.SetInt(InUseKey, isPen ? 1 : 0);
        }

        float force = isPen ? InputState.Touches[0].Pressure : 0;
        if (force != Settings.GetFloat(ForceKey))
        {
            Settings.SetFloat(ForceKey, force);
        }
    }
}
