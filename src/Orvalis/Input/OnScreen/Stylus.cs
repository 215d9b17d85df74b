namespace Orvalis.Input;

/// <summary>Tells the application about a pen on the screen, through the settings that carry its state.</summary>
public sealed class Stylus : Component
{
    public const string InUseKey = "UsingStylus";
    public const string ForceKey = "currentForce";

    /// <summary>1 from the first time that a pen touches the screen: a window is not told of one sooner.</summary>
    public const string ConnectedKey = "_pencilConnected";

    /// <summary>As <see cref="ConnectedKey"/>, but it outlasts the session.</summary>
    public const string EverUsedKey = "_usePencil";

    private bool wasPen;

    public static bool IsInUse => Settings.GetInt(InUseKey) == 1;

    // A pen of an earlier session must neither slow the mouse down nor leave its buttons behind.
    protected override void OnCreate()
    {
        Settings.SetInt(InUseKey, 0);
        Settings.SetInt(ConnectedKey, 0);
    }

    protected override void OnUpdate()
    {
        bool isPen = InputState.Touches is [{ IsPen: true }, ..];
        if (isPen != wasPen)
        {
            wasPen = isPen;
            Settings.SetInt(InUseKey, isPen ? 1 : 0);
        }

        if (isPen)
        {
            Settings.SetInt(ConnectedKey, 1);
            Settings.SetInt(EverUsedKey, 1);
        }

        float force = isPen ? InputState.Touches[0].Pressure : 0;
        if (force != Settings.GetFloat(ForceKey))
        {
            Settings.SetFloat(ForceKey, force);
        }
    }
}
