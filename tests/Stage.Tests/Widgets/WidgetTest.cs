namespace Stage.Tests.Widgets;

/// <summary>Gives a test a canvas of 1000 by 800 units, one pixel each, and short ways to put things on it.</summary>
public abstract class WidgetTest : StageTest
{
    protected WidgetTest()
    {
        Screen.Resize(1000, 800);
        Canvas = new SceneObject("Canvas").Add<CanvasRoot>().Owner;
    }

    protected SceneObject Canvas { get; }

    /// <summary>Runs frames until the queued input has been seen.</summary>
    protected static void Settle() => SyntheticInput.RunUntilTaken();

    protected static void Click(float x, float y)
    {
        SyntheticInput.Click(new Vector2(x, y));
        Settle();
    }

    protected static void MoveTo(float x, float y)
    {
        SyntheticInput.MoveTo(new Vector2(x, y));
        Settle();
    }

    protected static void PressAt(float x, float y)
    {
        MoveTo(x, y);
        SyntheticInput.Press();
        Settle();
    }

    protected static void Release()
    {
        SyntheticInput.Release();
        Settle();
    }

    protected static void Strike(params Key[] keys)
    {
        SyntheticInput.Strike(keys);
        Settle();
    }

    /// <summary>A panel that catches the pointer, placed from its parent's lower left corner.</summary>
    protected SceneObject Panel(string name, float x, float y, float width, float height, SceneObject? parent = null)
    {
        var panel = new SceneObject(name, parent ?? Canvas);
        panel.Rect.Place(Vector2.Zero, new Vector2(x, y), new Vector2(width, height));
        panel.Add<Image>();
        return panel;
    }
}
