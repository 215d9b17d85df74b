namespace Orvalis.ContentKit.Anatomy;

/// <summary>How much a closed mesh holds.</summary>
internal static class MeshVolume
{
    /// <summary>Below zero for a mesh that is inside out.</summary>
    public static double Volume(this ShapeMesh mesh)
    {
        Vector3 centre = mesh.MeasureBounds().Center;
        return Enumerable.Range(0, mesh.TriangleCount).Select(mesh.Corners)
            .Sum(t => (double)Vector3.Dot(t.A - centre, Vector3.Cross(t.B - centre, t.C - centre))) / 6;
    }
}
