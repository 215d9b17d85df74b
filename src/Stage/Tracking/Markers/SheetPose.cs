namespace Stage.Tracking;

/// <summary>
/// How the sheet lies before the camera. Both have x to the right and y down; z goes into the table, and along the line of
/// sight. Pixels are counted from the frame's centre.
/// </summary>
public readonly record struct SheetPose(Quaternion Turn, Vector3 Shift, float FocalLength)
{
    /// <summary>In the stage's axes and in metres; the middle of the sheet is the origin, and its face looks up.</summary>
    public Vector3 CameraPosition => ToStage(Back(-Shift));

    public Quaternion CameraRotation => Rotations.Looking(ToStage(Back(Vector3.UnitZ)), -ToStage(Back(Vector3.UnitY)));

    public static Vector3 ToStage(Vector3 onSheet) => new(onSheet.X, -onSheet.Z, -onSheet.Y);

    public Vector2 Project(Vector3 onSheet)
    {
        Vector3 seen = Turn.Turn(onSheet) + Shift;
        return new Vector2(seen.X, seen.Y) * FocalLength / seen.Z;
    }

    /// <summary>The point of the sheet's plane that shows at a pixel.</summary>
    public Vector2 OnSheet(Vector2 pixel)
    {
        Vector3 eye = Back(-Shift), sight = Back(new Vector3(pixel, FocalLength));
        Vector3 point = eye - sight * (eye.Z / sight.Z);
        return new Vector2(point.X, point.Y);
    }

    /// <summary>Good to a degree or so, if the focal length is.</summary>
    internal static SheetPose Guess(Homography view, float focalLength)
    {
        var lens = new Vector3(focalLength, focalLength, 1);
        (Vector3 x, Vector3 y) = (view.AlongX / lens, view.AlongY / lens);
        Vector3 shift = view.Origin / lens * (2 / (x.Length() + y.Length()));
        Vector3 z = Vector3.Normalize(Vector3.Cross(x, y));
        x = Vector3.Normalize(x);
        y = Vector3.Cross(z, x);
        var axes = new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1);
        return new SheetPose(Quaternion.CreateFromRotationMatrix(axes), shift, focalLength);
    }

    /// <summary>The pose nearby that brings the points closest to their pixels, by Gauss and Newton's method.</summary>
    /// <returns>With the share by which a freed focal length may be wrong. Nothing if the points decide no pose.</returns>
    internal (SheetPose Pose, double Doubt)? Refine(Vector2[] points, Vector2[] pixels, bool freesFocalLength)
    {
        (SheetPose pose, double doubt) = (this, 0);
        for (int round = 0; round < 6; round++)
        {
            var equations = new LeastSquares(freesFocalLength ? 7 : 6);
            double squares = 0, f = pose.FocalLength;
            for (int index = 0; index < points.Length; index++)
            {
                Vector3 p = pose.Turn.Turn(new Vector3(points[index], 0)), seen = p + pose.Shift;
                double x = seen.X / seen.Z, y = seen.Y / seen.Z, k = f / seen.Z;
                double u = pixels[index].X - f * x, v = pixels[index].Y - f * y;
                equations.Add([-k * x * p.Y, k * (p.Z + x * p.X), -k * p.Y, k, 0, -k * x, f * x], u);
                equations.Add([-k * (p.Z + y * p.Y), k * y * p.X, k * p.X, 0, k, -k * y, f * y], v);
                squares += u * u + v * v;
            }

            if (equations.Solve() is not { } solution)
            {
                return null;
            }

            float[] step = Array.ConvertAll(solution, value => (float)value);
            pose = new SheetPose(
                Quaternion.Normalize(new Quaternion(new Vector3(step) / 2, 1) * pose.Turn),
                pose.Shift + new Vector3(step.AsSpan(3)),
                pose.FocalLength * (freesFocalLength ? MathF.Exp(step[6]) : 1));
            doubt = equations.DoubtOfLast * Math.Max(0.3, Math.Sqrt(squares / points.Length));
        }

        return pose.Shift.Z > 0 && double.IsFinite(doubt) ? (pose, doubt) : null;
    }

    private Vector3 Back(Vector3 seen) => Quaternion.Conjugate(Turn).Turn(seen);
}
