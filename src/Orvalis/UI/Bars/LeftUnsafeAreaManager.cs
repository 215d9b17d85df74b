/*
 * Keeps a coloured strip as wide as the phone's left inset, and slides or fades it together with
 * the menus. OnAttached fetches the image and the clip player that the other methods rely on,
 * OnCreate subscribes to theme and view changes, and OnFirstFrame gives the strip its first width.
 * Slides and fades go through Animate and share one clip, so a new one replaces the one before.
 */
using Orvalis.Views;

namespace Orvalis.UI;

/// <summary>Fills the unsafe strip at a phone's left edge, so that the systems tray seems to reach the rim.</summary>
public sealed class LeftUnsafeAreaManager : Manager<LeftUnsafeAreaManager>
{
    public const string TemplatePath = "universal_assets/prefabs/CanvasPrefabs/Shared/LeftUnsafeArea";

    private const float Seconds = 0.3f;

    private Image image = null!;
    private ClipPlayer animation = null!;

    /// <summary>Whether it is moved out because the menus are hidden.</summary>
    public bool offScreen { get; private set; }

    public static SceneObject Template()
    {
        var strip = new SceneObject("Left Unsafe Area");
        // The anchors run from the bottom left to the top left corner, so the strip spans the full
        // height and has no width until it is measured.
        strip.Rect.Place(Vector2.Zero, Vector2.Zero, Vector2.Zero).AnchorMax = Vector2.UnitY;
        strip.Add<LeftUnsafeAreaManager>();
        return strip;
    }

    public float GetDesiredPhoneWidth() =>
        UniversalAppMaster.IsIPhone() && ViewSettings.IsFeatureOn(ViewSettings.SYSTEMS_TRAY)
            ? SetCanvasBounds.instance.Left()
            : 0;

    public void UpdateFromRotation(bool newValue = false)
    {
        // A running slide has to stop first, or it would overwrite the position set below. With a
        // width of 44, the strip lands at -44 when it is off screen and at 0 otherwise.
        animation.Stop();
        this.Rect.Width = GetDesiredPhoneWidth();
        CanvasProperties.AnchoredX.Write(this.Rect, offScreen ? -this.Rect.Width : 0);
    }

    public void AnimateOutForHideMenu() => Slide(toOffScreen: true);

    public void AnimateInForHideMenu() => Slide(toOffScreen: false);

    public void FadeIn(bool force = false) => Fade(1, force);

    [Promised]
    public void FadeOut(bool force = false) => Fade(0, force);

    /// <summary>
    /// Keeps the present alpha, so a change of theme does not make a faded strip visible again.
    /// </summary>
    public void UpdateColors(string newBGColor) =>
        image.Color = ColorManager.instance.GetColor("systems_bg_" + Theme.Digit(newBGColor)).WithAlpha(image.Color.A);

    protected override void OnAttached()
    {
        base.OnAttached();
        image = Owner.GetOrAdd<Image>();
        animation = Owner.GetOrAdd<ClipPlayer>();
    }

    protected override void OnCreate()
    {
        UpdateColors(Theme.Current);
        Theme.Changed += UpdateColors;
        ViewManager.instance.onFinishLaunchQuickview += OnFinishLaunchQuickview;
    }

    protected override void OnFirstFrame()
    {
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        UpdateFromRotation();
    }

    private IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded)
    {
        // Another view may switch the systems tray on or off, and the width depends on that.
        this.Rect.Width = GetDesiredPhoneWidth();
        yield break;
    }

    private void Slide(bool toOffScreen)
    {
        Animate(this.Rect, CanvasProperties.AnchoredX, toOffScreen ? -this.Rect.Width : 0);
        // Set when the slide starts, so a rotation halfway puts the strip where it was heading.
        offScreen = toOffScreen;
    }

    private void Fade(float alpha, bool force)
    {
        Animate(image, CanvasProperties.Alpha, alpha);
        if (force)
        {
            animation.Finish();
        }
    }

    private void Animate<T>(T target, AnimatedProperty<T> property, float value)
        where T : class, IDestroyable
    {
        // The curve starts at the present value, so a move that is reversed halfway turns round
        // without a jump: a fade-in begun at 0.4 runs from 0.4 to 1.
        var curve = new Curve(new CurveKey(0, property.Read(target)), new CurveKey(Seconds, value, 6, 100));
        animation.Clear();
        animation.SetCurve(target, property, curve);
        animation.Play();
    }
}
