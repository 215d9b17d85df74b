/*
 * Adds the rows of a popup's middle part and keeps track of them. The Add methods end in Append,
 * which lists each row's root object in displayElements; emptying and removing work from that list
 * alone. Display buttons are made without a parent first, and AddDisplayButtonRow then moves them
 * into a row. Radio toggles share one toggle group and report to selectedRadioToggle. The bottom
 * text is no element: it is switched on and filled in place.
 */
namespace Orvalis.UI;

// The rows between title and buttons. They appear in the order in which they are added.
public partial class PopupWindow
{
    public const string SpriteFolder = "universal_assets/sprites/popup_sprites/";

    /// <summary>
    /// Lists whole rows: the buttons and dividing lines inside a button row are not entries of
    /// their own.
    /// </summary>
    public List<SceneObject> displayElements { get; } = [];

    /// <summary>
    /// Turning a radio toggle off does not clear this; it changes when another is turned on or
    /// SetSelectedRadioToggle is called.
    /// </summary>
    public SceneObject? selectedRadioToggle { get; private set; }

    /// <summary>
    /// Made on first use, then the same group for all radio toggles of this window, which is what
    /// ties them together.
    /// </summary>
    public ToggleGroup toggleGroup => Owner.GetOrAdd<ToggleGroup>();

    /// <summary>A line under the elements that does not scroll with them.</summary>
    public required KestruneTextCS midBottomText { get; init; }

    public SceneObject midBottomTextObj => midBottomText.Owner.Parent!;

    public void EmptyDisplayArea()
    {
        displayElements.ForEach(element => element.Destroy());
        displayElements.Clear();
    }

    public SceneObject AddSpacerElement(float height) => Append(displayBox.Box("PopupSpacer").Sized(height: height));

    /// <param name="fontSize">0 keeps the usual size.</param>
    public PopupText AddTextElement(string uiTextID = "", int fontSize = 0, Alignment align = Alignment.MiddleCenter)
    {
        PopupText text = Append<PopupText>(PopupText.Template);
        // With an empty key no text is set here, so the caller can fill the paragraph with
        // SetText.
        if (uiTextID != "")
        {
            text.SetTextID(uiTextID);
        }

        text.SetFontSize(fontSize);
        text.SetAlignment(align);
        return text;
    }

    public PopupLinkText AddLinkTextElement(string linkTextID = "entertext", Action? linkEvent = null)
    {
        PopupLinkText link = Append<PopupLinkText>(PopupLinkText.Template);
        link.SetLinkTextID(linkTextID);
        link.AddLinkEvent(linkEvent);
        return link;
    }

    /// <param name="leftToggle">Whether the box stands before its label.</param>
    public PopupToggle AddToggleElement(bool leftToggle = true, string labelTextID = "entertext",
        Action<bool>? toggleEvent = null, bool isOn = false)
    {
        PopupToggle toggle = Append<PopupToggle>(() => PopupToggle.Template(leftToggle));
        toggle.window = this;
        toggle.SetTextID(labelTextID);
        // The state is set before the caller's handler is added, so the handler hears of later
        // changes, not of the starting value.
        toggle.SetToggleState(isOn);
        toggle.AddToggleEvent(toggleEvent);
        return toggle;
    }

    /// <param name="leftToggle">Makes no difference: the dot always stands on the left.</param>
    public PopupRadioToggle AddRadioToggleElement(bool leftToggle = true, string labelTextID = "entertext",
        string sublabelTextID = "", Action<bool>? toggleEvent = null, bool isOn = false)
    {
        PopupRadioToggle radio = Append<PopupRadioToggle>(PopupRadioToggle.Template);
        if (sublabelTextID != "")
        {
            // The title turns bold only where a description stands with it.
            radio.titleUIText.useBold = true;
            radio.SetDescriptionTextID(sublabelTextID);
        }

        radio.SetTitleTextID(labelTextID);
        // This handler goes in before the starting state is set, so that a toggle that starts
        // switched on can be recorded as the selected one. The caller's handler goes in after it
        // and is not told of the starting state.
        radio.AddToggleEvent(_ => RadioToggleValueChanged(radio));
        radio.SetToggleState(isOn);
        radio.AddToggleEvent(toggleEvent);
        radio.SetToggleGroup(toggleGroup);
        return radio;
    }

