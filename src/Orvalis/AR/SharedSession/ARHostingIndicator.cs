/*
 * Builds a bar along the top and two squares in the lower corners, and fits them to the phone's
 * safe area. The first frame subscribes to orientation changes, lays the parts out once and then
 * hides the whole frame.
 */
namespace Orvalis.AR;

/// <summary>
/// Frames the screen of whoever hosts a shared session. Nobody does, so it is not built at the start and stays hidden.
/// </summary>
public sealed class ARHostingIndicator : ComponentSingleton<ARHostingIndicator>
{
    private const float Thickness = 32;

    public required CanvasRect upperBar { get; init; }

    public required CanvasRect lowerLeft { get; init; }

    public required CanvasRect lowerRight { get; init; }

    public static SceneObject Template()
    {
        SceneObject frame = new SceneObject("ARHostingIndicator").Rect.Stretch().Owner;
        CanvasRect Corner(string name, Vector2 anchor) =>
            frame.Box(name).Fill("alert_blue").Rect.Place(anchor, default, new Vector2(Thickness));
        return frame.Add(new ARHostingIndicator
        {
            upperBar = frame.Box("Upper Bar").AlongTop(Thickness).Fill("alert_blue").Rect,
            lowerLeft = Corner("Lower Left", Vector2.Zero),
            lowerRight = Corner("Lower Right", Vector2.UnitX),
        }).Owner;
    }

    /// <summary>Nobody hosts, so it stays hidden.</summary>
    [Promised]
    public void ShowARHostingIndicator() { }

    public void HideARHostingIndicator() => Owner.SetActive(false);

    public void UpdateFromRotation(bool isLandscape)
    {
        // Only a phone takes the insets into account. Upright, with a top inset of 40, the bar
        // becomes 72 high and the corners rise by the bottom inset. On its side the bar stays at
        // 32 and the corners move inwards from left and right.
        SetCanvasBounds safe = SetCanvasBounds.instance;
        (bool isUpright, bool isOnItsSide) = UniversalAppMaster.IsIPhone() ? (!isLandscape, isLandscape) : (false, false);
        upperBar.Height = Thickness + (isUpright ? safe.Top() : 0);
        lowerLeft.AnchoredPosition = new Vector2(isOnItsSide ? safe.Left() : 0, isUpright ? safe.Bottom() : 0);
        lowerRight.AnchoredPosition = new Vector2(isOnItsSide ? -safe.Right() : 0, isUpright ? safe.Bottom() : 0);
    }

    protected override void OnFirstFrame()
    {
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        // The event reports later changes only, so the present orientation is applied by hand.
        UpdateFromRotation(OrientationManager.IsLandscape);
        HideARHostingIndicator();
    }

    /// <summary>
    /// Unsubscribes, since the manager would otherwise go on calling a destroyed component.
    /// </summary>
    protected override void OnDestroy() => OrientationManager.Instance.onOrientationChange -= UpdateFromRotation;
}
