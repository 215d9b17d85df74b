namespace Orvalis.InfoPanel;

/// <summary>One disease in the list: its name, which is a button, and below it the explanation that this uncovers.</summary>
public sealed class DiseaseRow : Component
{
    private const float OpenCaretAngle = 180;

    /// <summary>So many that only a word too long for the row makes the type smaller.</summary>
    private const int MostNameLines = 8;

    private static readonly AnimatedProperty<DiseaseRow> Opening =
        new(row => row.openness, (row, value) => row.ShowOpened(value));

    /// <summary>From 0 to 1.</summary>
    private float openness;

    public required NIHItem Item { get; init; }

    public required AnimatedButton Header { get; init; }

    public required Text Name { get; init; }

    public required SceneObject Caret { get; init; }

    /// <summary>Holds the explanation and cuts it off while it is not fully open.</summary>
    public required LayoutElement Drawer { get; init; }

    public required Text Explanation { get; init; }

    public required SceneObject BottomLine { get; init; }

    /// <summary>The row moves there with the next <see cref="AddCurves"/>.</summary>
    public bool IsOpen { get; set; }

    /// <summary>Once it has arrived.</summary>
    public float Height => HeaderHeight + (IsOpen ? DrawerHeight : 0) + (BottomLine.IsActive ? Sizes.Line : 0);

    private float HeaderHeight => Math.Max(Sizes.Pressable, MathF.Ceiling(Name.PreferredHeight) + 2 * Space.Small);

    private float DrawerHeight => Explanation.Rect.Height + 2 * Space.Hair;

    /// <summary>The user's font size, or less if a word of the name would have to be broken.</summary>
    public float LargestNameSize()
    {
        Name.FitFontSize(Name.FontSize, TextStyle.Caption.Size, Name.Rect.Width, MostNameLines);
        return Name.FontSize;
    }

    public void Show(float nameSize, bool isOpen, bool isLast)
    {
        (Name.FontSize, IsOpen) = (nameSize, isOpen);
        BottomLine.SetActive(!isLast);
        InfoBoxTextFormattingUtility.UpdateBoxText(Item.explanation ?? "", Explanation);
        Name.Rect.Height = MathF.Ceiling(Name.PreferredHeight);
        Header.Sized(height: HeaderHeight);
        ShowOpened(isOpen ? 1 : 0);
    }

    public void AddCurves(ClipPlayer clip, float seconds) => clip.EaseTo(this, Opening, IsOpen ? 1 : 0, seconds);

    private void ShowOpened(float share)
    {
        openness = share;
        Drawer.PreferredHeight = share * DrawerHeight;
        Caret.LocalEulerAngles = new Vector3(0, 0, share * OpenCaretAngle);
    }
}
