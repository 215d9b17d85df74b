/*
 * Moves the slices and the stack as a whole by setting eased curves on one shared ClipPlayer, then
 * yielding until it stops. Going to a slice parts the others from it, turns the stack to the
 * wanted face and hides the others last; going back shows them all again before gathering them at
 * zero. Each routine clears the player before it sets curves, so a new movement starts from
 * wherever the last one left the objects.
 */
using Orvalis.Anatomy;

namespace Orvalis.Overlays;

// How the stack spreads, turns and comes together again.
public sealed partial class CrossSectionController
{
    private const float animateToFullBodyTime = 2, travelDistance = 0.3f, waitTimeAfterEnteringFullBody = 0.75f;
    private const float animateToSliceTime = 1, Stagger = 0.5f, RisePerSlice = 0.01f;

    /// <summary>
    /// One property for each quaternion component. Each write stores its component in turn and
    /// renormalizes the whole, so the owner has a valid rotation even while the four are eased
    /// apart.
    /// </summary>
    private static readonly AnimatedProperty<CrossSectionController>[] TurnComponents =
    [
        .. Enumerable.Range(0, 4).Select(index => new AnimatedProperty<CrossSectionController>(
            stack => stack.turn[index],
            (stack, value) =>
            {
                stack.turn[index] = value;
                stack.Owner.LocalRotation = Quaternion.Normalize(stack.turn);
            })),
    ];

    /// <summary>The rotation as the clip eases it, one component at a time and so not of unit length.</summary>
    private Quaternion turn = Quaternion.Identity;

    private ClipPlayer anim => Owner.GetOrAdd<ClipPlayer>();

    private SceneParent? Scene => Owner.GetInParents<SceneParent>();

    public static Quaternion GetTargetRotationForAxis(string axis, bool isFlipBottom) => axis switch
    {
        "x" => Rotations.FromEuler(-90, isFlipBottom ? 0 : 180, 0),
        "y" => Rotations.FromEuler(0, isFlipBottom ? -90 : 90, 0),
        "z" => Rotations.FromEuler(0, isFlipBottom ? 0 : 180, 0),
        _ => InvalidAxis(axis),
    };

    public static Quaternion GetFullBodyRotationForAxis(string axis, bool isFlipBottom) =>
        axis is "x" or "y" or "z" ? Quaternion.Identity : InvalidAxis(axis);

    /// <summary>How the slice has been turned since it showed that face.</summary>
    public Quaternion TurnSince(bool wasFlippedBottom) =>
        Owner.LocalRotation * Quaternion.Inverse(GetTargetRotationForAxis(ReadAxis(nameof(TurnSince)), wasFlippedBottom));

    /// <summary>
    /// Logs and still yields a rotation, so that a bad axis in a view does not break off the
    /// routine that asked.
    /// </summary>
    private static Quaternion InvalidAxis(string axis)
    {
        Log.Error("Invalid XS axis: " + axis);
        return Rotations.FromEuler(0, 180, 0);
    }

    private static string ReadAxis(string caller)
    {
        if (ViewSettings.HasField(ViewSettings.AXIS))
        {
            return ViewSettings.GetStringValue(ViewSettings.AXIS);
        }

        Log.Error($"{caller} - missing axis for view: {ViewID}");
        return "y";
    }

    /// <summary>Always from where it stands: the face that is to come need not be the one that shows.</summary>
    private void TurnTo(Quaternion target, float delay)
    {
        turn = Owner.LocalRotation;
        // A quaternion and its negative are the same rotation, but easing between opposite signs
        // takes the long way round. The margin matters for half turns: from -90 to 90 degrees
        // about y the dot product is 0, and rounding alone must not choose the direction.
        target = Quaternion.Dot(turn, target) < -0.01f ? -target : target;
        for (int i = 0; i < TurnComponents.Length; i++)
        {
            anim.SetCurve(this, TurnComponents[i], Curve.Ease(turn[i], target[i], animateToFullBodyTime, delay));
        }
    }

    private void Move(SceneObject slice, AnimatedProperty<SceneObject> along, float to, float delay) =>
        anim.SetCurve(slice, along, Curve.Ease(along.Read(slice), to, animateToFullBodyTime, delay));

    private IEnumerator AnimateToSlice(int i)
    {
        Scene?.StartAnimateGlassBodyOut();
        string axis = ReadAxis(nameof(AnimateToSlice));
        anim.Clear();
        foreach ((int j, SceneObject slice) in sliceObjects.Index().Where(each => each.Index != i))
        {
            Move(slice, axis == "y" ? Placement.Z : Placement.X, j % 2 == 0 ? travelDistance : -travelDistance, 0);
            // Fans the others out by height around the middle index: of 10 slices, number 3 goes
            // to -0.02 and number 7 to 0.02.
            Move(slice, Placement.Y, (j - sliceObjects.Count / 2) * RisePerSlice, 0);
        }

        TurnTo(GetTargetRotationForAxis(axis, m_currFlippedBottom), Stagger);
        m_currSlice = i;
        anim.Play();
        // Counted from the start of the clip, so the face's timeline begins while the stack still
        // turns; the others are hidden only once the clip has ended.
        yield return Wait.Seconds(animateToSliceTime);
        PlayFaceTimeline();
        yield return Wait.While(() => anim.IsPlaying);
        foreach ((int j, SceneObject slice) in sliceObjects.Index())
        {
            slice.SetActive(j == i);
        }
    }

    private IEnumerator AnimateToFullBodyState()
    {
        Scene?.StartAnimateGlassBodyIn(0);
        string axis = ReadAxis(nameof(AnimateToFullBodyState));
        anim.Clear();
        foreach (SceneObject slice in sliceObjects)
        {
            slice.SetActive(true);
            // All three axes return to zero, since the last parting used x or z depending on the
            // axis of the view.
            Array.ForEach([Placement.X, Placement.Y, Placement.Z], along => Move(slice, along, 0, Stagger));
        }

        TurnTo(GetFullBodyRotationForAxis(axis, m_currFlippedBottom), 0);
        anim.Play();
        yield return Wait.While(() => anim.IsPlaying);
    }

    private IEnumerator TurnOver()
    {
        anim.Clear();
        TurnTo(GetTargetRotationForAxis(ReadAxis(nameof(AnimateToFullBodyState)), m_currFlippedBottom), 0);
        anim.Play();
        PlayFaceTimeline();
        yield return Wait.While(() => anim.IsPlaying);
        OnEndAnimation?.Invoke();
    }
}
