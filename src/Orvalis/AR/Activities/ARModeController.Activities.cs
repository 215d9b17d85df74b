/*
 * Puts arrows above the known cards that the camera sees, and swaps the body for a card's view
 * when its arrow is tapped. Each frame FollowCards moves the arrows and FollowTap looks for a tap,
 * which goes through WaitToCheckBodyClick and OpenLabActivity to ChangeActivity. That routine
 * sinks the view now open, loads the new one and raises it, while a culling cube hides what is
 * below the table. LeaveLabActivity undoes this when another view comes, and EndLabActivities
 * clears everything when AR mode ends.
 */
using Orvalis.Anatomy;
using Orvalis.Overlays;
using Orvalis.Views;
using Stage.Tracking;

namespace Orvalis.AR;

// The arrows above the cards, and the views that rise out of the table when one is pressed.
public sealed partial class ARModeController
{
    private const float labActivityAnimateOutTime = 0.5f, CubeSide = 6;

    /// <summary>In pixels. A press that has gone further was a drag.</summary>
    private const float TapSlack = 12;

    private static readonly Shader Hiding = new("Culling Cube") { OnlyHides = true };

    private readonly Dictionary<string, ARArrowObject> arrows = [];

    /// <summary>By name, where each card was last seen.</summary>
    private readonly Dictionary<string, Vector3> cardPlaces = [];

    private Dictionary<int, string> cardNames = [];
    /// <summary>
    /// The first is true only while ChangeActivity loads its own view; the second tells
    /// ReturnToOwnPlace that the body has to be moved off a card.
    /// </summary>
    private bool m_preserveLabActivity, standsOnCard;
    private Vector2? pressedAt;
    private SceneObject? cullingCube;
    private Routine? labAnimation;

    /// <summary>The name of the card whose view is open; empty for none.</summary>
    public string currentLabActivity { get; private set; } = "";

    /// <summary>By the names of their cards.</summary>
    public IReadOnlyDictionary<string, ARArrowObject> arrowButtons => arrows;

    public bool IsOpeningLabActivity => labAnimation is { IsRunning: true };

    /// <summary>
    /// While landmarks are active only a selected landmark counts; otherwise either a filled
    /// selection or a last selected object will do.
    /// </summary>
    private static bool HasSelection => GenericLandmarkManager.instance is { m_isActive: true } landmarks
        ? landmarks.HasSelectedLandmark()
        : SelectionFunctions.instance is { SelectedObjects.Count: > 0 } or { LastSelectedObject: not null };

    /// <summary>
    /// The point on the table under the body, with the user's own shifts included. Glide shrinks
    /// and grows the body about it.
    /// </summary>
    private Vector3 Spot => lastBottomPosition + totalManualTranslation;

    /// <summary>
    /// While the body is invisible its camera draws nothing but ARLayer, so arrows must lie there
    /// to be seen during the search and repositioning.
    /// </summary>
    private int ArrowLayer => noPlanesFoundYet || repositionModeOn ? Layers.ARLayer : Layers.Default;

    /// <summary>
    /// Does nothing when AR mode is off or another card is still opening; a card without a view
    /// only leaves a warning.
    /// </summary>
    public void OpenLabActivity(string lab, Vector3 anchorPosition)
    {
        if (Views.GetViewByID(ViewOf(lab)) is not { } view)
        {
            Log.Warning($"The card \"{lab}\" names no view.");
        }
        else if (arModeOn && !IsOpeningLabActivity)
        {
            Log.Info("Open lab activity: " + lab);
            labAnimation = StartRoutine(ChangeActivity(lab, view, anchorPosition));
        }
    }

    /// <summary>
    /// A key without an arrow is ignored, so the end of a fade and the other callers need not know
    /// who removed it first.
    /// </summary>
    public void RemoveArrow(string key)
    {
        if (arrows.Remove(key, out ARArrowObject? arrow))
        {
            arrow.Owner.Destroy();
        }
    }

    /// <summary>
    /// "a_duplicate" gives "a": both cards open the same view, yet each has its own name, place and
    /// arrow.
    /// </summary>
    private static string ViewOf(string card) => card.Replace(ARPrints.DuplicateMark, "");

