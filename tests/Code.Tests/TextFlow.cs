/*
 * Traces string constants backwards through a program to the first parameter of a chosen method.
 * The constructor walks all syntax trees once and records, for each symbol, the values that flow
 * into it. Reaching then starts from the method's parameter and follows these records from value
 * to value until it meets constants. InflowsOf defines what counts as flowing in, SourcesOf and
 * Into which values lie one step further back. The order and the conditions of the program's steps
 * are ignored, so the result is what could arrive, not what does.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Operations;

namespace Code.Tests;

/// <summary>
/// Finds the string constants of a program that can arrive at a method, through any chain of arguments, fields, properties
/// and results. So no list of the helpers that take a text key or a colour has to be kept up.
/// </summary>
internal sealed class TextFlow
{
    /// <summary>
    /// Keys are original definitions, so all constructed forms of a generic type or method share
    /// one entry; lookups must convert in the same way.
    /// </summary>
    private readonly Dictionary<ISymbol, List<IOperation>> inflows = new(SymbolEqualityComparer.Default);
    private readonly CSharpCompilation program;

    public TextFlow(CSharpCompilation program)
    {
        this.program = program;
        // The trees are examined in parallel, but this loop fills the dictionary on one thread.
        foreach ((ISymbol target, IOperation value) in program.SyntaxTrees.AsParallel().SelectMany(InflowsIn))
        {
            inflows.TryAdd(target.OriginalDefinition, []);
            inflows[target.OriginalDefinition].Add(value);
        }
    }

    /// <summary>
    /// What can be the first argument of a method. <c>IsStart</c> marks a text to which more is added on the way.
    /// </summary>
    public IReadOnlyList<(string Text, bool IsStart, string Place)> Reaching(Type type, string method)
    {
        var found = new List<(string, bool, string)>();
        // Ends cycles, such as a method that passes its parameter to itself. The mark is part of
        // the key, because one value can arrive both whole and as a mere start.
        var seen = new HashSet<(IOperation, bool)>();
        // Takes in all overloads, each of which must have at least one parameter.
        var methods = program.GetTypeByMetadataName(type.FullName!)!.GetMembers(method).OfType<IMethodSymbol>();
        var open = new Stack<(IOperation Value, bool IsStart)>(
            methods.SelectMany(one => Into(one.Parameters[0])).Select(value => (value, false)));
        while (open.TryPop(out var next))
        {
            if (!seen.Add(next))
            {
                continue;
            }

            // The compiler has already folded constants, so "a" + "b" or a const field is reported
            // whole and not split further.
            if (next.Value.ConstantValue.Value is string text)
            {
                FileLinePositionSpan place = next.Value.Syntax.GetLocation().GetLineSpan();
                found.Add((text, next.IsStart, $"{place.Path}({place.StartLinePosition.Line + 1})"));
                continue;
            }

            // Once a text has been added to, everything further back on that path is a start as
            // well.
            bool isStart = next.IsStart || next.Value is IBinaryOperation or IInterpolatedStringOperation;
            SourcesOf(next.Value).ToList().ForEach(source => open.Push((source, isStart)));
        }

        return found;
    }

    /// <summary>
    /// Gives the symbol under which a value's inflows are recorded. Null means that the trail ends
    /// here.
    /// </summary>
    private static ISymbol? SymbolOf(IOperation value) => value switch
    {
        IParameterReferenceOperation reference => reference.Parameter,
        ILocalReferenceOperation reference => reference.Local,
        IMemberReferenceOperation reference => reference.Member,
        IInvocationOperation call => call.TargetMethod,
        _ => null,
    };

    /// <summary>
    /// Lists pairs of target and value for one operation. A deconstruction such as (a, b) = (x, y)
    /// is paired by position. A value assigned to a property also goes to the last parameter of its
    /// setter, which is "value", so that a hand-written setter is followed. A returned value
    /// belongs to the method or getter around it.
    /// </summary>
    private static IEnumerable<(ISymbol?, IOperation?)> InflowsOf(IOperation step, SemanticModel model) => step switch
    {
        IArgumentOperation argument => [(argument.Parameter, argument.Value)],
        IConversionOperation { OperatorMethod: { } conversion } converted => [(conversion.Parameters[0], converted.Operand)],
        IAssignmentOperation { Target: ITupleOperation targets } assignment =>
            targets.Elements.Zip(assignment.Value.DescendantsAndSelf().OfType<ITupleOperation>().FirstOrDefault()?.Elements ?? [])
                .Select(pair => (SymbolOf(pair.First), (IOperation?)pair.Second)),
        ISimpleAssignmentOperation assignment =>
        [
            (SymbolOf(assignment.Target), assignment.Value),
            ((SymbolOf(assignment.Target) as IPropertySymbol)?.SetMethod?.Parameters[^1], assignment.Value),
        ],
        IVariableDeclaratorOperation variable => [(variable.Symbol, variable.Initializer?.Value)],
        IFieldInitializerOperation field => [(field.InitializedFields[0], field.Value)],
        IPropertyInitializerOperation property => [(property.InitializedProperties[0], property.Value)],
        IReturnOperation result => [(model.GetEnclosingSymbol(result.Syntax.SpanStart), result.ReturnedValue)],
        _ => [],
    };

    /// <summary>
    /// Descends the syntax only until a node has an operation, then walks the operations below it;
    /// going on through the syntax as well would record the same inflows repeatedly.
    /// </summary>
    private IEnumerable<(ISymbol, IOperation)> InflowsIn(SyntaxTree tree)
    {
        SemanticModel model = program.GetSemanticModel(tree);
        return tree.GetRoot().DescendantNodes(node => model.GetOperation(node) is null)
            .SelectMany(node => model.GetOperation(node).DescendantsAndSelf())
            .SelectMany(step => InflowsOf(step, model))
            .Where(inflow => inflow is (not null, not null))
            .Select(inflow => (inflow.Item1!, inflow.Item2!));
    }

    /// <summary>
    /// A property can be filled by assignment, by what its getter returns, or by a constructor
    /// parameter spelled exactly like it.
    /// </summary>
    private IEnumerable<IOperation> Into(ISymbol? symbol)
    {
        IEnumerable<IOperation> direct = symbol is null ? [] : inflows.GetValueOrDefault(symbol.OriginalDefinition) ?? [];
        if (symbol is not IPropertySymbol property)
        {
            return direct;
        }

        // A record's property is filled by the parameter of the same name.
        var parameters = property.ContainingType.InstanceConstructors.SelectMany(constructor => constructor.Parameters);
        return direct.Concat(Into(property.GetMethod))
            .Concat(parameters.Where(one => one.Name == property.Name).SelectMany(Into));
    }

    /// <summary>
    /// For sums and interpolated texts only the leftmost part is followed, since a start is all
    /// that can be known: "start_" + x leads to "start_". Conditions of choices are left out, as
    /// only their results flow on.
    /// </summary>
    private IEnumerable<IOperation> SourcesOf(IOperation value) => value switch
    {
        IConversionOperation conversion => [conversion.Operand],
        IConditionalOperation choice => new[] { choice.WhenTrue, choice.WhenFalse }.OfType<IOperation>(),
        ICoalesceOperation choice => [choice.Value, choice.WhenNull],
        ISwitchExpressionOperation choice => choice.Arms.Select(arm => arm.Value),
        IBinaryOperation sum => [sum.LeftOperand],
        IInterpolatedStringOperation text => text.Parts.Take(1).Select(part => part.ChildOperations.First()),
        _ => Into(SymbolOf(value)),
    };
}