    public PopupInputField AddInputFieldElement(string placeHolderTextID = "", string errorMsgTextID = "", float topPad = 20,
        float botPad = 20)
    {
        // One call lists three elements: spacer, field, spacer. RemoveLastElement afterwards takes
        // just the lower spacer, and removing the field by itself leaves both spacers standing.
        AddSpacerElement(topPad);
        PopupInputField field = Append<PopupInputField>(PopupInputField.Template);
        field.window = this;
        field.SetPlaceHolderTextID(placeHolderTextID);
        field.SetErrorMessageTextID(errorMsgTextID);
        AddSpacerElement(botPad);
        return field;
    }

    /// <param name="options">The words themselves, not keys.</param>
    public PopupDropdown AddDropdownElement(IReadOnlyList<string> options, string errorMsgTextID = "", float topPad = 20,
        float botPad = 20)
    {
        // Lists three elements, as AddInputFieldElement does.
        AddSpacerElement(topPad);
        PopupDropdown dropdown = Append<PopupDropdown>(PopupDropdown.Template);
        dropdown.window = this;
        dropdown.Options = options;
        dropdown.SetErrorMessageTextID(errorMsgTextID);
        AddSpacerElement(botPad);
        return dropdown;
    }

    /// <summary>A button for <see cref="AddDisplayButtonRow"/>; until then it has no parent.</summary>
    public PopupDisplayButton CreateDisplayButton(bool wideButton = false, string textID = "entertext", string imgID = "",
        string imgColorID = "white", bool selectedColor = false, bool interactable = true, Action? linkEvent = null)
    {
        // The button is not listed in displayElements; it goes away with the display area only
        // once it has been moved into a row.
        var button = MakeDisplayButton<PopupDisplayButton>(wideButton, imgID, imgColorID, selectedColor, interactable, linkEvent);
        button.SetButtonTextID(textID);
        return button;
    }

    /// <inheritdoc cref="CreateDisplayButton"/>
    public OrvalisFilterInstructionsDisplayButton CreateOrvalisFilterInstructionsDisplay(bool wideButton = false,
        string textID = "entertext", string imgID = "", string imgColorID = "white", bool selectedColor = false,
        bool interactable = true, Action? linkEvent = null) =>
        MakeDisplayButton<OrvalisFilterInstructionsDisplayButton>(
            wideButton, imgID, imgColorID, selectedColor, interactable, linkEvent);

    /// <summary>The buttons share the row's width equally.</summary>
    public SceneObject AddDisplayButtonRow(bool showLine, IReadOnlyList<PopupDisplayButton> buttons, bool addDividerLines = false)
    {
        Log.Info("Adding Display Button Row to Popup Window");
        // Max keeps an empty list from dividing by zero. The logged share leaves the dividing
        // lines out of account.
        Log.Info($"Button Width = {windowObjRect.Width / Math.Max(1, buttons.Count)}");
        SceneObject row = Append(displayBox.FilledRow("PopupDisplayButtonRow"));
        foreach (PopupDisplayButton button in buttons)
        {
            button.Owner.ShareWidth().SetParent(row, keepWorldPlacement: false);
            // No line follows the last button, so three buttons get two lines.
            if (addDividerLines && button != buttons[^1])
            {
                CreateDividerLine(Sizes.Line, "popup_top", horizontal: false).SetParent(row, keepWorldPlacement: false);
            }
        }

        // The line is made in either case; showLine only decides whether it is active.
        PopupWindowTemplate.EdgeLine(row, "UpperLine", Vector2.UnitY, Vector2.One).Owner.SetActive(showLine);
        return row;
    }

    /// <summary>
    /// Unlike CreateDividerLine, this lists the line, so EmptyDisplayArea and RemoveElement can
    /// take it away. The default colours of the two differ as well.
    /// </summary>
    [Promised]
    public SceneObject AddDividerLine(float heightOrWidth = 2, string colorID = "popup_top", bool horizontal = true) =>
        Append(CreateDividerLine(heightOrWidth, colorID, horizontal));

    /// <summary>A line that is not listed among the elements.</summary>
    public SceneObject CreateDividerLine(float heightOrWidth = 2, string colorID = "popup_text", bool horizontal = true)
    {
        // Box puts the line into displayBox at once. A caller who wants it elsewhere must give it
        // another parent, as AddDisplayButtonRow does.
        SceneObject line = displayBox.Box("PopupLine").Fill(colorID).Owner;
        // The number is the thickness: the height of a horizontal line, the width of an upright
        // one.
        return horizontal ? line.Sized(height: heightOrWidth) : line.Sized(width: heightOrWidth);
    }

