using Orvalis.Views;

namespace Orvalis.Accounts;

/// <summary>A link of version 1 to 3, which carries its whole view. Such links are only read.</summary>
/// <param name="InfoLink">None unless the link has the block for it.</param>
/// <param name="Timeline">A gender letter, and then the script.</param>
public sealed record OlderLink(int Version, char SceneCode, string? InfoLink, string Timeline)
{
    /// <summary>The scene code of links that may have an info block.</summary>
    public const char WithInfo = 's';

    /// <summary>None for a text that is too short for what it announces, or names no scene.</summary>
    public static OlderLink? Read(string link)
    {
        if (TimelineLinkFunctions.PayloadOf(link) is not [var version, var scene, .. var body] || version is >= '4' and <= '9')
        {
            return null;
        }

        if (scene is not (>= 'A' and <= 'Z' or 'a' or WithInfo))
        {
            Log.Info($"Invalid Scene: {scene}");
            return null;
        }

        string? info = null;
        if (scene == WithInfo && body.StartsWith('i'))
        {
            if (body.Length < 4 || !body[1..4].All(char.IsAsciiDigit) || 4 + Numbers.ParseIntOr(body[1..4], 0) is var end
                && end > body.Length)
            {
                return null;
            }

            (info, body) = (body[4..end], body[end..]);
        }

        string action = body.IndexOf("An", StringComparison.Ordinal) is >= 0 and var at ? body[..(at + 2)]
            : body[..Math.Min(1, body.Length)];
        bool hasAction = TimelineLinkFunctions.decodeCurrentViewAction(action) != TimelineLinkFunctions.NoAction;
        return new OlderLink(
            char.IsAsciiDigit(version) ? version - '0'
                : 0, scene, info, TimelineLinkFunctions.decode(hasAction ? body[action.Length..] : body));
    }
}
