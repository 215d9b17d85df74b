namespace Orvalis.Bench;

/// <summary>Builds the content pack from nothing, in a folder of its own, with the kit that the last build left.</summary>
internal static class PackBench
{
    public static int Run()
    {
        // This program lies in artifacts/bin/PROJECT/CONFIGURATION.
        var own = new DirectoryInfo(AppContext.BaseDirectory);
        string kit = Path.Combine(own.Parent!.Parent!.FullName, "Orvalis.ContentKit", own.Name, "Orvalis.ContentKit.dll");
        string content = Path.Combine(own.Parent.Parent.Parent!.Parent!.FullName, "content");
        DirectoryInfo scratch = Directory.CreateTempSubdirectory("orvalis-bench-");
        try
        {
            string pack = Path.Combine(scratch.FullName, "pack");
            var start = new ProcessStartInfo("dotnet", [kit, "build", content, pack, Path.Combine(scratch.FullName, "cache")]);
            start.Environment.Remove("ORVALIS_SHAPE_CACHE");
            start.Environment["MESA_SHADER_CACHE_DIR"] = scratch.FullName;
            double seconds = Report.Milliseconds(() => RunToEnd(start)) / 1000;

            // A build that left out thumbnails or spoken names would be quick for the wrong reason.
            bool isSound = RunToEnd(new ProcessStartInfo("dotnet", [kit, "check", pack]));
            FileInfo[] files = isSound ? new DirectoryInfo(pack).GetFiles("*", SearchOption.AllDirectories) : [];
            bool isWhole = files.Any(file => file.Extension == ".mp3");
            double megabytes = files.Sum(file => file.Length) / 1e6;

            var report = new Report();
            report.AddTime("pack from nothing", seconds,
                $"{seconds:F0} s on {Environment.ProcessorCount} cores{(isWhole ? "" : ", but not whole")}", 100, "s", isWhole);
            report.Add("pack size", $"{megabytes:F0} MB in {files.Length} files", "under 380 MB", isWhole && megabytes < 380);
            return report.AllMet ? 0 : 1;
        }
        finally
        {
            scratch.Delete(recursive: true);
        }
    }

    private static bool RunToEnd(ProcessStartInfo start)
    {
        using Process program = Process.Start(start)!;
        program.WaitForExit();
        return program.ExitCode == 0;
    }
}
