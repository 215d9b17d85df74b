namespace Orvalis.Tests.UI;

/// <summary>A canvas of 2000 × 1536 units in a window of half as many pixels, with a few colours and texts.</summary>
public abstract class InterfaceTest : LogicTest
{
    protected static readonly Color Red = new(1, 0, 0);
    protected static readonly Color Green = new(0, 1, 0);
    protected static readonly Color Blue = new(0, 0, 1);

    protected InterfaceTest()
    {
        Screen.Resize(1000, 768);
        Ship(ColorManager.TablePath,
            "id\trgba\nerror\tFF00FF\nred\tFF0000\ngreen\t00FF00\nblue\t0000FF\nwhite\tFFFFFF\npulse_blue\t0000FF");
        ShipTexts("en", ("up", "Up"), ("down", "Down"), ("sized", "<size='20'>a</size><size='25'>b</size><size='10'>c</size>"),
            ("marked", "[b]Version[/b][n][v]"));
        ShipTexts("de", ("up", "Auf"), ("down", "Ab"));
        Canvas = new SceneObject("Canvas").Add<CanvasRoot>().Owner.Add<ScalingManager>().Owner;
    }

    protected SceneObject Canvas { get; }

    /// <summary>Placed in canvas units from the lower left corner.</summary>
    protected SceneObject Place(string name, float x, float y, float width, float height, SceneObject? parent = null) =>
        (parent ?? Canvas).Box(name).Rect.Place(Vector2.Zero, new Vector2(x, y), new Vector2(width, height)).Owner;
}
