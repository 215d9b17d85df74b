/*
 * Holds the values that describe a view to other devices: its content, pan, rotation, zoom,
 * animation and history. They are immutable and compare by value. HistoryActionStruct alone does
 * some work, turning its whole-number flags into the optional ones of a HistoryAction.
 */
using Orvalis.Views;

namespace Orvalis.AR;

[Promised]
public enum OrvalisNetworkMode
{
    None,
    Presentation,
    Collaboration,
}

/// <summary>A step of the history. Each flag is 0 for no, 1 for yes, and anything else where the step leaves it alone.</summary>
public readonly record struct HistoryActionStruct(string actionID, int visible, int faded, int selected)
{
    public HistoryAction ToHistoryAction() =>
        new(actionID) { visible = FlagOf(visible), faded = FlagOf(faded), selected = FlagOf(selected) };

    /// <summary>
    /// 1 gives true and 0 gives false; 2 or -1 gives null, so an unexpected number changes nothing
    /// instead of counting as yes.
    /// </summary>
    private static bool? FlagOf(int value) => value is 0 or 1 ? value == 1 : null;
}

[Promised]
public readonly record struct ContentStruct(
    string viewType, string viewSystem, string viewID, string subview, string sceneOverride, string timelineOverride,
    string gender);

[Promised]
public readonly record struct PanStruct(Vector3 hostInitialPan, Vector3 hostManualPan);

[Promised]
public readonly record struct RotationStruct(
    Vector3 hostInitialRotation, Vector3 hostManualRotation, Vector3 hostSecondaryRotation, Vector3 objectCenterOverride);

[Promised]
public readonly record struct ZoomStruct(float hostInitialZoom, float hostManualZoom);

[Promised]
public readonly record struct AnimationStateStruct(bool isPlaying, float timePosition);
