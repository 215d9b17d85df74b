using Orvalis.Input;
using Orvalis.Overlays;

namespace Orvalis.Drawing;

/// <summary>The sign at the window's left that says: drag up or down. It shows while the plane of a drawing is placed.</summary>
public sealed class DrawPlanePositioningImage : Component
{
    private const float Width = 112, Height = 232;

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

    // A slice's scan takes the left of a wide window and the lower part of an upright one.
    private static Vector2 FreePlace
    {
        get
        {
            float covered = ObjectInspectionCamera.instance.mainCamera.Viewport.X;
            bool isScanBelow = !OrientationManager.IsLandscape && CrossSectionSliceViewer.instance is { viewerOpen: true };
            return new Vector2(float.Lerp(covered, 1, UniversalAppMaster.IsIPad() ? 0.2f : 0.14f), isScanBelow ? 0.85f : 0.4f);
        }
    }

    public void TurnOn() => Owner.SetActive(true);

    public void TurnOff() => Owner.Destroy();

    protected override void OnCreate() => OnUpdate();

    protected override void OnUpdate() => Owner.Rect.Place(FreePlace, Vector2.Zero, new Vector2(Width, Height));
}
