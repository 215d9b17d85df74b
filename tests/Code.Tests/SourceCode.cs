/*
 * Turns source files into a Roslyn compilation that tests can question about symbols and
 * diagnostics. Application reads and compiles the application's folder once and hands the same
 * result to all callers, while Compile also takes small samples written inside a test.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Orvalis.App;
using Orvalis.ContentKit.Pack;

namespace Code.Tests;

/// <summary>Code as the compiler sees it, for the tests that hold rules about it.</summary>
internal static class SourceCode
{
    /// <summary>
    /// Stands in for the global usings that a project build generates; without them names such as
    /// List or Path would not resolve.
    /// </summary>
    private const string ImplicitUsings = "global using System; global using System.IO; global using System.Linq;"
        + "global using System.Collections.Generic; global using System.Threading; global using System.Threading.Tasks;";

    /// <summary>
    /// Parsing and binding are slow, and a compilation is immutable, so one can be shared between
    /// tests.
    /// </summary>
    private static readonly Lazy<CSharpCompilation> application = new(() =>
    {
        string folder = Path.Combine(ContentPack.Locate(), "../../src/Orvalis");
        return Compile(PackFolder.FilesIn(folder)
            .Where(file => file.EndsWith(".cs", StringComparison.Ordinal))
            .Select(file => (file, File.ReadAllText(Path.Combine(folder, file)))));
    });

    /// <summary>The application's project; paths count from its folder.</summary>
    public static CSharpCompilation Application => application.Value;

    public static CSharpCompilation Compile(params IEnumerable<(string Path, string Code)> files)
    {
        // The references are the assemblies that the test process itself runs with. Those
        // beginning with Orvalis are left out, so the application's types come from the parsed
        // source and not a second time from a built library.
        var libraries = ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
            .Where(library => !Path.GetFileName(library).StartsWith("Orvalis", StringComparison.Ordinal));
        return CSharpCompilation.Create(
            "Scanned",
            files.Append((Path: "", Code: ImplicitUsings)).Select(file => CSharpSyntaxTree.ParseText(file.Code, path: file.Path)),
            libraries.Select(library => MetadataReference.CreateFromFile(library)));
    }
}
