namespace Orvalis.Authoring;

/// <summary>Ends a job for a reason that its user can mend. The message is a sentence that says where to look.</summary>
public sealed class JobStoppedException(string message) : Exception(message)
{
    public static JobStoppedException At(string file, int line, string fault) => new($"{file}({line}): {fault}");
}
