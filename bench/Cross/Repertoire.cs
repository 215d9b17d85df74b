using Orvalis.Bench.Soak;

namespace Orvalis.Bench.Cross;

/// <summary>All that users can do, drawn by chance or found by the words of a step.</summary>
internal sealed class Repertoire
{
    private const int Tries = 200;

    private readonly UserAction[] actions;

    public Repertoire(PatientUser user)
    {
        UserAction[] all = [.. Every<IActions>().SelectMany(feature => feature.Actions(user))];
        WaysBack = [.. all.Where(action => action.Name.StartsWith(ReturnActions.Prefix, StringComparison.Ordinal))];
        actions = [.. all.Except(WaysBack).SelectMany(action => Enumerable.Repeat(action, action.Weight))];
    }

    /// <summary>Those of <see cref="ReturnActions"/>, which are never drawn.</summary>
    public UserAction[] WaysBack { get; }

    /// <summary>One of each class in this program that is such a thing, in an order that does not change.</summary>
    public static T[] Every<T>() =>
    [
        .. typeof(Repertoire).Assembly.GetTypes().Where(type => type.IsClass && type.IsAssignableTo(typeof(T)))
            .OrderBy(type => type.Name, StringComparer.Ordinal).Select(type => (T)Activator.CreateInstance(type)!),
    ];

    /// <summary>None when it cannot be done at this moment.</summary>
    public static Step? Draw(UserAction action, Random random) =>
        action.Choices().ToArray() is { Length: > 0 } choices ? new Step(action, choices[random.Next(choices.Length)]) : null;

    /// <summary>Where little can be done, chance may miss it again and again.</summary>
    public Step Draw(Random random) =>
        Enumerable.Range(0, Tries).Select(_ => actions[random.Next(actions.Length)]).Concat(actions)
            .Select(action => Draw(action, random))
            .FirstOrDefault(step => step is not null) ?? throw new SoakFailure("Nothing can be done any more.");

    public Step Find(string words)
    {
        UserAction action = actions.Concat(WaysBack)
            .Where(action => words == action.Name || words.StartsWith(action.Name + " ", StringComparison.Ordinal))
            .MaxBy(action => action.Name.Length) ?? throw new ArgumentException($"There is no step \"{words}\".");
        return new Step(action, words[action.Name.Length..].Trim());
    }
}
