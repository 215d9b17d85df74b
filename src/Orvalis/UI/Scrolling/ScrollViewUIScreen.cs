namespace Orvalis.UI;

/// <summary>
/// A long vertical list made of few rows: those that leave at one end come back at the other with new content. The
/// content rectangle must have no layout group or fitter, for the rows are placed from here.
/// </summary>
public class ScrollViewUIScreen : UIScreen
{
    /// <summary>The content index of the top row.</summary>
    private int firstIndex;

    public required ScrollView scroll { get; init; }

    /// <summary>Builds a row of fixed height that hangs from its parent's top edge.</summary>
    public required Func<SceneObject> elementTemplate { get; init; }

    /// <summary>The spare rows kept above and below those in sight.</summary>
    public int buffer { get; init; } = 5;

    public float distanceBetweenElements { get; init; }

    public CanvasRect scrollElementsContent => scroll.Content;

    /// <summary>From one row's top to the next one's.</summary>
    public float delta { get; private set; }

    /// <summary>How many rows fit the view.</summary>
    public int shownElements { get; private set; }

    /// <summary>The rows, top one first, which is also the order in which Tab reaches them.</summary>
    public List<SceneObject> textObjs { get; } = [];

    public virtual CanvasRect GetRectTransform(SceneObject row) => row.Rect;

    /// <summary>The place for a subclass to pass its number of items on to the other overload.</summary>
    public virtual void OnScrollValueChanged(Vector2 position) { }

    public virtual void OnScrollValueChanged(Vector2 position, int count)
    {
        AddMissingRows();
        float offset = (1 - position.Y) * Math.Max(0, delta * count - scroll.Viewport.Height);
        while (firstIndex * delta - offset <= -buffer * delta)
        {
            MoveDown();
        }

        while ((firstIndex + textObjs.Count - 1) * delta - offset >= (shownElements + buffer) * delta)
        {
            MoveUp();
        }
    }

    /// <summary>Shows the top of a list of so many items. It must run before the first scrolling.</summary>
    public virtual void Reset(int count)
    {
        AddMissingRows();
        scrollElementsContent.Height = delta * count;
        scroll.NormalizedPosition = Vector2.One;
        firstIndex = -buffer;
        RefreshAllElements();
    }

    public virtual void RefreshAllElements()
    {
        foreach ((int place, SceneObject row) in textObjs.Index())
        {
            Assign(row, firstIndex + place);
        }
    }

    /// <summary>Fills a row. The index may lie before the first item or after the last: hide the row then.</summary>
    public virtual void RefreshElement(int index, SceneObject row) { }

    public virtual void MoveDown()
    {
        SceneObject row = textObjs[0];
        textObjs.RemoveAt(0);
        textObjs.Add(row);
        row.MoveToLast();
        firstIndex++;
        Assign(row, firstIndex + textObjs.Count - 1);
    }

    public virtual void MoveUp()
    {
        SceneObject row = textObjs[^1];
        textObjs.RemoveAt(textObjs.Count - 1);
        textObjs.Insert(0, row);
        row.MoveToFirst();
        firstIndex--;
        Assign(row, firstIndex);
    }

    /// <summary>For rows that follow the text size. <see cref="Reset"/> must come after it.</summary>
    protected void SetRowHeight(float height)
    {
        textObjs.ForEach(row => GetRectTransform(row).Height = height);
        delta = Math.Max(1, distanceBetweenElements + height);
    }

    protected override void OnCreate()
    {
        textObjs.Add(Templates.Instantiate(elementTemplate, scrollElementsContent.Owner));
        SetRowHeight(GetRectTransform(textObjs[0]).Height);
        firstIndex = -buffer;
        MakeRowsToFillView();
        scroll.ValueChanged += OnScrollValueChanged;
    }

    /// <summary>A window can be made higher at any time.</summary>
    private void AddMissingRows()
    {
        int had = textObjs.Count;
        MakeRowsToFillView();
        for (int place = had; place < textObjs.Count; place++)
        {
            Assign(textObjs[place], firstIndex + place);
        }
    }

    private void MakeRowsToFillView()
    {
        shownElements = Math.Max(shownElements, (int)MathF.Ceiling(scroll.Viewport.Height / delta));
        while (textObjs.Count < shownElements + 2 * buffer)
        {
            textObjs.Add(Templates.Instantiate(elementTemplate, scrollElementsContent.Owner));
        }
    }

    private void Assign(SceneObject row, int index)
    {
        CanvasRect rect = GetRectTransform(row);
        rect.AnchoredPosition = rect.AnchoredPosition with { Y = -index * delta };
        RefreshElement(index, row);
    }
}
