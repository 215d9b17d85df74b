/*
 * Finds declarations in the application's source whose name occurs nowhere else, and demands that
 * they be removed or marked with the Promised attribute. The check works on syntax and bare names,
 * without asking the compiler what a name means. Unnamed counts identifiers in the source together
 * with words from tests, benchmarks and data tables, then reports each declared name with a count
 * of one. IsKnownToOthers and NamesOf decide which declarations are looked at, and a second test
 * runs the same steps on a small sample.
 */
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Orvalis.App;
using Orvalis.ContentKit.Pack;

namespace Code.Tests;

/// <summary>What nothing calls has been promised to others, or it goes.</summary>
public sealed partial class PromisedTests
{
    /// <summary>
    /// Ends in a separator, so cutting this length off a full path leaves a path relative to the
    /// project.
    /// </summary>
    private static readonly string Project = Path.GetFullPath(Path.Combine(ContentPack.Locate(), "../../"));

    [Fact]
    public void Whatever_nothing_names_is_marked_as_promised()
    {
        // Only members declared in the first set can be faults. The second set merely supplies
        // mentions, so a member used by a test alone, or named in a table, is kept.
        string[] code = FilesIn("src", ".cs"), elsewhere = [.. FilesIn("tests", ".cs"), .. FilesIn("bench", ".cs"), .. FilesIn("src", ".tsv")];

        string[] faults = Unnamed(
            [.. code.AsParallel().Select(file => CSharpSyntaxTree.ParseText(File.ReadAllText(file), path: file[Project.Length..]))],
            elsewhere.AsParallel().SelectMany(file => Word().Matches(File.ReadAllText(file)).Select(word => word.Value)));

        Assert.True(faults.Length == 0, $"Remove, or mark with [Promised] if others were given the name:\n{string.Join('\n', faults)}");
    }

    [Fact]
    public void A_member_that_nothing_names_is_found_unless_it_or_its_type_is_marked()
    {
        // The names colour and Press occur twice, once declared and once used. Turn is spared by
        // its own mark, Slow by that of Speed, Draw because it overrides. Knob, forgotten and Pull
        // occur once and are reported.
        SyntaxTree code = CSharpSyntaxTree.ParseText("""
            class Knob : Control
            {
                string colour = "", forgotten = "";
                void Press() => colour = "red";
                [Promised] void Turn() => Press();
                public override void Draw() { }
                void Pull() { }
            }
            [Promised] enum Speed { Slow }
            """, path: "Knob.cs");

        Assert.Equal(["Knob.cs(1): Knob", "Knob.cs(3): forgotten", "Knob.cs(7): Pull"], Unnamed([code], []));
    }

    /// <summary>
    /// Gives full paths, by putting back the folder that PackFolder.FilesIn leaves off.
    /// </summary>
    private static string[] FilesIn(string folder, string ending) =>
    [
        .. PackFolder.FilesIn(Path.Combine(Project, folder)).Where(file => file.EndsWith(ending, StringComparison.Ordinal))
            .Select(file => Path.Combine(Project, folder, file)),
    ];

    private static string[] Unnamed(SyntaxTree[] program, IEnumerable<string> namedElsewhere)
    {
        // The declaration itself is counted, so a count of one means that nothing else mentions
        // the name. As names are compared without their types, overloads, the parts of a partial
        // type or two unrelated members of the same name spare each other.
        var seen = program.AsParallel()
            .SelectMany(tree => tree.GetRoot().DescendantTokens().Where(token => token.IsKind(SyntaxKind.IdentifierToken)))
            .Select(token => token.ValueText)
            .Concat(namedElsewhere.AsParallel())
            .CountBy(name => name)
            .ToDictionary();
        return
        [
            .. program.SelectMany(tree => tree.GetRoot().DescendantNodes().OfType<MemberDeclarationSyntax>())
                .Where(member => !IsKnownToOthers(member))
                .SelectMany(NamesOf)
                .Where(name => seen.GetValueOrDefault(name.ValueText) == 1)
                .Select(name =>
                    $"{name.SyntaxTree!.FilePath}({name.GetLocation().GetLineSpan().StartLinePosition.Line + 1}): {name.ValueText}"),
        ];
    }

    /// <summary>A base class calls what is overridden; the members of a static class are looked at one by one.</summary>
    private static bool IsKnownToOthers(MemberDeclarationSyntax member) =>
        member.Modifiers.Any(SyntaxKind.OverrideKeyword)
        || (member is ClassDeclarationSyntax && member.Modifiers.Any(SyntaxKind.StaticKeyword))
        || member.AncestorsAndSelf().OfType<MemberDeclarationSyntax>()
            .SelectMany(part => part.AttributeLists).SelectMany(list => list.Attributes)
            .Any(attribute => $"{attribute.Name}Attribute" == nameof(PromisedAttribute));

    /// <summary>
    /// One field declaration can hold several names, as in "string a, b", and each is judged alone.
    /// Constructors, operators, indexers, enum values and explicitly implemented methods give no
    /// name and are never reported.
    /// </summary>
    private static IEnumerable<SyntaxToken> NamesOf(MemberDeclarationSyntax member) => member switch
    {
        BaseFieldDeclarationSyntax fields => fields.Declaration.Variables.Select(field => field.Identifier),
        BaseTypeDeclarationSyntax type => [type.Identifier],
        DelegateDeclarationSyntax type => [type.Identifier],
        MethodDeclarationSyntax { ExplicitInterfaceSpecifier: null } method => [method.Identifier],
        PropertyDeclarationSyntax property => [property.Identifier],
        EventDeclarationSyntax handler => [handler.Identifier],
        _ => [],
    };

    /// <summary>
    /// Splits any text into words, so names in comments, strings and table cells count as mentions
    /// too.
    /// </summary>
    [GeneratedRegex(@"\w+")]
    private static partial Regex Word();
}
