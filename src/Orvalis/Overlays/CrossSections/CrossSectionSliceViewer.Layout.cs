/*
 * Builds the slice panel and the tab that opens it, and keeps both fitted to the window. When the
 * window's size or the left inset changes, OnUpdate ends any slide, opens or shuts the panel to
 * suit the new shape, and then sets sizes and drag limits anew. The 3D view takes what the panel
 * leaves free, recomputed after each update from the panel's position, so it follows slides and
 * drags alike. Layout is in scaled canvas units, while screen rectangles are in pixels and are
 * divided by the scale factor before the two are mixed.
 */
using Orvalis.Accounts;
using Orvalis.InfoPanel;
using Orvalis.Input;

namespace Orvalis.Overlays;

// What the panel is made of, where it stands, and how it slides.
public sealed partial class CrossSectionSliceViewer
{
    public const string TemplatePath = "universal_assets/prefabs/CanvasPrefabs/Shared/CrossSectionSliceViewer";

    private const float TopHeight = 120, BottomHeight = 96, ScanBoxSize = 96, SlideSeconds = 0.5f;

    /// <summary>The 3D view reaches this far under the panel, so that no gap opens while it slides.</summary>
    private const float Overlap = 17;

    private CanvasRect scanBox = null!;
    private SceneObject sliceParent = null!;
    private SceneObject topArea = null!, bottomArea = null!, closeArrow = null!;
    private Text sliceName = null!;
    private bool scanBoxOnscreen;

    /// <summary>Shut because the window became upright, and not by hand.</summary>
    private bool hasGivenWay;

    /// <summary>
    /// The window size and left inset of the last layout. It starts at zero, so the first update
    /// lays everything out.
    /// </summary>
    private (Vector2 Screen, float Left) laidOutFor;

    public CanvasRect collapsablePanel { get; private set; } = null!;

    public Text topTitle { get; private set; } = null!;

    public AnimatedButton ctAnimatedButton { get; private set; } = null!;

    public AnimatedButton cadaverAnimatedButton { get; private set; } = null!;

    public AnimatedButton pinsButton { get; private set; } = null!;

    /// <summary>What opens the panel, while that is shut.</summary>
    internal Rect? Tab => scanBoxOnscreen ? scanBox.ScreenRect : null;

    /// <summary>In an upright window the open panel lies over the scene: where it comes to rest, in pixels.</summary>
    internal Rect? PlaceOverScene =>
        Owner.IsActive && viewerOpen && !OrientationManager.IsLandscape
            ? collapsablePanel.ScreenRect with { X = SafeLeft * ScalingManager.ScaleFactor } : null;

    internal SceneObject[] Buttons => [scanBox.Owner, closeArrow, bottomArea];

    private static float SafeLeft => UniversalAppMaster.IsIPhone() ? SetCanvasBounds.instance.Left() : 0;

    private ClipPlayer anim => Owner.GetOrAdd<ClipPlayer>();

    private DragManager Drag => collapsablePanel.Owner.Require<DragManager>();

    private float PanelX
    {
        get => collapsablePanel.AnchoredPosition.X;
        set => collapsablePanel.AnchoredPosition = collapsablePanel.AnchoredPosition with { X = value };
    }

    /// <summary>
    /// The leftmost place the panel may take. Open and 500 wide with no inset, it stops at -404, so
    /// that 96 units stay in reach; shut, it goes to -500, wholly out of sight. As it depends on
    /// viewerOpen, it must be read after the panel's state has changed.
    /// </summary>
    private float LeastX => viewerOpen ? SafeLeft + ScanBoxSize - collapsablePanel.Width : -collapsablePanel.Width;

    public static SceneObject Template() =>
        new SceneObject("Slice Viewer").Rect.Stretch().Owner.Add<CrossSectionSliceViewer>(viewer => viewer.Build()).Owner;

    public void PlayExpandAnimation() => StartRoutine(Slide(isOpening: true));

    public void PlayCollapseAnimation()
    {
        Log.Info("CrossSectionSliceViewer - PlayCollapseAnimation()");
        StartRoutine(Slide(isOpening: false));
    }

    public void UpdateFromRotation()
    {
        laidOutFor = (Screen.Size, SafeLeft);
        (float width, float height) = (ScalingManager.ScaledScreenWidth, ScalingManager.ScaledScreenHeight);
        bool isPhone = UniversalAppMaster.IsIPhone(), isLandscape = OrientationManager.IsLandscape;
        (float top, float bottom) = isPhone && isLandscape ? (0, 0) : (InfoBoxMargins.Top, InfoBoxMargins.Bottom);
        // Must be read before the size and limits below change: a panel at its old leftmost place
        // is moved to the new one, any other keeps its x.
        bool wasAtLeast = PanelX <= Drag.minXPoint;

        // A window may be almost square, and must still leave room for the model.
        float tall = MathF.Min(width, height) - (isPhone ? 0 : top + bottom);
        // Makes the stage between the two bars about square, with the inset added to the width. In
        // a landscape window of 1200 units with tall at 800, 800 - 120 - 96 gives 584, which the
        // 46 percent cap cuts to 552.
        float wide = MathF.Min(tall - TopHeight - BottomHeight + SafeLeft, isLandscape ? width * 0.46f : width);
        collapsablePanel.Size = new Vector2(wide, tall);
        (Drag.minXPoint, Drag.maxXPoint) = (LeastX, width - wide);
        (Drag.minYPoint, Drag.maxYPoint) = (bottom, top);
        bottomArea.Require<RowLayout>().Padding = new Edges(Space.Tight) with { Left = Space.Tight + (int)SafeLeft };
        scanBox.AnchoredPosition = new Vector2(scanBoxOnscreen ? SafeLeft : -ScanBoxSize, bottom);
        Drag.CorrectPosition(wasAtLeast ? LeastX : PanelX, collapsablePanel.AnchoredPosition.Y);
        UpdateViewport();
        SlidingAlertManager.instance?.RemoveSliceViewerLandscapeAlert();
    }