    [Promised]
    public void RemoveLastElement()
    {
        if (displayElements.Count > 0)
        {
            RemoveElement(displayElements[^1]);
        }
    }

    public void RemoveElement(SceneObject obj)
    {
        // An object that is not listed, or was removed before, is left alone, so a second call
        // does no harm.
        if (displayElements.Remove(obj))
        {
            obj.Destroy();
        }
    }

    /// <summary>
    /// An empty key keeps the words that are there, so the call can also serve to show the line
    /// again or to change its size and alignment.
    /// </summary>
    public void SetBottomText(string uiTextID = "", int fontSize = 0, Alignment align = Alignment.MiddleRight)
    {
        UITextCS words = midBottomText.Owner.Require<UITextCS>();
        midBottomTextObj.SetActive(true);
        if (uiTextID != "")
        {
            words.ShowKey(uiTextID);
        }

        words.Resize(fontSize);
        midBottomText.Alignment = align;
    }

    [Promised]
    public void SetBottomTextValue(string displayText)
    {
        midBottomTextObj.SetActive(true);
        midBottomText.Owner.Require<UITextCS>().ShowWords(displayText);
    }

    /// <summary>This and the next two are samples for trying out a layout.</summary>
    [Promised]
    public void AddTestSpacerElement(float height) => AddSpacerElement(height);

    [Promised]
    public void AddTestTextElement() => AddTextElement();

    [Promised]
    public void AddTestToggleElement(bool leftToggle = true) => AddToggleElement(leftToggle);

    /// <summary>
    /// Reports of switching off are ignored. When the choice passes from A to B, A's report changes
    /// nothing and B's replaces the entry, so the order of the two does not matter.
    /// </summary>
    public void RadioToggleValueChanged(PopupRadioToggle radioToggle)
    {
        if (radioToggle.toggleCS.IsOn)
        {
            SetSelectedRadioToggle(radioToggle.Owner);
        }
    }

    public void SetSelectedRadioToggle(SceneObject? tog) => selectedRadioToggle = tog;

    /// <summary>The text key of the chosen title; none while nothing is chosen.</summary>
    public string? GetSelectedRadioToggleValue() => selectedRadioToggle.OrNull()?.Get<PopupRadioToggle>()?.titleUIText.upTextID;

    private static T MakeDisplayButton<T>(bool isWide, string imgID, string imgColorID, bool isColoured, bool interactable,
        Action? linkEvent)
        where T : PopupDisplayButton, new()
    {
        // Instantiated without a parent, because the row that will hold the button does not exist
        // yet.
        T button = Templates.Instantiate(() => PopupDisplayButton.Template<T>(isWide)).Require<T>();
        string fill = isColoured ? PopupBottomButton.ColouredFillID : "invisible_button_active";
        string ink = isColoured ? "white" : PopupTexts.ColorID;
        // An empty image name stays empty; with the folder in front it would become a path that
        // names no image.
        button.SetButtonImage(imgID == "" ? "" : SpriteFolder + imgID, imgColorID);
        button.SetButtonBGColor(fill);
        // The animated states get the same colour as the button at rest, for the fill here and for
        // the words below, so neither changes colour between states.
        button.SetAllAnimatedButtonColors(fill);
        button.SetButtonTextColor(ink);
        button.SetAllAnimatedButtonTextColors(ink);
        button.SetInteractable(interactable);
        button.AddButtonEvent(linkEvent);
        return button;
    }

    /// <summary>
    /// Lists the root that the template returns, but hands back the component, which may sit on a
    /// child, even an inactive one. The template must contain a T, as the result is taken to be
    /// present. RemoveElement needs the listed root, not such a child.
    /// </summary>
    private T Append<T>(Func<SceneObject> template)
        where T : Component => Append(Templates.Instantiate(template, displayBox)).GetInChildren<T>(includeInactive: true)!;

    /// <summary>
    /// Only lists the element; placing it under displayBox is up to the caller.
    /// </summary>
    private SceneObject Append(SceneObject element)
    {
        displayElements.Add(element);
        return element;
    }
}
