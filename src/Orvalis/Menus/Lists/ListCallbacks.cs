namespace Orvalis.Menus;

/// <summary>
/// The operations that list records may name, as "Name" or "Name|argument". Records are data, so they reach only what a
/// feature has registered here.
/// </summary>
public static class ListCallbacks
{
    private static readonly Dictionary<(string Name, Type? Argument), Operation> operations = [];

    static ListCallbacks() => World.Cleared += operations.Clear;

    /// <param name="isOffered">While it answers no, a row that names the operation is left out of its list.</param>
    public static void Register(string name, Action action, Func<bool>? isOffered = null) =>
        operations[(name, null)] = new Operation(_ => action(), isOffered);

    /// <inheritdoc cref="Register(string, Action, Func{bool}?)"/>
    public static void Register(string name, Action<string> action, Func<bool>? isOffered = null) =>
        operations[(name, typeof(string))] = new Operation(argument => action((string)argument!), isOffered);

    /// <summary>An operation that fills the right-hand text of a row of the kind "Text Based on Function".</summary>
    public static void RegisterText(string name, Action<UITextCS> fill) =>
        operations[(name, typeof(UITextCS))] = new Operation(text => fill((UITextCS)text!), null);

    /// <summary>An unknown name is logged, for its row will be missing.</summary>
    public static bool Offers(string callback)
    {
        (string name, string? argument) = Parse(callback);
        if (operations.TryGetValue((name, argument?.GetType()), out Operation? operation))
        {
            return operation.IsOffered?.Invoke() != false;
        }

        Log.Once(LogLevel.Warning, Unknown(name));
        return false;
    }

    /// <summary>An empty text sends nothing; an unknown name is logged.</summary>
    public static void Send(string? callback)
    {
        if (!string.IsNullOrEmpty(callback))
        {
            (string name, string? argument) = Parse(callback);
            Run(name, argument);
        }
    }

    public static void FillText(string name, UITextCS text) => Run(name, text);

    private static string Unknown(string name) => $"A list names the operation \"{name}\", which does not exist.";

    private static (string Name, string? Argument) Parse(string callback) =>
        callback.Split('|') is [var name, var argument, ..] ? (name, argument) : (callback, null);

    private static void Run(string name, object? argument)
    {
        if (!operations.TryGetValue((name, argument?.GetType()), out Operation? operation))
        {
            Log.Warning(Unknown(name));
            return;
        }

        // One that fails must not leave its screen half refreshed or half closed.
        try
        {
            operation.Run(argument);
        }
        catch (Exception error)
        {
            Log.Error($"The list operation \"{name}\" failed", error);
        }
    }

    private sealed record Operation(Action<object?> Run, Func<bool>? IsOffered);
}
