/*
 * Shows one note and turns it into a storable record and back. Creation wires the buttons, the
 * drag and resize handles and the app-wide events to their handlers. Loading places the box, fits
 * it to the present shape of the window, then fills in text and style; GetCurrentData reads them
 * back. Typing and format changes are passed on to ViewNavigationController, and closing goes
 * through NotepadManager. The virtual methods let the browser box work on tagged text instead of a
 * character display.
 */
using Orvalis.InfoPanel;
using Orvalis.Views;
using Quorvane.EventSystem.Controls;

namespace Orvalis.Drawing;

/// <summary>The floating note over the view. Every change is written into the view at once.</summary>
public partial class NotepadBox : StateMachine
{
    public required NotepadTemplate parts { get; init; }

    /// <summary>None in the box that edits tagged text.</summary>
    public CustomTextInputDisplay? textInputDisplay { get; init; }

    public ClipPlayer animation => Owner.GetOrAdd<ClipPlayer>();

    /// <summary>The last frame in which the caret left the text.</summary>
    public long EditEndedInFrame { get; private set; } = -1;

    protected InputField Field => parts.Page.Field;

    private static bool IsUpright => Screen.Width < Screen.Height;

    public static string ConvertHTMLFormatToCharacterDisplayJSON(string tagged) =>
        CustomDisplayCharacterList.FromTaggedText(tagged).ConvertToJSON();

    public virtual NotepadBoxData GetCurrentData() => DataWith(Display.SaveCustomText(), Display.currentTags);

    public string ConvertToJSON() => GetCurrentData().ConvertToJSON();

    /// <summary>Complete when it returns: the view may be stored again in this very frame.</summary>
    public virtual void LoadNotepadData(NotepadBoxData data)
    {
        (Owner.Rect.Size, Owner.Rect.AnchoredPosition) = (new(data.rectSizeX, data.rectSizeY), new(data.rectPosX, data.rectPosY));
        // A record made in an upright window and loaded in a wide one, or the reverse, holds a
        // size and place for the other shape, so it takes the same way as a live rotation.
        if (data.lengthGreaterThanWidth != IsUpright)
        {
            UpdateFromRotation(false);
        }

        KeepOnScreen();
        if (data.lengthGreaterThanWidth != IsUpright || RoomForBody.WasArrangedInAnotherShape)
        {
            ComeInWhole();
        }

        LoadCustomText(data.inputTextJSON);
        // Stored bold and italic are taken as off where HasBoldAndItalic is false.
        SetBoldFromLoad(data.isBold && HasBoldAndItalic);
        SetItalicFromLoad(data.isItalic && HasBoldAndItalic);
        ParseColor(data.currentColor);
        ParseFontSize(data.currentFontSize);
        UpdateColors(Theme.Current);
        // The steps below depend on the height of the text, so the new size and text are laid out
        // now.
        Owner.Rect.LayOutNow();
        if (IsUpright && !data.lengthGreaterThanWidth)
        {
            ShrinkToText();
            LeaveRoomForBody(false);
        }
        else if (UniversalAppMaster.IsIPhone() && !IsUpright && RoomForBody.WasArrangedInAnotherShape
            && InfoBoxPositioner.instance is { } infoBox)
        {
            StandBesideInfoBox(infoBox);
        }

        // Comes last, because the shrinking or moving above can change how far the page scrolls.
        SetCustomTextFieldToBottom();
    }

    /// <param name="text">A character list, or the tagged text of an older note.</param>
    public virtual void LoadCustomText(string text) =>
        Display.LoadCustomText(CustomDisplayCharacterList.CreateFromJSON(text)
            ?? CustomDisplayCharacterList.FromTaggedText(text));

    public bool IsTextEmpty() => Field.Text == "";

    public bool IsScrollBarOn() => parts.Page.View.Range.Y > 0;

    public void SetCustomTextFieldToBottom() => parts.Page.ScrollToBottom();

    public virtual void ReactToTyping()
    {
        ClosePickers();
        ViewNavigationController.NoteAnnotation();
    }

