/*
 * Picks one benchmark by the command line and ends with the exit code that its Run gives.
 * Arguments that fit no case lead to the usage text and 2, which a caller can tell from the 1 of a
 * missed goal. The environment variable is cleared before the choice, since child processes
 * inherit the environment as it is when they start.
 */
using Orvalis.Bench;
using Orvalis.Bench.Cross;
using Orvalis.Bench.Links;
using Orvalis.Bench.Soak;

// Under a profiler, the programs that are started from here would wait for it too.
Environment.SetEnvironmentVariable("DOTNET_DiagnosticPorts", null);

switch (args)
{
    // The test for a file comes before the named modes, so a file called "sync" in the working
    // folder would be taken for a scene.
    case [var scene] when File.Exists(scene):
        return SceneBench.Run(scene, inWindow: false);
    case [var scene, "--window"] when File.Exists(scene):
        return SceneBench.Run(scene, inWindow: true);
    case ["application"] or ["application", "--window"]:
        return ApplicationBench.Run(inWindow: args.Length > 1);
    case [BareWindow.Mode]:
        return BareWindow.Run();
    case ["sync"]:
        return ApplicationBench.Run(inWindow: false, onlySync: true);
    case ["server"]:
        return ServerBench.Run();
    case ["pack"]:
        return PackBench.Run();
    case ["tracker"]:
        return TrackerBench.Run();
    // Read gets the words after "soak". If it gives null the pattern does not match, and control
    // goes to the usage text instead of a run.
    case ["soak", .. var words] when SoakCommand.Read(words) is var (options, onPhone):
        return SoakCommand.Run(options, onPhone);
    case ["cross", .. var words] when CrossCommand.Read(words) is var (options, onPhone):
        return CrossCommand.Run(options, onPhone);
    case ["links", .. var words] when LinkOptions.Read(words) is { } options:
        return LinkBench.Run(options);
    default:
        Console.Error.WriteLine("""
            Measures the program against its goals, and ends with 1 when one is missed.

              dotnet run --project bench -- SCENE.glb [--window]
              dotnet run --project bench -- application [--window]
              dotnet run --project bench -- sync
              dotnet run --project bench -- server
              dotnet run --project bench -- pack
              dotnet run --project bench -- tracker
              dotnet run --project bench -- soak [--seed N] [--minutes N] [--phone] [--real-time]
              dotnet run --project bench -- cross [--seed N] [--sequences N | --minutes N] [--phone] [--size WxH] [--numbers] [--replay STEPS]
              dotnet run --project bench -- cross --survey WAY [--part K/N] [--phone] [--size WxH]
              dotnet run --project bench -- links [--seed N] [--first N] [--count N] [--phone]

            With --window the frames are shown in a real window, which adds the time of bringing them there.
            """);
        return 2;
}
