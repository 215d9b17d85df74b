namespace Orvalis.ContentKit.Tables;

/// <summary>A wrong line in a source table. The message has the form that editors and build tools can jump to.</summary>
public sealed class TableException(string file, int line, string reason) : Exception($"{file}({line}): error: {reason}")
{
    public string Reason { get; } = reason;
}
