using Orvalis.AR;
using Orvalis.Input;
using Orvalis.Overlays;

namespace Orvalis.Views;

/// <summary>
/// What playing a script does to where the body stands or lies. A "rotate" item lays it on the table of the lab. Without one it
/// stands up, unless it is lying there: only a launch leaves the lab.
/// </summary>
public readonly record struct ScriptPlacement
{
    /// <summary>An item with one of these anywhere in its text is left out while the body keeps its place in the room.</summary>
    private static readonly string[] PlacementWords =
    [
        TimelineScript.Rotate, TimelineScript.ARConfig, TimelineScript.ShowPins, TimelineScript.SelectPin,
        TimelineScript.SelectLandmark, "hidePins", "deselectPin",
    ];

    private readonly TimelineOptions options;
    private readonly Kind kind;
    private readonly bool liesDown;

    private ScriptPlacement(TimelineOptions options, Kind kind, bool liesDown) =>
        (this.options, this.kind, this.liesDown) = (options, kind, liesDown);

    private enum Kind
    {
        /// <summary>As the script says.</summary>
        Anew,

        /// <summary>In the room, on the side that the lab gives it, and as large as the script says.</summary>
        LyingInRoomAgain,

        /// <summary>In the room, the same state on the other body or with landmarks: nothing moves.</summary>
        Kept,
    }

    public bool EntersLab => liesDown && kind != Kind.Kept && !options.skipGALLoad;

    /// <summary>What an earlier script said of the body's place and size in the room no longer holds.</summary>
    public bool ForgetsPlaceInRoom => kind != Kind.Kept;

    public bool StandsUpFirst => kind == Kind.Anew && !options.ignoreARRotationChange
        && (liesDown || GrossAnatomyLabManager.instance is not { inGrossAnatomyLabMode: true });

    /// <param name="script">In long forms.</param>
    public static ScriptPlacement Of(string script, TimelineOptions options)
    {
        bool liesDown = script.Contains($"|{TimelineScript.Rotate}|");
        bool isInRoom = ARModeController.instance is { arModeOn: true };
        bool isLying = ObjectInspectionCamera.instance.GetParentRotation() != Vector3.Zero;
        Kind kind = (isInRoom, liesDown && !options.isGenderSwap) switch
        {
            (false, _) => Kind.Anew,
            (true, true) => isLying ? Kind.LyingInRoomAgain : Kind.Anew,
            _ => options.isGenderSwap || GenericLandmarkManager.instance.m_isActive ? Kind.Kept : Kind.Anew,
        };
        return new(options, kind, liesDown);
    }

    public bool LeavesOut(TimelineItem item) => kind switch
    {
        Kind.LyingInRoomAgain => item.Command == TimelineScript.Rotate,
        Kind.Kept => PlacementWords.Any(item.Body.Contains),
        _ => false,
    };
}
