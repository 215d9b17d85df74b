namespace Stage.Rendering;

/// <summary>One mesh as it is to be drawn. It keeps its values, so a picture can be finished over several frames.</summary>
/// <param name="Order">Lower ones draw first.</param>
internal sealed record DrawItem(
    Mesh Mesh, Matrix4x4 World, Shader Shader, SurfaceLook Look, (int Queue, float Depth, long Age) Order)
{
    public override int GetHashCode() => Order.Age.GetHashCode();
}