    protected override void OnUpdate()
    {
        if (laidOutFor != (Screen.Size, SafeLeft))
        {
            // The running curve aims at an x worked out for the old window, so it has to end
            // before the new layout.
            anim.Finish();
            FollowShapeOfWindow();
            UpdateFromRotation();
        }

        KeepArrowInReach();
        KeepArrowBesideInfoBox();
    }

    protected override void OnAfterUpdate() => UpdateViewport();

    // What stood beside the slice would lie over it in an upright window. A phone has the slice above.
    private void FollowShapeOfWindow()
    {
        bool isLandscape = OrientationManager.IsLandscape;
        // Turning upright shuts only an open panel whose last window was wider than tall; turning
        // back reopens only one that was shut this way. This must run before UpdateFromRotation
        // overwrites laidOutFor.
        if (UniversalAppMaster.IsIPad() && (isLandscape ? hasGivenWay : viewerOpen && laidOutFor.Screen.X > laidOutFor.Screen.Y))
        {
            hasGivenWay = !isLandscape;
            SetOpen(isLandscape);
            // Exactly the old limit, so that UpdateFromRotation finds the panel at its leftmost
            // and carries it on to the new LeastX.
            PanelX = isLandscape ? 0 : Drag.minXPoint;
        }
    }

    // In an upright window the panel can be pushed up, where the info box would cover the arrow that closes it.
    private void KeepArrowInReach()
    {
        // UpdateFromRotation has already set the limit that holds in landscape.
        if (OrientationManager.IsLandscape)
        {
            return;
        }

        float above = InfoBoxMargins.Top;
        if (InfoBoxPositioner.instance is { IsOnScreen: true, tab.ScreenRect: var box } && collapsablePanel.ScreenRect.Max.X > box.X)
        {
            float room = ScalingManager.ScaledScreenHeight - Drag.minYPoint - collapsablePanel.Height;
            // The limit is a distance from the window's top. With a margin of 60 and room for 220,
            // a box reaching 150 down gives 150, and one reaching 300 down gives 220, so the panel
            // still fits above its lower limit. The inner Max keeps the bounds in order when room
            // is smaller than the margin, as Math.Clamp throws otherwise.
            above = Math.Clamp((Screen.Height - box.Y) / ScalingManager.ScaleFactor, above, Math.Max(above, room));
        }

        // Corrects the position only when the limit changes, not in each frame.
        if (Drag.maxYPoint != above)
        {
            Drag.maxYPoint = above;
            Drag.CorrectPosition();
        }
    }

    // Where the panel cannot get out of the way of the info box, the arrow does.
    private void KeepArrowBesideInfoBox()
    {
        Rect head = topArea.Rect.ScreenRect;
        float covered = InfoBoxPositioner.instance is { IsOnScreen: true, tab.ScreenRect: var box } && box.Overlaps(head)
            ? (head.Max.X - box.X) / ScalingManager.ScaleFactor
            : 0;
        // Set in each frame, so the arrow returns once the box is gone. A head ending at pixel 800
        // and a box from 740 at scale 2 add 30 units.
        topArea.Require<RowLayout>().Padding = new Edges(Space.Large, 0) with { Right = Space.Large + covered };
    }

