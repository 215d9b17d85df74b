/*
 * Reads the words of the command line from the end, taking off one option at a time and applying
 * it to what Read makes of the rest.
 */
namespace Orvalis.Bench.Links;

/// <summary>
/// By default links 0 to 499. Of "--seed 3 --seed 5", the last is taken off first but applied last,
/// so 5 holds. One unknown word makes the whole null.
/// </summary>
internal sealed record LinkOptions(int Seed = 1, int First = 0, int Count = 500, bool OnPhone = false)
{
    /// <summary>Nothing for words that it does not know.</summary>
    public static LinkOptions? Read(string[] words) => words switch
    {
        [] => new LinkOptions(),
        [.. var rest, "--phone"] when Read(rest) is { } options => options with { OnPhone = true },
        [.. var rest, "--seed", var text] when int.TryParse(text, out int seed) && Read(rest) is { } options =>
            options with { Seed = seed },
        [.. var rest, "--first", var text] when int.TryParse(text, out int first) && Read(rest) is { } options =>
            options with { First = first },
        [.. var rest, "--count", var text] when int.TryParse(text, out int count) && Read(rest) is { } options =>
            options with { Count = count },
        _ => null,
    };

    /// <summary>The words that open one of these links alone.</summary>
    public string Again(int index) => $"bench -- links --seed {Seed} --first {index} --count 1{(OnPhone ? " --phone" : "")}";
}
