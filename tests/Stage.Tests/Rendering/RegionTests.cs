/*
 * Checks on a rendered wall where the line between two regions of a map falls, and how the
 * shader's inputs for a chosen region change the shown colour. The test stretches a map of two
 * texels over a box, asks Picking for the colours on both sides of the expected outline, then
 * compares the redness of the left region at rest, chosen, and with the other region chosen.
 */
namespace Stage.Tests.Rendering;

public class RegionTests : PictureTest
{
    // The left texel lies three times as deep in its region as the right one, so the outline is three quarters of the way over.
    [Fact]
    public void An_outline_lies_between_texels_where_their_depths_say_and_the_chosen_region_lights_up() => WithCamera(camera =>
    {
        var shader = new Shader("Regions")
        {
            Properties = new Dictionary<string, ShaderInput>
            {
                ["map"] = ShaderInput.RegionMap,
                ["chosen"] = ShaderInput.ChosenRegion,
                ["light"] = ShaderInput.ChosenRegionLight,
            },
        };
        Mesh box = Mesh.Box(new Vector3(4, 4, 0.1f));
        // These are the centres of the two texels, so the wall from x = -2 to 2 spans just the way
        // from one centre to the other. Depths of 240 and 80 put the outline at 240 / 320 of it:
        // -2 + 0.75 * 4 = 1, between the points 0.85 and 1.15 picked below.
        Vector2[] places = Array.ConvertAll(box.Positions, point => new Vector2(point.X > 0 ? 0.75f : 0.25f, 0.5f));
        var mesh = new Mesh(box.Positions, box.GetTriangles(), box.GetNormals()) { TextureCoordinates = places };
        MeshRenderer wall = Put(mesh, Color.White, 5, 0, shader);
        (Color red, Color blue) = (Color.FromBytes(200, 0, 0), Color.FromBytes(0, 0, 200));
        var map = new Texture(2, 1, [200, 0, 0, 240, 0, 0, 200, 80]);
        wall.SetTexture("map", map);
        Vector2 At(float x) => camera.WorldToScreenPoint(new Vector3(x, 0, 4.95f)).AsVector2();
        float Redness() => Look()[(int)At(-1.5f).X, Height / 2] is var shown ? shown.R - shown.G : 0;

        Assert.Equal([red, blue],
            Picking.ColorsAt(camera, [At(0.85f), At(1.15f)], _ => new Identity(Color.Black, map), Color.White));
        float atRest = Redness();
        wall.SetColor("chosen", red);
        wall.SetColor("light", red);
        float chosen = Redness();
        wall.SetColor("chosen", blue);
        wall.SetColor("light", blue);
        // Redness takes a new picture at each call, so the last one shows the left region while
        // blue is chosen.
        Assert.True(chosen > atRest + 0.2f && atRest > Redness() + 0.05f, $"{chosen}, {atRest}, {Redness()}");
    });
}