    /// <summary>
    /// Has to run when a flag behind ArrowLayer changes, because arrows keep the layer they were
    /// built with.
    /// </summary>
    private void UpdateArrowLayers()
    {
        foreach (ARArrowObject arrow in arrows.Values)
        {
            arrow.Owner.SetLayerWithDescendants(ArrowLayer);
        }
    }

    private void FollowCards(RoomSession room)
    {
        foreach ((int code, Vector3 place) in room.Cards)
        {
            // A code that the card list does not name gets no arrow.
            if (!cardNames.TryGetValue(code, out string? name))
            {
                continue;
            }

            (cardPlaces[name], warningWaiting) = (arRoot.PointToWorld(place), false);
            // The open card's place is still noted above, but its arrow is rising or gone and must
            // be neither moved nor built again.
            if (name == currentLabActivity)
            {
                continue;
            }

            if (!arrows.TryGetValue(name, out ARArrowObject? arrow))
            {
                arrows[name] = arrow = ARArrowObject.Build(Owner, name, ArrowLayer);
            }

            arrow.Owner.Position = cardPlaces[name];
        }

        // Without tracking the places mean nothing, so arrows hide; a selected one stays, since
        // hiding would end the fade that removes it.
        foreach (ARArrowObject arrow in arrows.Values)
        {
            arrow.Owner.SetActive(room.IsTracking || arrow.isSelected);
        }

        FollowTap();
    }

    // A tap that finds something selected afterwards fell on the body, which stands before the arrow, and opens nothing.
    private void FollowTap()
    {
        if (InputState.WentDown(MouseButton.Left) || InputState.Touches is [{ Phase: TouchPhase.Began }, ..])
        {
            pressedAt = ScenePress.Began;
        }

        if (ScenePress.Ended is { } point && pressedAt is { } start && Vector2.Distance(start, point) < TapSlack)
        {
            pressedAt = null;
            Ray ray = arCamera.arCam.ScreenPointToRay(point);
            // Where several arrows are within reach, the one closest to the ray wins, not the one
            // closest to the camera.
            if (arrows.Values.Where(arrow => arrow.IsHitBy(ray)).MinBy(arrow => arrow.DistanceFrom(ray)) is { } hit)
            {
                StartRoutine(WaitToCheckBodyClick(hit));
            }
        }
    }

    private IEnumerator WaitToCheckBodyClick(ARArrowObject arrow)
    {
        yield return Wait.EndOfFrame;
        // The arrow may have been destroyed while this waited for the end of the frame.
        if (!HasSelection && arrow.IsPresent())
        {
            OpenLabActivity(arrow.labActivityName, arrow.Owner.Position);
        }
    }

    private IEnumerator ChangeActivity(string lab, QuickviewJSON view, Vector3 anchorPosition)
    {
        bool isFirst = currentLabActivity == "";
        if (!isFirst)
        {
            // The cube must be there before the old body sinks, or it would be seen below the
            // table.
            CreateCullingCube(Spot);
            yield return Glide(rises: false, currentLabActivityAnimationDist, labActivityAnimateOutTime);
        }

        MakeBodyInvisible();
        // From here on FollowCards leaves this card's arrow alone, so that its rise is not
        // overwritten.
        currentLabActivity = lab;
        EndSearch();
        DeactivatePositioningMode(fromLabActivity: true);
        ARScanningImage.instance?.Owner.Destroy();
        CreateCullingCube(anchorPosition);

        // LeaveLabActivity listens for new views and would otherwise stop this very routine and
        // clear the name just set.
        m_preserveLabActivity = true;
        yield return Wait.Settled(Views.StartRoutine(Views.LaunchQuickviewAsync(view)));
        m_preserveLabActivity = false;

        float rise = GetTargetConfig() is { overrideValues: true } ? currentLabActivityAnimationDist : LeastRise;
        // Must come before the glide, which takes the pose it finds as the one to end in.
        StandOnCard(anchorPosition);
        MakeBodyVisible();
        // The arrow rises by the same distance as the body. It may be missing, as when the card's
        // arrow was removed before.
        arrows.GetValueOrDefault(lab)?.SetSelected(true, rise);
        bodyHasBeenPlaced = true;
        ARButtonsControl.instance?.UpdateButtons();
        DismissAlert();
        if (isFirst)
        {
            OrvalisPopupManager.instance.OpenARAdjustModelPopupWindow();
        }

        yield return Glide(rises: true, rise, currentLabActivityAnimationTime);
        DeleteCullingCube();
    }

