using Orvalis.Bench;

switch (args)
{
    case [var scene] when File.Exists(scene):
        return SceneBench.Run(scene, inWindow: false);
    case [var scene, "--window"] when File.Exists(scene):
        return SceneBench.Run(scene, inWindow: true);
    default:
        Console.Error.WriteLine("""
            Measures the program against its goals, and ends with 1 when one is missed.

              dotnet run --project bench -- SCENE.glb [--window]

            With --window the frames are shown in a real window, which adds the time of bringing them there.
            """);
        return 2;
}
