/*
 * Runs one command of the content kit, chosen by matching the whole argument list against the
 * patterns of a switch. The exit code is 0 when the command is done, 1 when a check found
 * something or a table, file or folder caused an error, and 2 when the arguments fit no pattern.
 * Results go to standard output, and errors and the usage text to standard error. Building and
 * movie making run inside HostThread.LendThisThread, while the other commands are called directly.
 */
using System.Diagnostics;
using Stage.Hosting;

// Nothing ties this text to the patterns below, so a changed command must be changed in both.
const string Usage = """
    Usage: Orvalis.ContentKit build CONTENT-FOLDER PACK-FOLDER CACHE-FOLDER [--no-thumbnails]
           Orvalis.ContentKit movies CONTENT-FOLDER CACHE-FOLDER [--stills] [ID ...]
           Orvalis.ContentKit words CONTENT-FOLDER CACHE-FOLDER
           Orvalis.ContentKit check PACK-FOLDER
           Orvalis.ContentKit quizzes PACK-FOLDER
           Orvalis.ContentKit anatomy CONTENT-FOLDER CACHE-FOLDER
           Orvalis.ContentKit distance CONTENT-FOLDER SCENE.glb REFERENCE.glb
    """;

try
{
    switch (args)
    {
        // After the three folders only nothing or exactly this one option will do; a misspelt
        // option falls through to the usage text instead of being ignored.
        case ["build", var content, var pack, var cache, .. var rest] when rest is [] or ["--no-thumbnails"]:
            var watch = Stopwatch.StartNew();
            HostThread.LendThisThread(() => PackBuilder.Build(new BuildOptions(content, pack, cache)
            {
                TakesThumbnails = rest is [],
                Report = line => Console.WriteLine($"Content pack [{watch.Elapsed.TotalSeconds,3:0} s] {line}"),
            }));
            return 0;
        // The option may stand anywhere after the folders: "a --stills b" passes the IDs a and b.
        // Except works on sets, so a repeated ID is passed once.
        case ["movies", var content, var cache, .. var rest]:
            HostThread.LendThisThread(() => FilmMaker.Make(
                new BuildOptions(content, "", cache) { Report = Console.WriteLine }, [.. rest.Except(["--stills"])],
                    rest.Contains("--stills")));
            return 0;
        case ["words", var content, var cache]:
            Console.WriteLine(string.Join(Environment.NewLine, WordList.Unlisted(new BuildOptions(content, "", cache))));
            return 0;
        case ["check", var pack]:
            IReadOnlyList<Problem> problems = PackChecker.Check(pack);
            Console.WriteLine(problems.Count == 0 ? "The pack is sound." : string.Join(Environment.NewLine, problems));
            return problems.Count == 0 ? 0 : 1;
        case ["anatomy", var content, var cache]:
            string[] breaches = AnatomyCheck.Run(new Sources(content), cache);
            Console.WriteLine(breaches.Length == 0 ? "The body breaks no rule." : string.Join(Environment.NewLine, breaches));
            return breaches.Length == 0 ? 0 : 1;
        case ["quizzes", var pack]:
            // Only the callback's lines are wanted here. The problems that Check returns are not
            // looked at, so they do not change the exit code.
            PackChecker.Check(pack, asked => Console.WriteLine($"{asked.Samples}\t{asked.Quiz}\t{asked.Body}\t{asked.Question}"));
            return 0;
        case ["distance", var content, var scene, var reference]:
            var distances = ReferenceComparison.Measure(Path.Combine(content, "body"), scene, reference);
            // Each shape counts once, whatever its size: distances of 1 and 3 average to 2.
            var all = new ShapeDistance(
                "(all)", distances.Average(each => each.ToReference), distances.Average(each => each.FromReference));
            Console.WriteLine("shape\tmean\tto the reference\tfrom the reference");
            foreach (ShapeDistance each in distances.Append(all))
            {
                // Invariant formatting keeps the decimal point on every machine, so 1.5 prints as
                // 1.500 even where the culture writes a comma.
                Console.WriteLine(FormattableString.Invariant(
                    $"{each.Shape}\t{each.Mean:0.000}\t{each.ToReference:0.000}\t{each.FromReference:0.000}"));
            }

            return 0;
        default:
            Console.Error.WriteLine(Usage);
            return 2;
    }
}
catch (TableException error)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}
catch (Exception error) when (error.GetBaseException() is (IOException or UnauthorizedAccessException) and var cause)
{
    // The filter looks at the innermost error, so a file error that a task or parallel loop has
    // wrapped is still reported in one line. Errors of other kinds are not caught here.
    Console.Error.WriteLine($"Orvalis.ContentKit: error: {cause.Message}");
    return 1;
}
