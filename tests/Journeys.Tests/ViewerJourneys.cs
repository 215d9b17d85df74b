using System.Diagnostics;
using Orvalis.Desktop;
using Orvalis.Desktop.Viewer;
using Stage.Tests.Scenes;

namespace Journeys.Tests;

public sealed class ViewerJourneys : IDisposable
{
    private readonly ScratchFolder folder = new();

    /// <summary>Two triangles, far from the origin and far smaller than a body.</summary>
    public ViewerJourneys() => File.WriteAllBytes(Scene, new GlbBuilder().ToBytes("""
        "meshes": [{ "primitives": [{ "attributes": { "POSITION": 0 } }] }],
        "nodes": [{ "children": [1, 2], "translation": [3, 2, 1], "scale": [0.01, 0.01, 0.01] },
                  { "name": "Upper", "mesh": 0, "translation": [0, 1, 0] },
                  { "name": "Lower", "mesh": 0, "translation": [0, -1, 0] }]
        """));

    private string Scene => Path.Combine(folder.Path, "scene.glb");

    public void Dispose() => folder.Dispose();

    [Fact]
    public void The_program_writes_a_framed_picture_of_the_asked_size_without_a_window()
    {
        string path = Path.Combine(folder.Path, "out.png");

        Assert.Equal((0, ""), Start("--scene", Scene, "--picture", path, "--size", "300x200", "--theme", "black"));

        Texture picture = Texture.TryDecode(File.ReadAllBytes(path))!;
        int[] litRows = [.. Enumerable.Range(0, picture.Height).Where(y => picture.GetPixel(150, y).R > 0.2f)];
        Assert.Equal((300, 200), (picture.Width, picture.Height));
        Assert.InRange(litRows[0], 3, 20);
        Assert.InRange(litRows[^1], 180, 197);
    }

    [Theory]
    [InlineData("--scene nowhere.glb --picture out.png", 1, "nowhere.glb")]
    [InlineData("--scene scene.glb --picture scene.glb/out.png", 1, "cannot be written")]
    [InlineData("--scene scene.glb --size 12", 2, "--size")]
    [InlineData("--scene --picture out.png", 2, "--scene needs a value")]
    public void What_cannot_be_done_ends_with_one_line_and_a_failure(string arguments, int expectedCode, string named)
    {
        (int code, string said) = Start(arguments.Split(' '));

        Assert.Equal(expectedCode, code);
        Assert.Contains(named, Assert.Single(said.Split('\n')));
    }

    [Fact]
    public void The_panel_names_the_mesh_under_the_pointer_and_a_drag_turns_the_scene_away() => HostThread.Run(() =>
    {
        Turntable turntable = SceneViewer.Show(SceneFile.Read(Scene), Color.White);
        SceneObject panel = new SceneObject("Panel").Add(new ViewerPanel(turntable, "scene.glb")).Owner;
        Host.DrawsOnDemand = true;
        Frame.Run(0.1);
        IEnumerable<string> PanelTextsAt(MeshRenderer renderer)
        {
            Vector3 point = turntable.Camera.WorldToScreenPoint(renderer.Bounds.Center);
            SyntheticInput.MoveTo(new Vector2(point.X, point.Y));
            SyntheticInput.RunUntilTaken();
            return panel.GetAllInChildren<Text>().Select(text => text.Value);
        }

        Assert.Contains("Upper", PanelTextsAt(turntable.Renderers[0]));
        Assert.Contains("Lower", PanelTextsAt(turntable.Renderers[1]));
        SyntheticInput.Drag(new Vector2(100, 400), new Vector2(600, 400));
        Assert.DoesNotContain("Lower", PanelTextsAt(turntable.Renderers[1]));
        World.Clear();
    });

    [Fact]
    public void A_wide_scene_is_whole_beside_the_panel() => HostThread.Run(() =>
    {
        File.WriteAllBytes(Scene, new GlbBuilder().ToBytes("""
            "meshes": [{ "primitives": [{ "attributes": { "POSITION": 0 } }] }],
            "nodes": [{ "mesh": 0, "scale": [9, 1, 1] }]
            """));
        Turntable turntable = SceneViewer.Show(SceneFile.Read(Scene), Color.White);
        SceneObject card = new SceneObject("Panel").Add(new ViewerPanel(turntable, "scene.glb")).Owner.Children[0];
        Host.DrawsOnDemand = true;
        Frame.Run(0.1);
        Frame.Run(0.1);

        Bounds box = turntable.Renderers[0].Bounds;
        Assert.All([box.Min, box.Max], corner => Assert.InRange(turntable.Camera.WorldToScreenPoint(corner).X, 0, card.Rect.ScreenRect.X));
        World.Clear();
    });

    [Theory]
    [InlineData("Skin#male~1", "Skin#female~2", false, "Skin#male~1")]
    [InlineData("Skin#male~1", "Skin#female~2", true, "Skin#female~2")]
    [InlineData("Male plug", "Skin#female~2", false, "Male plug,Skin#female~2")]
    public void Of_two_bodies_in_one_place_one_is_shown_and_any_other_file_whole(
        string first, string second, bool female, string shown) => HostThread.Run(() =>
    {
        File.WriteAllBytes(Scene, new GlbBuilder().ToBytes($$"""
            "meshes": [{ "primitives": [{ "attributes": { "POSITION": 0 } }] }],
            "nodes": [{ "name": "{{first}}", "mesh": 0 }, { "name": "{{second}}", "mesh": 0 }]
            """));

        Turntable turntable = SceneViewer.Show(SceneFile.Read(Scene), Color.White, female);

        Assert.Equal(shown, string.Join(',', turntable.Renderers.Select(renderer => renderer.Owner.Name)));
        World.Clear();
    });

    private (int Code, string Said) Start(params string[] arguments)
    {
        string dotnet = Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet";
        using Process program = Process.Start(new ProcessStartInfo(dotnet, [typeof(CommandLine).Assembly.Location, .. arguments])
        {
            WorkingDirectory = folder.Path,
            RedirectStandardError = true,
        })!;
        string said = program.StandardError.ReadToEnd();
        program.WaitForExit();
        return (program.ExitCode, said.Trim());
    }
}