    public void FocusAndSaveFromFormatChange()
    {
        // A press on a format button takes the caret out of the text, so it is put back.
        // NotepadManager also calls this for a new note, which is thus noted before anything is
        // typed.
        Field.BeginEditing();
        ViewNavigationController.NoteAnnotation();
    }

    public void CloseNotepadButton()
    {
        Report("X button");
        if (IsTextEmpty())
        {
            CloseNotepad();
        }
        else
        {
            // The popup gives the caret back if the note stays.
            Field.BeginEditing();
            OrvalisPopupManager.instance.OpenNotepadClosingViewOptionsPopupWindow(this);
        }
    }

    public void CloseNotepad()
    {
        // The manager takes the box off its list and updates the view's data before the object
        // goes. Without a manager the box is only destroyed.
        NotepadManager.instance?.RemoveNotepadBox(this);
        Owner.Destroy();
    }

    protected static void Report(string action, string? label = null) =>
        KestruneAnalyticsWrapper.doEventHit("Notepad", action, label);

    /// <summary>
    /// The size and place held in unfolded win over the present ones, so a folded note is not
    /// stored as it stands at the edge. IsUpright goes with them, so that loading can tell whether
    /// they suit the window.
    /// </summary>
    protected NotepadBoxData DataWith(string text, CustomTextEditTags style) =>
        new(unfolded?.Size ?? Owner.Rect.Size, unfolded?.Place ?? Place, IsUpright, text, style);

    protected override void OnCreate()
    {
        // Forcing the state skips the easing: both rows of choices are closed at once.
        ForceState(new NotepadBoxStandardState(this));
        parts.Close.OnClick(CloseNotepadButton);
        parts.Bold.OnClick(BoldButton);
        parts.Italic.OnClick(ItalicButton);
        parts.ColorPicker.OnClick(ColorPickerButton);
        parts.SizePicker.OnClick(SizePickerButton);
        parts.Colors.ForEach(choice => choice.Button.OnClick(() => TextColorButton(choice)));
        parts.FontSizes.ForEach(choice => choice.Button.OnClick(() => FontSizeButton(choice)));
        parts.Drag.onDragFinish += UpdateAfterPositionChange;
        parts.Resize.onResizeFinish += UpdateAfterCornerResize;
        // NotepadManager compares this with the current frame, to tell whether an Escape has only
        // just ended the typing.
        Field.EditEnded += _ => EditEndedInFrame = Clock.FrameCount;
        // The browser box has no display, so neither event is connected there; it listens to the
        // field itself.
        textInputDisplay?.typedTextEvent += ReactToTyping;
        textInputDisplay?.RanFull += SayThatItIsFull;

        // These publishers can outlive the box. A handler added here must also be taken off in
        // OnDestroy, or it would be called on a destroyed note.
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        OrientationManager.Instance.onOrientationChange += LeaveRoomForBody;
        LocalizationManager.instance.languageChangeEvent += LanguageChange;
        Theme.Changed += UpdateColors;
        Controls.OnToggleBoldCallback += BoldByKey;
        Controls.OnToggleItalicsCallback += ItalicByKey;
        parts.ColorPicker.GetDot().Color = defaultColor;
        UpdateColors(Theme.Current);
    }

    protected override void OnFirstFrame() => LanguageChange();

    protected override void OnDestroy()
    {
        OrientationManager.Instance.onOrientationChange -= UpdateFromRotation;
        OrientationManager.Instance.onOrientationChange -= LeaveRoomForBody;
        LocalizationManager.instance?.languageChangeEvent -= LanguageChange;
        Theme.Changed -= UpdateColors;
        Controls.OnToggleBoldCallback -= BoldByKey;
        Controls.OnToggleItalicsCallback -= ItalicByKey;
    }

    private static void SayThatItIsFull()
    {
        if (SlidingAlertManager.instance is { } alerts)
        {
            alerts.StartRoutine(alerts.GenericAlertFromBottomRight("note_is_full", "alert_red"));
        }
    }

    private static void StoreView() => ViewNavigationController.UpdateViewNavigatorData();
}
