/*
 * Builds and animates the marker of one card: a flat ring with an arrow turning above it. Build
 * assembles the parts and starts the fade-in through SetSelected. IsHitBy and DistanceFrom let the
 * controller find the arrow that a press meant. Once selected, the arrow rises and fades, and at
 * the end has the controller remove it, which destroys this object.
 */
namespace Orvalis.AR;

/// <summary>The spinning arrow above a card, with a ring round the card. Pressing either opens the card's view.</summary>
public sealed class ARArrowObject : Component
{
    /// <summary>
    /// RingRadius is both the edge of the drawn ring and the reach of a press, so the two stay in
    /// step.
    /// </summary>
    private const float animationTime = 0.5f, RingRadius = 0.5f, TipHeight = 0.12f, Length = 0.5f;

    public required string labActivityName { get; init; }

    /// <summary>It points along its own z, at the card.</summary>
    public required SceneObject arrowObj { get; init; }

    public bool isSelected { get; private set; }

    public static ARArrowObject Build(SceneObject parent, string name, int layer)
    {
        var top = new SceneObject("Arrow " + name, parent) { Layer = layer };
        Quaternion pointsDown = Rotations.FromEuler(90, 0, 0);
        Mesh ring = GuideShapes.Rings((0, 0.1f), (0.84f * RingRadius, 0.35f), (0.86f * RingRadius, 1), (RingRadius, 1));
        top.AddGuide("Ring", ring, GuideShapes.Accent).Owner.LocalRotation = pointsDown;
        // The mesh has its tip at its origin and its shaft on negative z, so once turned down it
        // reaches from 0.12 to 0.62 above the card.
        var arrow = new SceneObject("Arrow", top) { Layer = layer };
        (arrow.LocalPosition, arrow.LocalRotation) = (TipHeight * Vector3.UnitY, pointsDown);
        var paint = new Material(Shader.LitBothSides) { Color = GuideShapes.Accent };
        arrow.Add(new MeshRenderer { Mesh = Pointer(), SharedMaterial = paint });

        ARArrowObject made = top.Add(new ARArrowObject { labActivityName = name, arrowObj = arrow });
        made.SetSelected(false, 0);
        return made;
    }

    /// <summary>
    /// Measures from a point 0.25 above the card to the ray's line. The length of the cross product
    /// is that distance only if the ray's direction has length one.
    /// </summary>
    public float DistanceFrom(Ray ray) =>
        Vector3.Cross(Owner.Position + Length / 2 * Vector3.UnitY - ray.Origin, ray.Direction).Length();

    public bool IsHitBy(Ray ray) => IsRunning && !isSelected && DistanceFrom(ray) < RingRadius;

    /// <summary>A selected arrow rises by the distance, fades and is gone; any other fades in.</summary>
    public void SetSelected(bool val, float distance)
    {
        Owner.SetActive(true);
        // Fade reads isSelected anew each frame, so an older fade-in left running would turn into
        // a fade-out and remove the arrow too early.
        StopAllRoutines();
        isSelected = val;
        StartRoutine(Fade(val ? distance : 0));
    }

    /// <summary>
    /// Multiplying on the right turns it about its own axis, which is upright in the room.
    /// Normalising keeps rounding errors from piling up over many steps.
    /// </summary>
    protected override void OnPhysicsStep() =>
        arrowObj.LocalRotation = Quaternion.Normalize(arrowObj.LocalRotation * Rotations.About(Vector3.UnitZ, 1));

    // Hiding it ends its fade.
    protected override void OnDisable() => SetAlpha(1);

    /// <summary>Four flat sides, so that its turning shows.</summary>
    private static Mesh Pointer()
    {
        (float Radius, float Z)[] outline =
            [(0, 0), (0.2f, -0.5f * Length), (0.08f, -0.5f * Length), (0.08f, -Length), (0, -Length)];
        // Side 4 is a full turn and falls on side 0 again, which closes the outline.
        Vector3 At(int ring, int side) =>
            new(outline[ring].Radius * float.CosPi(side / 2f), outline[ring].Radius * float.SinPi(side / 2f), outline[ring].Z);
        // Two triangles for each side of each ring: 4 rings, 4 sides and 6 corners make 96.
        // Corners are repeated, not shared, so the indices simply count up.
        Vector3[] corners =
        [
            .. from ring in Enumerable.Range(0, outline.Length - 1)
               from side in Enumerable.Range(0, 4)
               from step in new[] { (0, 0), (1, 0), (1, 1), (0, 0), (1, 1), (0, 1) }
               select At(ring + step.Item1, side + step.Item2),
        ];
        return new Mesh(corners, [.. Enumerable.Range(0, corners.Length)]);
    }

    private void SetAlpha(float alpha) =>
        Owner.GetAllInChildren<MeshRenderer>(includeInactive: true).ForEach(part => part.Tint = Color.White.WithAlpha(alpha));

    private IEnumerator Fade(float rise)
    {
        Vector3 start = Owner.Position;
        for (float elapsed = 0; elapsed < animationTime; elapsed += Clock.FrameTime)
        {
            float share = elapsed / animationTime;
            // After 0.25 of the 0.5 seconds the share is 0.5: a selected arrow is half faded and
            // has risen half its way.
            SetAlpha(isSelected ? 1 - share : share);
            // An arrow that is not selected keeps its place, since FollowCards may move it during
            // the fade.
            Owner.Position = isSelected ? start + share * rise * Vector3.UnitY : Owner.Position;
            yield return null;
        }

        // The loop ends before the share reaches 1, so a fade-in needs this last step to become
        // fully opaque.
        SetAlpha(1);
        if (isSelected)
        {
            ARModeController.instance?.RemoveArrow(labActivityName);
        }
    }
}