    private void Build()
    {
        AnimatedButton tab = Owner.IconButton("Scan Box Icon", "tab_sections", Sizes.Icon, ButtonLook.Coloured)
            .Rounded(new CornerRadii(0, Sizes.PanelRadius, 0, 0)).OnClick(PlayExpandAnimation);
        scanBox = tab.Owner.Rect.Place(Vector2.Zero, new Vector2(-ScanBoxSize, 0), new Vector2(ScanBoxSize));

        SceneObject panel = Owner.Column("CollapsablePanel");
        collapsablePanel = panel.Rect.Place(Vector2.Zero, Vector2.Zero, Vector2.One);
        panel.Fill(Tone.PanelSpecial);
        panel.Add(new DragManager { downBased = true });

        topArea = panel.Row("Top Area", Space.Small, new Edges(Space.Large, 0)).Sized(height: TopHeight);
        // As wide as the arrow at the other end, which keeps the titles centred; a phone spends no
        // width on it.
        topArea.Box("Room").Sized(width: UniversalAppMaster.IsIPhone() ? 0 : Sizes.Pressable);
        SceneObject titles = topArea.Column("Titles").ShareWidth();
        sliceName = titles.Words("Name", TextStyle.PanelTitle.Centred);
        topTitle = titles.Words("Face", TextStyle.Body.OneLine.Centred, Tone.Ink);
        closeArrow = topArea.IconButton("Close", "back").Sized(Sizes.Pressable, Sizes.Pressable).OnClick(PlayCollapseAnimation).Owner;

        // Scans are read on black, whatever the theme.
        SceneObject stage = panel.Box("Stage").Grow(height: 1);
        stage.Add(new Image { Color = Color.Black });
        sliceParent = stage.Box("Slice").Rect.Stretch(Space.Small, Space.Small, Space.Small, Space.Huge).Owner;
        stage.Label("section_simulated", TextStyle.Caption, "infobox_icons").Owner.AlongBottom(Space.Huge);

        bottomArea = panel.FilledRow("Bottom Area", Space.Tight, new Edges(Space.Tight)).Sized(height: BottomHeight);
        AnimatedButton Choice(string name, string textID, Action press) =>
            bottomArea.TextButton(name, textID, look: ButtonLook.Plain).ShareWidth().AsSwitch().OnClick(press);
        ctAnimatedButton = Choice("Scan", "ct_scan", CTScanButton);
        cadaverAnimatedButton = Choice("Photograph", "label_cadaver_image", CadaverButton);
        bottomArea.Divider();
        if (!UniversalAppMaster.IsIPhone())
        {
            pinsButton = Choice("Pins", "label_pins", TogglePinButtons);
            return;
        }

        pinsButton = bottomArea.IconButton("Pins", "pins", Sizes.SmallIcon, ButtonLook.Plain)
            .Sized(Sizes.Pressable, BottomHeight - 2 * Space.Tight).AsSwitch().OnClick(TogglePinButtons);

        // A phone has its back and forward buttons in the upper left corner, where they would cover titles or pins.
        stage.SiblingIndex = 0;
        sliceParent.Rect.Stretch(Space.Small, Sizes.HeaderHeight, Space.Small, Space.Huge);
    }

    /// <summary>
    /// Tab and panel share one player, and clearing it drops whatever curve was running.
    /// </summary>
    private void SlideTo(CanvasRect rect, float x)
    {
        anim.Clear();
        anim.SetCurve(rect, CanvasProperties.AnchoredX,
            new Curve(new CurveKey(0, rect.AnchoredPosition.X), new CurveKey(SlideSeconds, x, InSlope: 6, OutSlope: 100)));
        anim.Play();
    }

    private void SlideScanBoxIn()
    {
        if (!scanBoxOnscreen)
        {
            scanBoxOnscreen = true;
            SlideTo(scanBox, SafeLeft);
        }
    }

    private void PutScanBoxOut()
    {
        anim.Stop();
        scanBoxOnscreen = false;
        scanBox.AnchoredPosition = scanBox.AnchoredPosition with { X = -ScanBoxSize };
    }

    private IEnumerator Slide(bool isOpening)
    {
        // Starting at once would clear the other slide and leave its rectangle halfway.
        while (anim.IsPlaying)
        {
            yield return null;
        }

        // Opened or shut on request, the panel is no longer reopened by a mere turn of the window.
        hasGivenWay = false;
        SetOpen(isOpening);
        Drag.minXPoint = LeastX;
        SlideTo(collapsablePanel, isOpening ? 0 : LeastX);
        if (isOpening && Screen.Width < Screen.Height)
        {
            SlidingAlertManager.instance.StartRoutine(
                SlidingAlertManager.instance.CrossSectionSliceViewerBetterInLandscapeAlert());
        }
    }

    private void UpdateViewport()
    {
        // A thumbnail is cut from the middle of the window, where half a scan would meet half a slice.
        bool isShown = !ShareableContentManager.instance.IsTakingScreenshot;
        // Only made transparent, so the panel keeps its state and place through the screenshot.
        Owner.GetOrAdd<CanvasGroup>().Alpha = isShown ? 1 : 0;

        float width = ScalingManager.ScaledScreenWidth;
        bool narrows = isShown && CrossSectionController.instance is not null && OrientationManager.IsLandscape;
        // The share of the window's width where the 3D view begins. A panel 552 wide at x 0 in a
        // window of 1200 gives 535 / 1200, about 0.45; shut at -552 it gives -17, which is clamped
        // to 0, the full window.
        SetViewport(narrows ? Maths.Clamp(PanelX + collapsablePanel.Width - Overlap, 0, width) / width : 0);
    }

    private void SetViewport(float x)
    {
        // Called after each update, so cameras and tags are touched only when the edge has moved.
        // Both cameras get the same rectangle, or their pictures would not line up.
        if (ObjectInspectionCamera.instance is { } orbit && orbit.mainCamera.Viewport.X != x)
        {
            orbit.mainCamera.Viewport = orbit.glassBodyCamera.Viewport = new Rect(x, 0, 1 - x, 1);
            StructureTagManager.instance?.UpdateAllTags();
        }
    }
}
