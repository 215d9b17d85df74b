using static Orvalis.Menus.ContentDrivenListElement;

namespace Orvalis.Menus;

// The rows, their stripes, and the buttons below them.
public abstract partial class ContentDrivenListScreen
{
    public List<ContentDrivenListElement> elements { get; } = [];

    public List<ContentDrivenButton> buttons { get; } = [];

    /// <summary>They carry the stripes on to the bottom of the window.</summary>
    public List<ContentDrivenListElement> blankElements { get; } = [];

    /// <summary>The height of the rows that are shown.</summary>
    public float minimumScrollHeight => ShownElements.Sum(row => row.Height);

    protected int m_maximumElements { get; private set; }

    private IEnumerable<ContentDrivenListElement> ShownElements => elements.Where(row => row.Owner.IsActive);

    /// <summary>The window of a tablet gets room for at least so many rows.</summary>
    public virtual void SetMaxNumberOfElements(int count) => m_maximumElements = count;

    /// <summary>A row for the code to set up, by the kind of its right-hand area.</summary>
    public virtual ContentDrivenListElement CreateAndAddListElement(string rightArea) =>
        AddElement(rightArea is RIGHT_SIDE_ARROW or RIGHT_SIDE_TEXT ? ListTemplates.TextRowPath : TemplateFor(rightArea));

    /// <summary>A row from any template that carries a <see cref="ContentDrivenListElement"/>.</summary>
    public ContentDrivenListElement AddElement(string templatePath)
    {
        ResetBlankElements();
        elements.Add(Templates.Instantiate(templatePath, displayBox)!.Require<ContentDrivenListElement>());
        return elements[^1];
    }

    /// <summary>A row that is set up with an ID, a title and what a press does; set the rest on the answer.</summary>
    public ContentDrivenListElement AddRow(string id, string titleID, Action? press = null, string rightArea = RIGHT_SIDE_EMPTY,
        string? titleColorID = null)
    {
        ContentDrivenListElement row = CreateAndAddListElement(rightArea);
        row.Initialize(manager, id, this);
        row.SetTitle(titleID, titleColorID);
        row.SetRightArea(rightArea, "");
        row.SetButtonPressWithAction(press);
        return row;
    }

    public virtual void PopulateElements(IEnumerable<ContentDrivenListElementJSON> records)
    {
        ClearAllElements();
        foreach (ContentDrivenListElementJSON record in records.Where(LeadsSomewhere))
        {
            AddElement(TemplateFor(record.fields.rightAreaSetting)).SetListElement(record, 0, this, manager);
        }

        FinishSetup(animate: true);
    }

    public virtual void PopulateButtons(IEnumerable<ContentDrivenButtonJSON> records)
    {
        DestroyAll(buttons);
        foreach (ContentDrivenButtonJSON record in records)
        {
            buttons.Add(Templates.Instantiate(ListTemplates.ButtonPath, buttonArea)!.Require<ContentDrivenButton>());
            buttons[^1].SetButton(record);
        }
    }

    public virtual void ClearAllElements() => DestroyAll(elements);

    public virtual void ResetBlankElements() => DestroyAll(blankElements);

    /// <summary>Has every row and button read its settings again, and fits the window to them.</summary>
    public virtual void UpdateElementsAndButtons()
    {
        int shade = 0;
        foreach (ContentDrivenListElement row in elements.ToArray())
        {
            row.UpdateElementWithBackgroundColor(shade);
            shade = row.Owner.IsActive ? 1 - shade : shade;
        }

        buttons.ForEach(button => button.UpdateButton());
        FitWindow();
    }

    public virtual void UpdateFromRotation(bool isLandscape) => UpdateElementsAndButtons();

    public virtual void UpdateButtonValuesFromPlayerPrefs() => buttons.ForEach(button => button.UpdateVisibilityFromPlayerPref());

    // A row that would do nothing is left out: one without an address to open, or with a list of nothing but such rows.
    private static bool LeadsSomewhere(ContentDrivenListElementJSON row) => row.fields switch
    {
        { childListScreen.fields.listElements: { } rows } => rows.Any(LeadsSomewhere),
        { childListScreen: null, buttonCallback: { Length: > 0 } callback } => ListCallbacks.Offers(callback),
        _ => true,
    };

    private static void DestroyAll<T>(List<T> parts)
        where T : Component
    {
        parts.ForEach(part => part.Owner.Destroy());
        parts.Clear();
    }

    private string TemplateFor(string? rightArea) => rightArea switch
    {
        RIGHT_SIDE_TOGGLE => radioToggleList ? ListTemplates.RadioRowPath : ListTemplates.ToggleRowPath,
        RIGHT_SIDE_TEXT_FROM_PREF or RIGHT_SIDE_TEXT_FROM_FUNCTION => ListTemplates.TextRowPath,
        _ => ListTemplates.RowPath,
    };
}
