/*
 * Builds the label for the selected pin and places it on the screen. Template assembles the
 * objects with the body hidden, and OnCreate hands the label to MusclePinsControl. That class
 * calls Show when the words, colour or buttons change, and Follow after each update to decide
 * whether and where the label appears. The two buttons call back into it, and the pin they select
 * comes round again as a call of Show.
 */
using Orvalis.InfoPanel;
using Orvalis.Search;

namespace Orvalis.Overlays;

/// <summary>The label that stands above the selected pin: red for an origin, blue for an insertion.</summary>
public sealed class PinLabel : Component
{
    public const string TemplatePath = "universal_assets/prefabs/CanvasPrefabs/Shared/PinLabel";

    private const int LongestPhoneLine = 25;
    private const float ArrowSide = 22, ArrowHeight = 14, Gap = 5;

    /// <summary>Nearer than this the pin is behind the camera, or in it.</summary>
    private const float LeastDepth = 0.02f;

    private static readonly ButtonLook Look = new("white_zero", "alert_shade", "white");

    private SceneObject body = null!;
    private KestruneImageCS background = null!, arrow = null!;
    private KestruneTextCS text = null!;
    private AnimatedButton cycle = null!, swap = null!;

    public static SceneObject Template()
    {
        var root = new SceneObject("PinLabel");
        root.Rect.Stretch();
        SceneObject body = root.Row("Background", Space.Hair, new Edges(Space.Tight, Space.Hair), Alignment.MiddleCenter)
            .Sized(height: Sizes.Pressable + 2 * Space.Hair);
        var label = new PinLabel { body = body };
        body.GetOrAdd<LayoutElement>().PreferredHeight = -1;
        body.Add(new ContentFitter { Horizontal = Fit.Preferred, Vertical = Fit.Preferred });
        // With the pivot in the middle of the lower edge, the position set in Follow means the
        // label's centre across and its bottom in height.
        body.Rect.Place(Vector2.Zero, Vector2.Zero, Vector2.Zero).Pivot = new Vector2(0.5f, 0);
        label.background = body.Fill("pin_origin", Sizes.PanelRadius);
        label.background.Shadow = new Shadow(ColorManager.instance.GetColor("panel_shadow"), Drop: 6, Blur: 20);

        SceneObject arrow = body.Box("Arrow");
        arrow.Free().Place(new Vector2(0.5f, 0), Vector2.Zero, new Vector2(ArrowSide)).Pivot = new Vector2(0.5f);
        // The turned square is centred on the label's edge, so one corner sticks out as the arrow.
        // Half its diagonal is about 15.6 and the rounding takes off about 1.2, which comes close
        // to ArrowHeight.
        arrow.LocalEulerAngles = new Vector3(0, 0, 45);
        label.arrow = arrow.Fill("pin_origin", 3);
        label.text = body.Row("Words", padding: new Edges(Space.Medium, Space.Tight))
            .Words("PinText", TextStyle.PanelTitle.Centred, "white");
        label.cycle =
            body.IconButton("Cycle", "pin_cycle", Sizes.SmallIcon, Look).OnClick(() => MusclePinsControl.instance.CyclePins());
        label.swap = body.IconButton("Switch", "pin_switch", Sizes.SmallIcon, Look)
            .OnClick(() => MusclePinsControl.instance.selectCorrespondingOriginInsertion());
        body.SetActive(false);
        return root.Add(label).Owner;
    }

    /// <summary>Breaks a long text a little before its middle word.</summary>
    public static string BrokenForPhone(string words)
    {
        string[] all = words.Split(' ');
        // Six words give 6 - 3 - 1 = 2, so two stand above and four below; three words give 3 - 1
        // = 2. A single word is never broken.
        int first = all.Length - all.Length / 2 - (all.Length > 4 ? 1 : 0);
        return words.Length > LongestPhoneLine && all.Length > 1
            ? string.Join(' ', all[..first]) + "\n" + string.Join(' ', all[first..])
            : words;
    }

    public void Show(string words, bool isInsertion, bool offersCycle, bool offersSwitch)
    {
        text.Value = UniversalAppMaster.IsIPhone() ? BrokenForPhone(words) : words;
        background.Toned(isInsertion ? "pin_insertion" : "pin_origin");
        arrow.Toned(isInsertion ? "pin_insertion" : "pin_origin");
        cycle.Owner.SetActive(offersCycle);
        swap.Owner.SetActive(offersSwitch);
    }

    /// <summary>
    /// Without a pin the label hides. At the window's sides, beside the systems tray and beside the info box it stays whole, and only its arrow goes on.
    /// Where it would go behind the upper bar or a box above the pin, it hangs below the pin.
    /// </summary>
    public void Follow(SceneObject? pin, Camera camera)
    {
        // The screen point so many radii from the pin's centre along the camera's up direction: 1
        // is the top edge of the head, -1 the bottom edge.
        Vector3 OnScreen(float radii) =>
            camera.WorldToScreenPoint(pin!.Position + camera.Owner.Up * radii * pin.LocalScale.X);

        // Without a pin the depth is 0, which is under LeastDepth, so the label hides and the
        // method returns before the pin is needed again.
        Vector3 top = pin is null ? default : OnScreen(1);
        body.SetActive(top.Z >= LeastDepth && camera.Enabled && camera.PixelRect.Contains(new Vector2(top.X, top.Y)));
        if (!body.IsActive)
        {
            return;
        }

        float scale = ScalingManager.ScaleFactor;
        // From pixels to the scaled units in which the label is laid out; the sizes and margins
        // below are in these units.
        Vector2 at = new Vector2(top.X, top.Y) / scale, size = body.Rect.Size;
        Rect box = InfoBoxPositioner.instance is { IsOnScreen: true, tab.ScreenRect: var tab }
            ? Rect.Between(tab.Min / scale, tab.Max / scale)
            : default;
        float lower = at.Y + ArrowHeight + Gap;
        // The info box limits the label only if the pin is to its left and the label would rise
        // above the box's lower edge.
        float side = at.X < box.X && lower + size.Y > box.Y ? box.X - Gap : ScalingManager.ScaledScreenWidth;
        float tray = UniversalAppMaster.IsIPad() ? SystemsTray.instance?.GetSystemTrayCurrentRightEdgePosition() ?? 0 : 0;
        // How far the arrow can move from the middle before it meets a rounded corner; 0 for a
        // very narrow label.
        float half = size.X / 2, reach = MathF.Max(half - Sizes.PanelRadius - ArrowSide, 0);
        // The tray is applied last, so it wins if the space is too narrow. With side 400, half 60
        // and no tray, a pin at 380 puts the middle at 340, and the arrow moves 40 to the right if
        // reach allows.
        float middle = MathF.Max(MathF.Min(at.X, side - half), tray + half);
        bool hangs = lower + size.Y > ScalingManager.ScaledScreenHeight - InfoBoxMargins.Top
            || box.Overlaps(Rect.Between(new(middle - half, lower), new(middle + half, lower + size.Y)));
        if (hangs)
        {
            // Measured from the pin's bottom edge. The height is taken off as well because the
            // position is that of the label's lower edge.
            lower = OnScreen(-1).Y / scale - ArrowHeight - Gap - size.Y;
        }

        body.Rect.AnchoredPosition = new Vector2(middle, lower);
        // On a hanging label the arrow sits on the upper edge, otherwise on the lower one.
        arrow.Owner.Rect.AnchoredPosition = new Vector2(Math.Clamp(at.X - middle, -reach, reach), hangs ? size.Y : 0);
    }

    protected override void OnCreate() => MusclePinsControl.instance.SetPinLabel(this);
}
