/*
 * Moves a point of the heart in two stages: first by the function of its valve, if its mesh has
 * one, then by the squeeze that all meshes share. The constructor measures the long axis from the
 * valve rings to the apex and stores a function for each leaflet, cord and cusp. For turns the
 * pose, a share of the beat, into the strength of both contractions, which are 0 again by 0.85, so
 * the cycle joins its start.
 */
using Stage;

namespace Orvalis.ContentKit.Movies;

/// <summary>
/// The atria contract; then the ventricles narrow and shorten while the inflow valves shut and the outflow valves open.
/// One field moves all that lies on and in the heart, so nothing comes apart.
/// </summary>
internal sealed class Heartbeat : Motion
{
    private readonly Vector3 valvePlane, axis;
    private readonly float length;
    private readonly Vector3[] atria;
    private readonly Dictionary<SceneRow, Func<Vector3, float, Vector3>> valves = [];

    public Heartbeat(Cast cast)
    {
        valvePlane = cast.BoxOf("ring").Center;
        Vector3 toApex = cast.BoxOf("apex").Center - valvePlane;
        (axis, length) = (toApex.Normalized(), toApex.Length());
        atria = [.. cast.Roles["atrium"].Select(atrium => cast.BoxOf(atrium).Center)];
        // Paired by their order in the table, so the ring, leaflets and cords of one valve need
        // the same rank; Zip stops at the shortest list.
        foreach (var (ring, leaflets, cords) in cast.Roles["ring"].Zip(cast.Roles["leaflets"], cast.Roles["cords"]))
        {
            Vector3 centre = cast.BoxOf(ring).Center, down = (cast.BoxOf(leaflets).Center - centre + axis * 0.02f).Normalized();
            float Depth(Vector3 point) => Vector3.Dot(point - centre, down);
            float edges = leaflets.SelectMany(cast.PointsOf).Max(Depth), tips = cords.SelectMany(cast.PointsOf).Max(Depth);
            var hem = new Hem(centre, down, leaflets.SelectMany(cast.PointsOf));
            leaflets.Union(cords).ToList().ForEach(mesh => valves[mesh] = (point, pose) =>
            {
                float depth = Depth(point);
                // Nothing at the ring or at the far ends of the cords, fullest at the leaflet
                // edges, so both ends stay attached.
                float shut = Pulse(0.2f, 0.27f, 0.58f, 0.68f, pose) * Ramp(0, 0.8f * hem.DepthAt(point), depth)
                    * Ramp(Math.Max(tips, 1.2f * edges), edges, depth);
                return point - shut * (0.97f * (point - centre - depth * down) + 0.35f * depth * down);
            });
        }

        foreach (HashSet<SceneRow> cusps in cast.Roles["cusps"])
        {
            Vector3 centre = cast.BoxOf(cusps).Center;
            float radius = cusps.SelectMany(cast.PointsOf).Max(point => Vector3.Distance(point, centre));
            foreach (SceneRow cusp in cusps)
            {
                Vector3 outwards = (cast.BoxOf([cusp]).Center - centre).Normalized();
                // The push is 0.55 of the radius at the valve's centre and fades to nothing at 0.9
                // of it.
                valves[cusp] = (point, pose) => point
                    + outwards * (0.55f * radius * Pulse(0.26f, 0.33f, 0.5f, 0.58f, pose)
                        * Ramp(0.9f * radius, 0, Vector3.Distance(point, centre)));
            }
        }
    }

    /// <summary>About half the pace of a heart at rest.</summary>
    public override int? FramesPerCycle => 36;

    public override Func<Vector3, Vector3> For(SceneRow mesh, float pose)
    {
        (float atrial, float ventricular) = (Pulse(0, 0.12f, 0.16f, 0.4f, pose), Pulse(0.2f, 0.45f, 0.55f, 0.85f, pose));
        Func<Vector3, float, Vector3>? valve = valves.GetValueOrDefault(mesh);
        // The valve goes first, because its depths were measured on the heart at rest.
        return point => Squeezed(valve?.Invoke(point, pose) ?? point, atrial, ventricular);
    }

    /// <summary>
    /// The four bounds must not fall. For the atria at pose 0.28 the first ramp is 1 and the second
    /// is half way from 0.4 back to 0.16, which gives 0.5.
    /// </summary>
    private static float Pulse(float rises, float isUp, float falls, float isDown, float pose) =>
        Ramp(rises, isUp, pose) * Ramp(isDown, falls, pose);

    private Vector3 Squeezed(Vector3 point, float atrial, float ventricular)
    {
        // 0 in the plane of the valves, 1 at the apex, negative on the side away from it.
        float height = Vector3.Dot(point - valvePlane, axis) / length;
        Vector3 outwards = point - valvePlane - height * length * axis;
        float nearness = Ramp(1.3f * length, 0.7f * length, outwards.Length()), inVentricle = Ramp(-0.15f, 0.3f, height);

        // The apex stays and the plane of the valves comes down to it, with a slight wringing.
        float descent = 0.13f * length * Ramp(1.1f, 0, height) * Ramp(-0.9f, 0, height);
        Vector3 shift = ventricular * nearness
            * (descent * axis - inVentricle * (0.17f * outwards + 0.1f * height * Vector3.Cross(axis, outwards)));
        foreach (Vector3 atrium in atria)
        {
            // Measured from the unshifted point, so the order of the atria does not matter.
            shift -= (point - atrium)
                * (0.17f * atrial * (1 - inVentricle) * Ramp(0.85f * length, 0.35f * length, Vector3.Distance(point, atrium)));
        }

        return point + shift;
    }
}
