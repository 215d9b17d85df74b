/*
 * Builds a canvas box from a JSON record: a root that keeps the picture's aspect ratio, with the
 * picture and the pin layer as separate children stretched over it. Load does all the building and
 * hands each pin the caller's callback; afterwards the owner turns the image through Angle and
 * recolours the dots through MarkPins. The decoded texture belongs to this component and is
 * disposed when it is destroyed.
 */
namespace Orvalis.Overlays;

/// <summary>One face of a slice on the canvas: its scan or its photograph, as large as fits, with the pins on it.</summary>
public sealed class SliceImage : Component
{
    private const float DotSize = 18, PinReach = 34;

    private readonly List<(string Id, Image Dot)> pins = [];
    private Texture? texture;

    public SceneObject PinParent { get; private set; } = null!;

    /// <summary>Turned about the upright axis by so many degrees; at 90 it is seen edge-on.</summary>
    public float Angle
    {
        get;
        set
        {
            field = value;
            // Only the width shrinks, by the cosine: 60 and -60 both give 0.5. The floor of 0.001
            // keeps the scale from reaching zero or going negative.
            Owner.LocalScale = new Vector3(MathF.Max(0.001f, MathF.Cos(float.DegreesToRadians(value))), 1, 1);
        }
    }

    /// <returns>None when the pack has no such image.</returns>
    public static SliceImage? Load(SceneObject parent, string name, bool showsScan, Action<string> onPin)
    {
        if (name == "" || SliceImageJSON.Load(ContentPaths.SliceImage(name)) is not { } record
            || Texture.TryDecode(
                Resources.LoadBytes(showsScan ? record.Scan : record.Photograph, SliceImageJSON.PictureExtension))
                is not { } texture)
        {
            return null;
        }

        SceneObject root = parent.Box(name);
        root.Add(new AspectFitter { Mode = AspectMode.FitInParent, Ratio = (float)texture.Width / texture.Height });
        SceneObject picture = root.Box("Picture").Rect.Stretch().Owner;
        picture.Add(new RawImage { Texture = texture, CatchesPointer = false });
        // Mirroring flips the picture alone. The pins are its siblings, so the loop below has to
        // mirror their x itself.
        picture.LocalScale = new Vector3(record.IsMirrored ? -1 : 1, 1, 1);
        var image = root.Add(new SliceImage { texture = texture, PinParent = root.Box("Pins").Rect.Stretch().Owner });
        foreach ((string id, Vector2 place) in record.Pins)
        {
            // The record counts y from the opposite edge to the anchors, so it is inverted: (0.2,
            // 0.3) becomes (0.2, 0.7), or (0.8, 0.7) when mirrored. The id goes through getID, as
            // the selected ids do before MarkPins compares them.
            image.AddPin(UtilityFunctions.getID(id), new Vector2(record.IsMirrored ? 1 - place.X : place.X, 1 - place.Y), onPin);
        }

        return image;
    }

    public void MarkPins(Func<string, bool> isSelected)
    {
        foreach ((string id, Image dot) in pins)
        {
            dot.Color = ColorManager.instance.GetColor(isSelected(id) ? "xsection_pin_down" : "xsection_pin_up");
            dot.Owner.LocalScale = new Vector3(isSelected(id) ? 1.35f : 1);
        }
    }

    protected override void OnDestroy() => texture?.Dispose();

    private void AddPin(string id, Vector2 anchor, Action<string> onPin)
    {
        float scale = UniversalAppMaster.IsIPhone() ? 1.35f : 1.5f;
        SceneObject pin = PinParent.Box(id);
        pin.Rect.Place(anchor, Vector2.Zero, new Vector2(PinReach * scale)).Pivot = new Vector2(0.5f);
        // This invisible disc takes the taps, wider than the visible dot: 51 against 21.6 units at
        // scale 1.5.
        pin.Add(new Image { Color = Color.White.WithAlpha(0), Radii = PinReach * scale / 2 });
        pin.Add<Button>().Clicked += () => onPin(id);
        pin.Add<HoverTint>();
        SceneObject dot = pin.Box("Dot").Rect.Place(new Vector2(0.5f), Vector2.Zero, new Vector2(DotSize * scale * 0.8f)).Owner;
        pins.Add((id, dot.Add(new Image
        {
            Radii = DotSize,
            BorderWidth = 4,
            BorderColor = Color.Black.WithAlpha(0.8f),
            CatchesPointer = false,
        })));
    }
}
