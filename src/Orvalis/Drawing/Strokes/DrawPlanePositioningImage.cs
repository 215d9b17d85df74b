using Orvalis.Input;
using Orvalis.Overlays;

namespace Orvalis.Drawing;

/// <summary>The sign at the window's left that says: drag up or down. It shows while the plane of a drawing is placed.</summary>
public sealed class DrawPlanePositioningImage : Component
{
    private const float Width = 112, Height = 232;

    /// <summary>Where a slice's scan shows, the sign must lie before it: an upright window has no room beside it.</summary>
    public static SceneObject? Place =>
        CrossSectionSliceViewer.instance is { Owner.IsActive: true } scan ? scan.Owner : TemporaryUIParent.instance?.Owner;

    public static SceneObject Template()
    {
        SceneObject chip = LayoutBlocks.Box(null, "DrawPlanePositioningImage");
        chip.Add(new ColumnLayout { Spacing = Space.Small, ChildAlignment = Alignment.MiddleCenter });
        chip.Fill("info_box_dark_grey", CornerRadii.Full).CatchesPointer = false;
        chip.Icon("caret_down", Sizes.Icon, "white", "Up").Owner.LocalEulerAngles = new Vector3(0, 0, 180);
        chip.Icon("finger_pan", Sizes.Pressable, "white", "Finger");
        chip.Icon("caret_down", Sizes.Icon, "white", "Down");
        return chip.Add<DrawPlanePositioningImage>().Owner;
    }

    public void TurnOn() => Owner.SetActive(true);

    public void TurnOff() => Owner.Destroy();

    protected override void OnCreate() => OnUpdate();

    // In a wide window the scan has the left part to itself, and the body the rest.
    protected override void OnUpdate()
    {
        float left = ObjectInspectionCamera.instance.mainCamera.Viewport.X;
        float across = float.Lerp(left, 1, UniversalAppMaster.IsIPad() ? 0.2f : 0.14f);
        Owner.Rect.Place(new Vector2(across, 0.4f), Vector2.Zero, new Vector2(Width, Height));
    }
}
