namespace Stage.Canvas;

/// <summary>Shows a texture stretched over its rectangle and follows its changes. Without one it is a plain panel.</summary>
public class RawImage : Graphic
{
    private (Texture Source, int Version, Sprite Sprite)? copy;

    public Texture? Texture
    {
        get;
        set
        {
            SetLook(ref field, value);
            if (value is null)
            {
                DropCopy();
            }
        }
    }

    public CornerRadii Radii
    {
        get;
        set => SetLook(ref field, value);
    }

    protected override void Paint(Painter painter)
    {
        if (Texture is null)
        {
            painter.Fill(Rect.LocalRect, Color, Radii);
            return;
        }

        if (copy is not { } kept || kept.Source != Texture || kept.Version != Texture.Version)
        {
            DropCopy();
            copy = kept = (Texture, Texture.Version, Sprite.Unweighed(Texture.Width, Texture.Height, Texture.Pixels, Texture.Name));
        }

        painter.DrawSprite(kept.Sprite, Rect.LocalRect, Color, Radii);
    }

    protected override void OnDestroy() => DropCopy();

    // The collector does not see the weight of native pixels, and a movie brings new ones in every frame.
    private void DropCopy()
    {
        copy?.Sprite.Bitmap?.Dispose();
        copy = null;
    }
}
