/*
 * Keeps one bar with Save and Cancel buttons that successive tours reuse. AddTo builds it hidden
 * and wires the buttons once, Initialize supplies the parent level and the actions and shows it,
 * and Release hides it again.
 */
namespace Orvalis.Menus;

/// <summary>Covers the menu's bar while a tour is being made. There is only one; a release hides it.</summary>
public sealed class OrvalisSaveCancelButtonsWidget : MenuWidget
{
    private const float ButtonWidth = 270;

    private Action? save;
    private Action? cancel;

    public required AnimatedButton m_saveButton { get; init; }

    public required AnimatedButton m_cancelButton { get; init; }

    /// <summary>
    /// Starts as false, so saving is not offered until a caller sets it.
    /// </summary>
    public bool saveButtonInteractable
    {
        get;
        set
        {
            field = value;
            ShowSaveButton();
        }
    }

    public static OrvalisSaveCancelButtonsWidget AddTo(SceneObject panel)
    {
        SceneObject bar = panel.Row("Tour Bar", Space.Large, alignment: Alignment.MiddleCenter).AlongBottom(Sizes.TopBarHeight);
        bar.Add(new FixedTheme(Theme.White));
        bar.Fill("white");
        bar.Box("Line").Free().Owner.AlongTop(Sizes.Line).Fill(Tone.Line);
        AnimatedButton Button(string name, string textID, ButtonLook look) =>
            bar.TextButton(name, textID, look: look, style: TextStyle.PanelTitle).Sized(ButtonWidth, Sizes.FieldHeight);

        var widget = new OrvalisSaveCancelButtonsWidget
        {
            m_cancelButton = Button("Cancel Tour", "cancel", ButtonLook.Popup),
            m_saveButton = Button("Save Tour", "save", ButtonLook.Coloured),
        };
        // The handlers read the fields at the press, so Initialize can replace the actions without
        // wiring again. Before the first Initialize a press does nothing.
        widget.m_cancelButton.OnClick(() => widget.cancel?.Invoke());
        widget.m_saveButton.OnClick(() => widget.save?.Invoke());
        bar.SetActive(false);
        return bar.Add(widget);
    }

    public void Initialize(ContentSelector? parentSelector, Action saveAction, Action cancelAction)
    {
        // Records the level that SwitchToTourViewer needs later.
        Initialize(null, parentSelector);
        (save, cancel) = (saveAction, cancelAction);
        Owner.SetActive(true);
        ShowSaveButton();
    }

    /// <summary>
    /// Replaces the base's Destroy, which would leave no bar for the next tour. The null tells the
    /// caller that there is no routine to wait for.
    /// </summary>
    public override IEnumerator? Release()
    {
        Owner.SetActive(false);
        return null;
    }

    /// <summary>
    /// Works only when the parent is an InvisibleContentSelector; with another parent or none, an
    /// error is logged and nothing switches.
    /// </summary>
    public void SwitchToTourViewer()
    {
        if (m_parentSelector is InvisibleContentSelector level)
        {
            MainMenuScreen.instance.ShowTourLevel(level, creates: false);
            return;
        }

        Log.Error("OrvalisBottomBarButtonsWidget has invalid parent selector type, and cannot switch to Tour Viewer");
    }

    private void ShowSaveButton() => m_saveButton.Offer(saveButtonInteractable, force: true);
}
