/*
 * Presents position, scale and roll as single floats that ClipPlayer reads and writes. ClipPlayer
 * matches tracks by property instance, so a second curve for the same target and instance replaces
 * the first. Roll's write sets the angles about x and y to 0.
 */
namespace Stage.Animation;

/// <summary>The parts of an object's local placement that clips move.</summary>
public static class Placement
{
    public static readonly AnimatedProperty<SceneObject> X = Position(0);
    public static readonly AnimatedProperty<SceneObject> Y = Position(1);
    public static readonly AnimatedProperty<SceneObject> Z = Position(2);
    public static readonly AnimatedProperty<SceneObject> ScaleX = Scale(0);
    public static readonly AnimatedProperty<SceneObject> ScaleY = Scale(1);

    /// <summary>Degrees about z, for things that lie flat on the screen.</summary>
    public static readonly AnimatedProperty<SceneObject> Roll =
        new(target => target.LocalEulerAngles.Z, (target, value) => target.LocalEulerAngles = new Vector3(0, 0, value));

    /// <summary>
    /// Rewrites the whole vector with one element changed: 5 on axis 1 turns (1, 2, 3) into (1, 5,
    /// 3).
    /// </summary>
    private static AnimatedProperty<SceneObject> Position(int axis) => new(
        target => target.LocalPosition[axis],
        (target, value) => target.LocalPosition = target.LocalPosition.WithElement(axis, value));

    private static AnimatedProperty<SceneObject> Scale(int axis) => new(
        target => target.LocalScale[axis],
        (target, value) => target.LocalScale = target.LocalScale.WithElement(axis, value));
}
