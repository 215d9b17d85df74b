using System.Text.RegularExpressions;
using Stage.Web;

namespace Orvalis.Authoring;

/// <summary>
/// Which service the tool talks to, where its project lies, and the fixed entry IDs of that space. They come from a
/// JSON file and from the environment, which overrules it.
/// </summary>
public sealed partial class ToolSettings
{
    public const string BaseServer = "baseServer";
    public const string UploadServer = "uploadServer";
    public const string SpaceID = "spaceID";
    public const string ManagementToken = "managementToken";
    public const string DeliveryToken = "deliveryToken";
    public const string PreviewToken = "previewToken";
    public const string ProjectFolder = "projectFolder";
    public const string AudioFolder = "audioFolder";
    public const string MuscleIndexFolder = "muscleIndexFolder";
    public const string AppName = "appName";
    public const string QuizCollectionIDs = "quizCollectionIDs";
    public const string BonyIconIDs = "bonyIconIDs";
    public const string DetailsIconIDs = "detailsIconIDs";
    public const string QuizViewSettingsID = "quizViewSettingsID";
    public const string CrossSectionViewSettingsID = "crossSectionViewSettingsID";
    public const string CorrectedQuestionID = "correctedQuestionID";
    public const string FurtherAnswerIDs = "furtherAnswerIDs";
    public const string UITextListID = "uiTextListID";
    public const string FeatureIDs = "featureIDs";

    private const char Separator = '|';

    private static readonly Dictionary<string, int> ListLengths =
        new() { [QuizCollectionIDs] = 5, [BonyIconIDs] = 4, [DetailsIconIDs] = 2 };

    private readonly Dictionary<string, string> values = [];

    /// <summary>Those that some job reads. The delivery and the preview token are only held.</summary>
    public static IReadOnlyList<string> Used { get; } =
    [
        BaseServer, UploadServer, SpaceID, ManagementToken, ProjectFolder, AudioFolder, MuscleIndexFolder, AppName,
        QuizCollectionIDs, BonyIconIDs, DetailsIconIDs, QuizViewSettingsID, CrossSectionViewSettingsID, CorrectedQuestionID,
        FurtherAnswerIDs, UITextListID, FeatureIDs,
    ];

    /// <summary>What every job needs.</summary>
    public static IReadOnlyList<string> Basic { get; } = [BaseServer, SpaceID, ManagementToken];

    public static IReadOnlyList<string> Secrets { get; } = [ManagementToken, DeliveryToken, PreviewToken];

    /// <summary>Empty when it is not set. The IDs of a list stand between bars.</summary>
    public string this[string name]
    {
        get => values.GetValueOrDefault(name, "");
        set => values[name] = value.Trim();
    }

    /// <summary>The file need not exist. Folders in it are counted from the file's own.</summary>
    /// <exception cref="FormatException">With a sentence for the user, which quotes nothing of the file.</exception>
    public static ToolSettings Load(string file, Func<string, string?> environment)
    {
        var settings = new ToolSettings();
        JsonNode? stored = File.Exists(file) ? Read(file) : null;
        foreach (string name in Used.Union(Secrets))
        {
            string? value = stored.Member(name) is JsonArray list
                ? string.Join(Separator, list.Select(Json.Text))
                : stored.Member(name).Text();
            if (value is { Length: > 0 } && name is ProjectFolder or AudioFolder or MuscleIndexFolder)
            {
                value = Path.GetFullPath(value, Path.GetDirectoryName(Path.GetFullPath(file))!);
            }

            settings[name] = environment(VariableOf(name)) is { Length: > 0 } given ? given : value ?? "";
        }

        return settings;
    }

    /// <summary>"spaceID" gives ORVALIS_AUTHORING_SPACE_ID.</summary>
    public static string VariableOf(string name) => "ORVALIS_AUTHORING_" + WordStart().Replace(name, "_").ToUpperInvariant();

    /// <summary>Set, and in a form that can be used. A token travels unencrypted only within this machine.</summary>
    public bool IsUsable(string name) => name switch
    {
        BaseServer or UploadServer => WebExchange.IsAllowed(this[name])
            && new Uri(this[name]) is { UserInfo: "", Query: "", Fragment: "" },
        ManagementToken => this[name] != "" && this[name].All(letter => letter is > ' ' and <= '~'),
        _ when ListLengths.TryGetValue(name, out int length) => Split(this[name]).Length == length,
        _ => this[name] != "",
    };

    /// <exception cref="JobStoppedException">It is not usable.</exception>
    public string Require(string name) =>
        IsUsable(name) ? this[name] : throw new JobStoppedException($"The setting {name} is missing or unusable.");

    /// <inheritdoc cref="Require"/>
    public string[] RequireList(string name) => Split(Require(name));

    /// <summary>For what a service or the transport has said, which may quote the request.</summary>
    public string WithoutSecrets(string text) => Secrets.Select(name => this[name]).Where(secret => secret != "")
        .Aggregate(text, (rest, secret) => rest.Replace(secret, "***").Replace(Uri.EscapeDataString(secret), "***"));

    private static string[] Split(string list) =>
        list.Split(Separator, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    private static JsonObject Read(string file)
    {
        try
        {
            return System.Text.Json.JsonSerializer.Deserialize<JsonObject>(File.ReadAllText(file)) ?? [];
        }
        catch (System.Text.Json.JsonException error)
        {
            throw new FormatException($"{file}({error.LineNumber + 1}): the settings are not a JSON object.");
        }
    }

    [GeneratedRegex("(?<=[a-z])(?=[A-Z])")]
    private static partial Regex WordStart();
}
