namespace Stage.Hosting;

/// <summary>
/// This machine lacks something the program needs. The message is one sentence for the user that says what to do.
/// </summary>
public sealed class StartupException(string advice) : Exception(advice);
