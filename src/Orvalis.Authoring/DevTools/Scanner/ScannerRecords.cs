/*
 * Carries scan results as mutable objects whose constructors copy their arguments into public
 * fields and check nothing. Method and ForForeach each start with an empty list of Variable
 * objects, to be filled after construction; the other types stand alone. Lists and arrays passed
 * in are kept by reference, so a later change by the caller shows here too.
 */
namespace Orvalis.Authoring.DevTools;

// What a scanner of script files notes. The scanner itself is no part of this project.

[Promised]
public sealed class MyScript(string name, string path)
{
    public string name = name;
    public string path = path;
}

[Promised]
public sealed class MyEnum(string name, string[] elements)
{
    public string name = name;
    public string[] elements = elements;
}

[Promised]
public sealed class Method(string name, string type, int methodHeaderLine, int openingBraceLine, int closingBraceLine,
    bool returnVariableFound, List<string> returnVariableNames, bool returnComparisonFound)
{
    public string name = name;
    public string type = type;
    /// <summary>
    /// Null until set from outside, as no constructor parameter supplies it.
    /// </summary>
    public string? access;
    public int openingBraceLine = openingBraceLine;
    public int closingBraceLine = closingBraceLine;
    public int headerLine = methodHeaderLine;
    public List<Variable> variables = [];
    public bool returnVariableFound = returnVariableFound;
    /// <summary>
    /// The caller's own list, unlike variables, which is new for each Method.
    /// </summary>
    public List<string> returning = returnVariableNames;
    public bool returnComparisonFound = returnComparisonFound;
}

[Promised]
public sealed class Variable(string name, string type, bool isArray, bool tryInferType, int startLine, int endLine)
{
    public string name = name;
    public string type = type;
    public bool isArray = isArray;
    public bool tryInferType = tryInferType;
    public int startLine = startLine;
    public int endLine = endLine;

    /// <summary>
    /// Leaves type inference off and both lines at 0, so a range of 0 to 0 can mean that none was
    /// given.
    /// </summary>
    public Variable(string name, string type, bool isArray)
        : this(name, type, isArray, false, 0, 0) { }
}

[Promised]
public sealed class ForForeach(int headerLine, int openingBraceLine, int closingBraceLine)
{
    public int headerLine = headerLine;
    public int openingBraceLine = openingBraceLine;
    public int closingBraceLine = closingBraceLine;
    public List<Variable> variables = [];
}

[Promised]
public sealed class Number(string value, int line, int index)
{
    public string value = value;
    public string? type;
    /// <summary>
    /// False after the three-argument constructor, which leaves type null; code that sets type
    /// later must set this too.
    /// </summary>
    public bool isTypeKnown;
    public int line = line;
    public int index = index;

    public Number(string value, int line, int index, string type)
        : this(value, line, index) => (this.type, isTypeKnown) = (type, true);
}
