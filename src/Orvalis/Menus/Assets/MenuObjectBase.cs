namespace Orvalis.Menus;

/// <summary>Something with a name and a thumbnail that a list can show.</summary>
public class MenuObjectBase
{
    public string name = "";

    /// <summary>The resource path of the thumbnail.</summary>
    public virtual string thumbStr => "";

    public virtual Sprite? LoadThumbSprite() => null;

    /// <summary>The caller owns the texture.</summary>
    public virtual Texture? LoadThumbTex() =>
        Resources.LoadBytes(thumbStr, ".png", ".jpg") is { } file ? Texture.TryDecode(file) : null;

    public virtual void OnClick(string parameter, ReferenceManager? refMan) { }
}
