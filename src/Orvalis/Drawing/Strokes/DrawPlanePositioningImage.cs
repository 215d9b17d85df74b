namespace Orvalis.Drawing;

/// <summary>The sign at the window's left that says: drag up or down. It shows while the plane of a drawing is placed.</summary>
public sealed class DrawPlanePositioningImage : Component
{
    private const float Width = 112, Height = 232;

    public static SceneObject Template()
    {
        SceneObject chip = LayoutBlocks.Box(null, "DrawPlanePositioningImage");
        chip.Rect.Place(new Vector2(UniversalAppMaster.IsIPad() ? 0.2f : 0.14f, 0.4f), Vector2.Zero, new Vector2(Width, Height));
        chip.Add(new ColumnLayout { Spacing = Space.Small, ChildAlignment = Alignment.MiddleCenter });
        chip.Fill("info_box_dark_grey", CornerRadii.Full).CatchesPointer = false;
        chip.Icon("caret_down", Sizes.Icon, "white", "Up").Owner.LocalEulerAngles = new Vector3(0, 0, 180);
        chip.Icon("finger_pan", Sizes.Pressable, "white", "Finger");
        chip.Icon("caret_down", Sizes.Icon, "white", "Down");
        return chip.Add<DrawPlanePositioningImage>().Owner;
    }

    public void TurnOn() => Owner.SetActive(true);

    public void TurnOff() => Owner.Destroy();
}
