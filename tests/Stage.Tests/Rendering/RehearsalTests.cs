/*
 * Checks that a Rehearsal prepares the shader programs for things not yet visible without
 * disturbing what is drawn meanwhile. The test deletes the programs, rehearses step by step with a
 * photograph after each step, then shows the hidden mesh and counts programs again.
 */
namespace Stage.Tests.Rendering;

public class RehearsalTests : PictureTest
{
    [Fact]
    public void What_was_hidden_needs_no_new_program_and_the_spare_thread_leaves_pictures_alone() => WithCamera(camera =>
    {
        Ball(Red);
        Mesh sphere = Mesh.Sphere(1.3f);
        Vector4[] colors = Array.ConvertAll(sphere.Positions, _ => Vector4.One);
        MeshRenderer skin = Put(new Mesh(sphere.Positions, sphere.GetTriangles()) { Colors = colors }, Blue, 5);
        // Hidden before the programs go, so the first photograph can't bring back the one this
        // mesh needs and only the rehearsal can.
        skin.Enabled = false;
        SurfacePainter.DeletePrograms();
        byte[] Photograph()
        {
            using Texture picture = camera.Render(40, 40);
            return picture.EncodePng();
        }

        byte[] before = Photograph();
        using var rehearsal = new Rehearsal(CameraPlan.ForScreen(Screen.Width, Screen.Height)[0]);
        while (!rehearsal.IsDone)
        {
            rehearsal.Continue();
            Assert.Equal(before, Photograph());
        }

        int programs = CountPrograms();
        skin.Enabled = true;
        Assert.NotEqual(before, Photograph());
        // A see-through material lit on both sides must find its program ready too.
        skin.SharedMaterial = new Material(Shader.LitBothSides, "Faded") { Color = Blue.WithAlpha(0.5f) };
        Assert.NotEqual(before, Photograph());
        Assert.Equal(programs, CountPrograms());
    });

    /// <summary>
    /// Asks about each name from 1 to 5000, so a program with a higher name would not be counted.
    /// </summary>
    private static int CountPrograms() => Enumerable.Range(1, 5000).Count(id => Gpu.GL.IsProgram((uint)id));
}
