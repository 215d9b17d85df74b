namespace Orvalis.UI;

/// <summary>Owns the popup windows that are open, and gives the keyboard to the one in front.</summary>
public class PopupManager : Component
{
    private bool isHandingOver;

    /// <summary>In opening order. A window stays here until it has slid out.</summary>
    public List<PopupWindow> activePopupWindows { get; } = [];

    public List<PopupID> openPopupIDs { get; } = [];

    public Func<SceneObject> popupWindow { get; set; } = PopupWindowTemplate.Build;

    /// <summary>The window that takes input: the latest one that is on screen and not on its way out.</summary>
    public PopupWindow? FrontWindow => activePopupWindows.FindLast(window => window is { IsRunning: true, IsClosing: false });

    /// <summary>Whether a window is on screen, so that no input may reach what lies behind it.</summary>
    public bool IsCoveringScreen => activePopupWindows.Exists(window => window.IsRunning);

    /// <summary>Shows the manager too, which may have been switched off with its last window.</summary>
    public virtual PopupWindow AddNewPopupWindow()
    {
        Owner.SetActive(true);
        PopupWindow window = Templates.Instantiate(popupWindow, Owner).Require<PopupWindow>();
        window.veil.Alpha = isHandingOver ? 1 : 0;
        activePopupWindows.Add(window);
        return window;
    }

    /// <summary>Does not ask whether one of that kind is open already.</summary>
    public PopupWindow CreatePopupWindowWithID(PopupID id)
    {
        PopupWindow window = AddNewPopupWindow();
        openPopupIDs.Add(window.setPopupID(id));
        return window;
    }

    public void RemovePopupWindow(PopupWindow window)
    {
        if (activePopupWindows.Remove(window))
        {
            openPopupIDs.Remove(window.getPopupID());
        }
    }

    public bool IsOpen() => Owner.IsActive;

    public bool IsOpen(PopupID pId) => IsOpen() && openPopupIDs.Contains(pId);

    public bool HasActivePopups() => activePopupWindows.Count > 0;

    public PopupWindow? GetLatestPopupWindow() => activePopupWindows.LastOrDefault();

    /// <summary>Windows without a cancel action stay.</summary>
    public void CancelAll() => Array.ForEach([.. activePopupWindows], window => window.Cancel());

    public void CloseAll() => Array.ForEach([.. activePopupWindows], window => window.Close());

    /// <summary>Closes the oldest window of that kind.</summary>
    public void CloseWindow(PopupID pId, bool forceClose = false) =>
        activePopupWindows.Find(window => window.getPopupID() == pId)?.Close(forceClose);

    /// <summary>Runs <paramref name="openEvent"/> once the window is gone, so the next popup may be of the same kind.</summary>
    public IEnumerator CloseAndOpenWindow(PopupWindow popupWindow, bool forceClose = false, Action? openEvent = null)
    {
        // The veil passes from one window to the next, or the screen would flash between the steps of a form.
        popupWindow.KeepsVeil = openEvent is not null;
        popupWindow.Close(forceClose);

        // Whoever knows the form types on, though the next field is not there yet.
        InputState.StartTextInput(popupWindow.windowObjRect.ScreenRect);
        string typedMeanwhile = "";
        while (popupWindow.IsSliding)
        {
            yield return null;
            typedMeanwhile += InputState.TypedText;
        }

        InputState.StopTextInput();
        popupWindow.DestroyPopupWindow();

        isHandingOver = true;
        try
        {
            openEvent?.Invoke();
        }
        finally
        {
            isHandingOver = false;
        }

        if (typedMeanwhile.Length > 0 && FrontWindow?.activeInputField.OrNull() is { } field)
        {
            field.Text += typedMeanwhile;
            field.MoveCaretToEnd();
        }
    }
}
