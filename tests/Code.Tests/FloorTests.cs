/*
 * Holds the layering rule of the application: each source file gets a floor from its path, and no
 * code may name a type or member whose home is on a higher floor. One test scans the compiled
 * application, the other a small planted program, so that the scan itself is shown to find
 * something. The scan first notes the highest floor on which each name is declared, and then asks
 * the compiler only about names that could lead upwards. What it finds is compared with the list
 * of exceptions in both directions, so an exception that no call needs also fails the test.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Code.Tests;

/// <summary>The application has five floors, and nothing calls a higher one.</summary>
public sealed class FloorTests
{
    /// <summary>
    /// Serves both the table below and the fallback for paths that match no entry, so the two
    /// cannot drift apart.
    /// </summary>
    private const int Features = 3;

    /// <summary>The first that a path begins with decides. All other files belong to the features.</summary>
    private static readonly (string Start, int Floor)[] Floors =
    [
        ("App/Composition/", 4),
        ("UI/Bars/", Features),
        ("UI/Alerts/", Features),
        ("UI/", 2),
        ("Content/", 1),
        ("App/Foundation/", 0),
        ("App/Display/", 0),
        ("App/Analytics/", 0),
    ];

    /// <summary>Members that callers expect on the lower class, though their answer depends on a feature.</summary>
    private static readonly (string File, string Type)[] Exceptions =
    [
        ("ViewSettings.cs", "ViewManager"),
        ("PopupText.cs", "ViewManager"),
        ("QuickviewJSON.cs", "ViewManager"),
        ("QuickviewJSON.cs", "GenderController"),
        ("QuickviewJSON.cs", "StructureManager"),
        ("LocalizationManager.cs", "StructureManager"),
        ("LocalizationManager.cs", "AnatomySearchScreen"),
        ("PopupWindow.Keyboard.cs", "Controls"),
    ];

    [Fact]
    public void Nothing_calls_a_higher_floor()
    {
        // Calls are kept unfiltered here, because the second check needs the excused ones too.
        UpwardCall[] calls = UpwardCalls(SourceCode.Application);

        // Distinct merges several uses of one type on one line, which would print the same text.
        string[] faults =
        [
            .. calls.Where(call => !Exceptions.Contains(call.Pair)).Select(call => call.ToString()).Distinct(),
            .. Exceptions.Except(calls.Select(call => call.Pair)).Select(pair => $"The exception {pair} is no longer needed."),
        ];
        Assert.True(faults.Length == 0, string.Join('\n', faults));
    }

    [Fact]
    public void A_planted_upward_call_is_named_with_file_and_line()
    {
        CSharpCompilation program = SourceCode.Compile(
            ("App/Display/Master.Device.cs", "static partial class Master { public static bool IsPhone => true; }"),
            ("App/Master.cs", "static partial class Master { public static void Quit() => Knob.Press(); }"),
            ("UI/Knob.cs", "static class Knob\n{\n public static void Press() { if (Master.IsPhone)\n Master.Quit(); } }"));

        Assert.Equal(["UI/Knob.cs(4) uses Master of App/Master.cs"], UpwardCalls(program).Select(call => call.ToString()));
    }

    /// <summary>
    /// The order of the table matters: "UI/Bars/X.cs" must meet "UI/Bars/" (3) before "UI/" (2).
    /// "App/Master.cs" meets no entry and gets 3.
    /// </summary>
    private static int FloorOf(string path) =>
        Floors.FirstOrDefault(floor => path.StartsWith(floor.Start, StringComparison.Ordinal), (Start: "", Floor: Features)).Floor;

    private static UpwardCall[] UpwardCalls(CSharpCompilation program)
    {
        // An identifier whose parent is not a simple name is being declared, not used.
        ILookup<string, int> declaredOn = program.SyntaxTrees
            .SelectMany(tree => tree.GetRoot().DescendantTokens())
            .Where(token => token.IsKind(SyntaxKind.IdentifierToken) && token.Parent is not SimpleNameSyntax)
            .ToLookup(token => token.ValueText, token => FloorOf(token.SyntaxTree!.FilePath));
        // The maximum keeps this filter on the careful side: a name declared on floors 0 and 3 is
        // still looked up from floor 2.
        var highest = declaredOn.ToDictionary(floors => floors.Key, floors => floors.Max());
        // The order of the files is kept, so the messages come out alike on each run despite the
        // parallel work.
        return [.. program.SyntaxTrees.AsParallel().AsOrdered()
            .SelectMany(tree => UpwardCalls(program.GetSemanticModel(tree), highest))];
    }

    /// <param name="highest">The highest floor that declares anything of each name. Asking what a name means is slow.</param>
    private static IEnumerable<UpwardCall> UpwardCalls(SemanticModel model, Dictionary<string, int> highest)
    {
        string file = model.SyntaxTree.FilePath;
        int floor = FloorOf(file);
        // A name that the program does not declare counts as 0 and is skipped. An attribute is
        // written without its suffix, so the longer name is tried as well.
        bool MayLeadUp(string name) =>
            highest.GetValueOrDefault(name) > floor || highest.GetValueOrDefault(name + "Attribute") > floor;

        foreach (SimpleNameSyntax name in model.SyntaxTree.GetRoot().DescendantNodes().OfType<SimpleNameSyntax>()
            .Where(name => MayLeadUp(name.Identifier.ValueText)))
        {
            if (name.IsVar || model.GetSymbolInfo(name).Symbol is not ({ Kind: not SymbolKind.Namespace } symbol))
            {
                continue;
            }

            // A partial type lives on the lowest floor that declares it.
            string? home = symbol.DeclaringSyntaxReferences.Select(place => place.SyntaxTree.FilePath).MinBy(FloorOf);
            // Symbols from libraries have no declaring syntax, hence no home.
            if (home is not null && FloorOf(home) > floor)
            {
                // A type is reported as itself, a member by the type that contains it.
                string type = (symbol as INamedTypeSymbol ?? symbol.ContainingType).Name;
                yield return new UpwardCall(file, name.GetLocation().GetLineSpan().StartLinePosition.Line + 1, type, home);
            }
        }
    }

    private sealed record UpwardCall(string File, int Line, string Type, string Home)
    {
        /// <summary>
        /// Leaves out folder and line, so an exception holds for the whole file and survives edits
        /// within it.
        /// </summary>
        public (string, string) Pair => (Path.GetFileName(File), Type);

        public override string ToString() => $"{File}({Line}) uses {Type} of {Home}";
    }
}
