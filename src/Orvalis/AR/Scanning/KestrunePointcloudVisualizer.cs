/*
 * Draws at most 300 tracked points as small level squares in a single mesh. After each update it
 * compares the session's list with the one last shown and rebuilds the mesh when the list is
 * another object.
 */
using Stage.Tracking;

namespace Orvalis.AR;

/// <summary>Marks the points by which the room is being followed.</summary>
public sealed class KestrunePointcloudVisualizer(RoomSession room, SceneObject arRoot) : Component
{
    private const int m_MaxPointsToShow = 300;

    /// <summary>In metres.</summary>
    private const float m_ParticleSize = 0.005f;

    private IReadOnlyList<Vector3>? shown;

    public static void Build(SceneObject parent, RoomSession room, SceneObject arRoot) =>
        parent.AddGuide("Points", null, GuideShapes.Accent).Owner.Add(new KestrunePointcloudVisualizer(room, arRoot));

    protected override void OnAfterUpdate()
    {
        // This compares references, so a list that was changed in place would not be redrawn.
        if (shown == room.Points)
        {
            return;
        }

        shown = room.Points;
        // The points go through arRoot's transform, so the dot size is multiplied by its scale
        // too.
        float size = arRoot.LocalScale.X * m_ParticleSize;
        Rect[] dots =
        [
            .. shown.Take(m_MaxPointsToShow).Select(arRoot.PointToWorld)
                .Select(point => new Rect(point.X - size / 2, point.Z - size / 2, size, size)),
        ];
        MeshRenderer renderer = Owner.Require<MeshRenderer>();
        // The mesh belongs to this component, which frees the old one before each replacement.
        renderer.Mesh?.Dispose();
        renderer.Mesh = dots.Length > 0 ? GuideShapes.Tiles(dots) : null;
    }
}
