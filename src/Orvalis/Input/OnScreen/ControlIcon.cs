namespace Orvalis.Input;

/// <summary>Puts an icon into the middle of an on-screen control.</summary>
internal static class ControlIcon
{
    public static Image Add(SceneObject control, string name, float size)
    {
        var icon = new SceneObject("Icon", control);
        icon.Rect.Place(new Vector2(0.5f), Vector2.Zero, new Vector2(size));
        return icon.Add(new Image { Sprite = Sprite.Load("universal_assets/icons/" + name), CatchesPointer = false });
    }
}
