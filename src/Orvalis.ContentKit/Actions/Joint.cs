namespace Orvalis.ContentKit.Actions;

/// <summary>A hinge of a muscle action, as it lies in the body at rest.</summary>
/// <param name="From">Degrees where the action begins; 0 is the body as it stands.</param>
/// <param name="Bones">All that it turns.</param>
internal sealed record Joint(Vector3 Centre, Vector3 Axis, float From, float To, IReadOnlySet<SceneRow> Bones)
{
    /// <param name="share">1 for a bone that it turns; flesh that crosses it takes less.</param>
    public Matrix4x4 At(float progress, float share) => Matrix4x4.CreateTranslation(-Centre)
        * Matrix4x4.CreateFromAxisAngle(Axis, float.DegreesToRadians(float.Lerp(From, To, progress) * share))
        * Matrix4x4.CreateTranslation(Centre);
}
