namespace Orvalis.ContentKit.Landmarks;

/// <summary>
/// The directions of one tooth, measured on its mesh. In them a point is mesial and vestibular from -1 to 1 across the crown,
/// and deep from 0 at the biting end over 1 at the neck to 2 at the tip of the root.
/// </summary>
internal sealed class ToothFrame
{
    private readonly Matrix4x4 toAxes;
    private readonly Bounds crown;
    private readonly float crownHeight, rootLength;

    /// <param name="along">Roughly along the arch, towards the midline.</param>
    public ToothFrame(ShapeMesh tooth, Vector3 along, bool isUpper, float crownHeight)
    {
        Vector3[] points = Array.ConvertAll(tooth.Vertices, vertex => vertex.Position);
        Apical = LongAxisOf(points, isUpper ? Vector3.UnitY : -Vector3.UnitY);
        Vector3 mesial = along.SquareTo(Apical).Unit();
        Vestibular = Vector3.Cross(mesial, Apical) * (isUpper ? -1 : 1);
        toAxes = new Matrix4x4(mesial.X, Vestibular.X, Apical.X, 0, mesial.Y, Vestibular.Y, Apical.Y, 0,
            mesial.Z, Vestibular.Z, Apical.Z, 0, 0, 0, 0, 1);
        Vector3[] turned = Array.ConvertAll(points, point => Vector3.Transform(point, toAxes));
        float neck = turned.Min(point => point.Z) + crownHeight;
        crown = turned.Where(point => point.Z < neck).Aggregate(Bounds.Empty, (all, point) => all.With(point));
        (this.crownHeight, rootLength) = (crownHeight, turned.Max(point => point.Z) - neck);
        Reach = tooth.MeasureBounds();
    }

    public Vector3 Apical { get; }

    public Vector3 Vestibular { get; }

    private Bounds Reach { get; }

    /// <param name="limits">From and to: mesial, vestibular, deep.</param>
    /// <param name="facing">In the same three directions; zero for any.</param>
    /// <param name="isRound">Seen along the facing, the region is the oval within the limits.</param>
    public Region RegionOf(float[] limits, Vector3 facing, bool isRound)
    {
        var box = new Bounds(PointAt(limits[0], limits[2], limits[4]), PointAt(limits[1], limits[3], limits[5]));
        Vector3 half = box.Size / 2, across = isRound ? Vector3.One - Vector3.Round(Vector3.Abs(facing)) : Vector3.Zero;
        Vector3 radii = half + (Vector3.One - across) * 1000;
        float least = MathF.Min(radii.X, MathF.Min(radii.Y, radii.Z));
        return new Region(Reach, (point, _) =>
        {
            Vector3 offset = Vector3.Abs(Vector3.Transform(point, toAxes) - box.Center), within = half - offset;
            return MathF.Min(MathF.Min(within.X, MathF.Min(within.Y, within.Z)), (1 - (offset / radii).Length()) * least);
        }).Facing(Vector3.TransformNormal(facing, Matrix4x4.Transpose(toAxes)));
    }

    private static Vector3 LongAxisOf(Vector3[] points, Vector3 guess)
    {
        Vector3 middle = points.Aggregate((sum, point) => sum + point) / points.Length;
        for (int pass = 0; pass < 20; pass++)
        {
            guess = points.Aggregate(Vector3.Zero, (sum, point) => sum + (point - middle) * Vector3.Dot(point - middle, guess))
                .Unit();
        }

        return guess;
    }

    private Vector3 PointAt(float mesial, float vestibular, float deep) => new(
        crown.Center.X + mesial * crown.Size.X / 2,
        crown.Center.Y + vestibular * crown.Size.Y / 2,
        crown.Min.Z + MathF.Min(deep, 1) * crownHeight + MathF.Max(deep - 1, 0) * rootLength);
}
