/*
 * Builds a pack from a private copy of the content, both in a separate process through RunKit and
 * in this one through BuildHere. The first test needs that order: the process fills the pack, and
 * the build here must then find nothing to change, although it runs under Turkish culture. The
 * second test spoils a menu line and expects the process to fail with the file and line while the
 * pack stays empty.
 */
using System.Diagnostics;
using System.Globalization;

namespace Orvalis.ContentKit.Tests.Pack;

[Collection(Folders.Collection)]
public sealed class BuildTests : IDisposable
{
    private readonly ScratchFolder content = new(Folders.Content);
    private readonly ScratchFolder pack = new();

    public void Dispose()
    {
        content.Dispose();
        pack.Dispose();
    }

    [Fact]
    public void Another_process_in_another_culture_makes_the_same_bytes_and_a_changed_row_changes_one_file()
    {
        Assert.Equal(0, RunKit().ExitCode);

        // The last progress line starts with the number of files that changed, so 0 means that
        // both builds made the same bytes.
        Assert.StartsWith("0 of ", BuildHere());

        content.Replace("text/ui-text.tsv", "yes\tYes\tJa\t", "yes\tYes\tJawohl\t");
        Assert.StartsWith("1 of ", BuildHere());
        Assert.Contains("Jawohl", File.ReadAllText(pack[ContentPaths.UIText("de") + PackFiles.RecordExtension]));
    }

    [Fact]
    public void A_wrong_line_fails_the_program_before_the_pack_is_touched()
    {
        // Replace returns the number of the line it changed, which the error message must name.
        int line = content.Replace("screens/menu.tsv", "|femur", "|femurs");

        (int exitCode, string errors) = RunKit();

        Assert.Equal(1, exitCode);
        Assert.StartsWith($"{content["screens/menu.tsv"]}({line}): error: ", errors);
        Assert.Empty(PackFolder.FilesIn(pack.Path));
    }

    /// <returns>The last line of the progress.</returns>
    private string BuildHere()
    {
        string last = "";
        CultureInfo before = CultureInfo.CurrentCulture;

        // Turkish has a decimal comma, and an I of its own.
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("tr-TR");
        try
        {
            var options = new BuildOptions(content.Path, pack.Path, Folders.Cache);
            // Each report overwrites the one before, so the last line remains when the build ends.
            PackBuilder.Build(options with { TakesThumbnails = false, Report = line => last = line });
            return last;
        }
        finally
        {
            // The culture is put back even if the build throws, or later tests on this thread
            // would run in Turkish.
            CultureInfo.CurrentCulture = before;
        }
    }

    private (int ExitCode, string Errors) RunKit()
    {
        string[] arguments =
            [typeof(PackBuilder).Assembly.Location, "build", content.Path, pack.Path, Folders.Cache, "--no-thumbnails"];
        // The dotnet command line sets this variable to its own host; without it, dotnet is looked
        // up on the path.
        var start = new ProcessStartInfo(Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet", arguments)
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        using Process kit = Process.Start(start)!;
        // Output is drained in the background while the errors are read. If it weren't, a full
        // output pipe would stop the kit, and ReadToEnd would wait for an end that never comes.
        kit.BeginOutputReadLine();
        string errors = kit.StandardError.ReadToEnd();
        kit.WaitForExit();
        return (kit.ExitCode, errors);
    }
}
