/*
 * Places an object relative to its parent and derives its world placement from that. Only the
 * local position, rotation and scale are stored as the source; world setters convert into them
 * through the parent. Each local setter goes through Place, which on a real change asks for a
 * redraw and drops the cached matrices of the object and its descendants. LocalToWorld rebuilds a
 * matrix when it is next read.
 */
namespace Stage;

public sealed partial class SceneObject
{
    private Matrix4x4 localToWorld;
    private bool isWorldPlacementKnown;

    public Vector3 LocalPosition
    {
        get;
        set => Place(ref field, value);
    }

    public Quaternion LocalRotation
    {
        get;
        set => Place(ref field, value);
    } = Quaternion.Identity;

    public Vector3 LocalScale
    {
        get;
        set => Place(ref field, value);
    } = Vector3.One;

    public Vector3 LocalEulerAngles
    {
        get => LocalRotation.ToEuler();
        set => LocalRotation = Rotations.FromEuler(value);
    }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        // Under a parent at (10, 0, 0) with scale 2, a world x of 12 is stored as (12 - 10) / 2 =
        // 1.
        set => LocalPosition = Parent?.PointToLocal(value) ?? value;
    }

    public Quaternion Rotation
    {
        // Quaternion products apply the right factor first, so the local turn comes before the
        // parent's, the reverse of the matrix order below.
        get => Parent is null ? LocalRotation : Parent.Rotation * LocalRotation;
        set => LocalRotation = Quaternion.Normalize(Parent is null ? value : Quaternion.Inverse(Parent.Rotation) * value);
    }

    public Vector3 EulerAngles
    {
        get => Rotation.ToEuler();
        set => Rotation = Rotations.FromEuler(value);
    }

    public Vector3 Forward => DirectionToWorld(Vector3.UnitZ);

    public Vector3 Up => DirectionToWorld(Vector3.UnitY);

    /// <summary>For row vectors, as everywhere in .NET: <c>point * LocalToWorld</c>.</summary>
    public Matrix4x4 LocalToWorld
    {
        get
        {
            if (!isWorldPlacementKnown)
            {
                Matrix4x4 local = Matrix4x4.CreateScale(LocalScale) * Matrix4x4.CreateFromQuaternion(LocalRotation);
                local.Translation = LocalPosition;
                // Reading the parent's matrix first makes it known before this one, which
                // ForgetWorldPlacement relies on.
                localToWorld = Parent is null ? local : local * Parent.LocalToWorld;
                isWorldPlacementKnown = true;
            }

            return localToWorld;
        }
    }

    /// <summary>The identity for an object that is scaled to nothing.</summary>
    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out Matrix4x4 inverse) ? inverse : Matrix4x4.Identity;

    public Vector3 PointToWorld(Vector3 point) => Vector3.Transform(point, LocalToWorld);

    public Vector3 PointToLocal(Vector3 point) => Vector3.Transform(point, WorldToLocal);

    /// <summary>Turns a direction; position and scale play no part.</summary>
    public Vector3 DirectionToWorld(Vector3 direction) => Rotation.Turn(direction);

    /// <inheritdoc cref="DirectionToWorld"/>
    public Vector3 DirectionToLocal(Vector3 direction) => Quaternion.Inverse(Rotation).Turn(direction);

    /// <summary>Swings the object about an axis through a point, both in world space.</summary>
    public void RotateAround(Vector3 point, Vector3 axis, float degrees)
    {
        Quaternion turn = Rotations.About(axis, degrees);
        // Half a turn about Y through the origin takes (1, 0, 0) to (-1, 0, 0); the same turn is
        // then added to the rotation.
        Position = point + turn.Turn(Position - point);
        Rotation = turn * Rotation;
    }

    private void Place<T>(ref T current, T value)
        where T : IEquatable<T>
    {
        if (!current.Equals(value))
        {
            current = value;
            PlacementChanged();
        }
    }

    private void PlaceInWorld(Matrix4x4 placement)
    {
        Matrix4x4 local = Parent is null ? placement : placement * Parent.WorldToLocal;
        LocalPosition = local.Translation;
        // A turned child of an unevenly scaled parent can have a sheared matrix that does not
        // split; rotation and scale then stay as they were and only the position follows.
        if (Matrix4x4.Decompose(local, out Vector3 scale, out Quaternion rotation, out _))
        {
            LocalRotation = rotation;
            LocalScale = scale;
        }
    }

    private void PlacementChanged()
    {
        // Touch comes outside the cache check, since a change needs a redraw even when the matrix
        // was already forgotten.
        Touch();
        ForgetWorldPlacement();
    }

    // A child's placement is never known while its parent's is not, so the walk can stop there.
    private void ForgetWorldPlacement()
    {
        if (isWorldPlacementKnown)
        {
            isWorldPlacementKnown = false;
            children.ForEach(child => child.ForgetWorldPlacement());
        }
    }
}