    // The view comes at its own size: the scaling of the one before means nothing for it.
    private void StandOnCard(Vector3 place)
    {
        ZeroTotals();
        // A tenth of a unit further from the camera than the card; dropping Y keeps the shift
        // level with the table.
        MoveBodyToNewBottomPosition(place + 0.1f * (arCamera.Owner.Forward with { Y = 0 }).Normalized());
        standsOnCard = true;
    }

    // Back and forward must not leave a view on the card of another.
    private void ReturnToOwnPlace()
    {
        if (!arModeOn || !bodyHasBeenPlaced || ViewNavigationController.instance is not { IsReopeningView: true })
        {
            return;
        }

        string? view = Views.GetCurrentRootView()?.GetViewID();
        // Of two cards with the same view the first one found is taken. Without a root view no
        // card matches, and the body goes back to its own spot.
        if (cardPlaces.Keys.FirstOrDefault(name => ViewOf(name) == view) is { } card)
        {
            currentLabActivity = card;
            RemoveArrow(card);
            StandOnCard(cardPlaces[card]);
        }
        else if (standsOnCard)
        {
            standsOnCard = false;
            MoveBodyToNewBottomPosition(chosenSpot ?? arRoot.Position);
        }
    }

    /// <summary>Between the pose that the body has now and a tenth of its size at that depth below the table.</summary>
    private IEnumerator Glide(bool rises, float depth, float seconds)
    {
        (Vector3 spot, Vector3 position, Vector3 scale) = (Spot, fullBody.Position, fullBody.LocalScale);
        // It has no end condition, because the frame with a share of exactly 1 must still be
        // applied before the routine ends.
        for (float elapsed = 0; ; elapsed += Clock.FrameTime)
        {
            // Zero seconds give a share of 1 at once, without a division by zero.
            float share = elapsed < seconds ? elapsed / seconds : 1, sunk = rises ? 1 - share : share;
            float size = float.Lerp(1, minScaleModifier, sunk);
            fullBody.LocalScale = size * scale;
            // The offset from the spot shrinks along with the body, so it scales about the table
            // point. With a tenth as the least size, halfway means 0.55 of size and offset, at
            // half the depth.
            fullBody.Position = Vector3.Lerp(spot, position, size) - sunk * depth * Vector3.UnitY;
            if (share == 1)
            {
                yield break;
            }

            yield return null;
        }
    }

    /// <summary>It hides whatever is still below the table.</summary>
    private void CreateCullingCube(Vector3 top)
    {
        DeleteCullingCube();
        // The cube's centre lies 3.002 below the point, so its upper side is 0.002 under the table
        // and does not coincide with it.
        cullingCube = new SceneObject("CullingCube", Owner) { Position = top - (CubeSide / 2 + 0.002f) * Vector3.UnitY };
        cullingCube.Add(new MeshRenderer { Mesh = Mesh.Box(new Vector3(CubeSide)), SharedMaterial = new Material(Hiding) });
    }

    private void DeleteCullingCube()
    {
        cullingCube?.Destroy();
        cullingCube = null;
    }

    private void LeaveLabActivity()
    {
        if (!m_preserveLabActivity)
        {
            // Stopped midway, ChangeActivity no longer reaches its own removal of the cube, so
            // that is done here.
            labAnimation?.Stop();
            DeleteCullingCube();
            // Only the scaling made for a card's view is dropped. The name must be read before the
            // next line clears it.
            totalManualScale = currentLabActivity == "" ? totalManualScale : 0;
            currentLabActivity = "";
        }
    }

    /// <summary>
    /// The flag is cleared first, since LeaveLabActivity does nothing while it is set.
    /// </summary>
    private void EndLabActivities()
    {
        (m_preserveLabActivity, pressedAt, standsOnCard) = (false, null, false);
        cardPlaces.Clear();
        LeaveLabActivity();
        // The keys are copied because RemoveArrow changes the dictionary.
        arrows.Keys.ToList().ForEach(RemoveArrow);
    }
}
