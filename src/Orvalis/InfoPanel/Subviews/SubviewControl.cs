using Orvalis.Drawing;
using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>
/// A section for moving among subviews. It is open while a view on the current path names its kind of control, and acts on
/// the outermost such view.
/// </summary>
public abstract class SubviewControl<T> : InfoBoxSection<T>
    where T : SubviewControl<T>
{
    /// <summary>What a view's record calls this kind of control.</summary>
    public abstract string subviewType { get; }

    /// <summary>-1 while it tracks no view.</summary>
    public int m_trackedSubviewLayer { get; private set; } = -1;

    protected QuickviewJSON? activeQuickview => ViewManager.instance.GetSubviewAtLayer(m_trackedSubviewLayer);

    /// <summary>It goes on tracking its view while the drawing tools need the room.</summary>
    private bool IsWanted => m_trackedSubviewLayer >= 0 && !SelectedObjectInfoControl.GivesWayToDrawing
        && !(UniversalAppMaster.IsIPhone() && DrawManager.Instance.IsInEditMode());

    public override void DetermineActiveState(bool force = false)
    {
        ViewManager views = ViewManager.instance;
        if (views.GetCurrentRootView() is { } root && root.HasSubviews() && views.GetActiveSubviewSelectionInterfaces() is [])
        {
            Log.Once(LogLevel.Error, "You're launching a view that has subviews but doesn't have a subview selection interface");
        }

        m_trackedSubviewLayer =
            DrawManager.Instance.IsInPositionPlaneMode() ? -1 : views.GetSubviewSelectionQuickviewLayer(subviewType);
        if (activeQuickview?.HasSubviews() != true)
        {
            m_trackedSubviewLayer = -1;
        }

        UpdateFromStateChange();
        Enter(IsWanted ? new InfoBoxSectionState(this) : new InfoBoxSectionOffState(this), force, skipIfSame: !IsWanted);
    }

    /// <summary>While a cross section is on its way.</summary>
    public virtual void DisableButtons() { }

    public virtual void EnableButtons() { }

    /// <summary>Brings the content and the desired height up to date with the tracked view, which may be none.</summary>
    protected abstract void UpdateFromStateChange();

    protected override void OnCreate()
    {
        base.OnCreate();
        CrossSectionController.OnBeginAnimation += DisableButtons;
        CrossSectionController.OnEndAnimation += EnableButtons;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        CrossSectionController.OnBeginAnimation -= DisableButtons;
        CrossSectionController.OnEndAnimation -= EnableButtons;
    }
}
