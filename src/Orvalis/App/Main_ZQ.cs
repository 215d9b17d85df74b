using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.Input;
using Orvalis.Menus;

namespace Orvalis.App;

/// <summary>Anchors the body, holds the modes in which a tap hides or fades, and says whether input may reach it.</summary>
public sealed class Main_ZQ : Manager<Main_ZQ>
{
    /// <summary>The object "Body", under which all anatomy hangs.</summary>
    public SceneObject FullBody { get; private set; } = null!;

    public Vector3 InitBodyPosition { get; private set; }

    public Quaternion InitBodyRotation { get; private set; }

    /// <summary>A tap on a structure also hides it.</summary>
    public bool MultiHideMode
    {
        get;
        set => (field, Pointers.SceneCursor) = (value, value ? CursorShape.Crosshair : CursorShape.Arrow);
    }

    /// <summary>A tap on a structure also fades it; this wins over <see cref="MultiHideMode"/>.</summary>
    public bool MultiFadeMode { get; set; }

    public Shader? TransSecretShader { get; private set; }

    public Shader? RevealSecretShader { get; private set; }

    private static bool IsViewLocked =>
        CameraFunctions.instance.animating
        || (MainMenuScreen.instance is { } menu && (menu.IsOpen() || menu.IsAnimating()))
        || DrawManager.Instance.IsRestrictingViewEditing();

    [Promised]
    public static bool IsInputFieldSelected() => false;

    public bool SafeToHandleInput() => !IsViewLocked
        && (UIDetection.CanUseKeyboard || UIDetection.CanUseMouse || (InputState.Touches.Count > 0 && UIDetection.CanUseTouch));

    public bool SafeToHandleScroll() => !IsViewLocked && UIDetection.SafeForScroll();

    protected override void OnCreate()
    {
        FullBody = World.Find("Body") ?? throw new InvalidOperationException("The main scene has no object \"Body\".");
        InitBodyPosition = FullBody.Position;
        InitBodyRotation = FullBody.Rotation;
        TransSecretShader = Shader.Find("Matcap/Super MatCap Alpha");
        RevealSecretShader = Shader.Find("Secret-Shader");
    }

    protected override void OnFirstFrame() => ARModeController.instance?.SetARCullingMask(0);
}
