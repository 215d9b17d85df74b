using System.Text.RegularExpressions;
using Orvalis.Accounts;

namespace Orvalis.Views;

// The texts of share links. They come from strangers: whatever lacks a piece is no link.
public static partial class TimelineLinkFunctions
{
    public const string NoAction = "normal_quickview";
    public const string ExpansionPairsPath = "tables/expansion-pairs";

    private const int LongestLink = 64 * 1024, PairsBeforeBrace = 33, ShownInLog = 6;
    private const string SceneCodes = "ABCDEFHIJKLMNOPQRSTUVWXYZa";

    private static readonly string[] Scenes =
    [
        "auditory_apparatus", "ear", "eye", "skin", "tongue", "tongue_surface", "bonelayers", "femur", "vasculature",
        "skull_sagittal",
        "skull_coronal", "skull_exploded", "bone", "alveolar_sacs", "alveolus", "nephrons", "dental_arches", "dental_anatomy",
        "tooth_canine", "simplified_nephron", "tooth_incisor", "tooth_molar_2_roots", "tooth_molar_3_roots", "tooth_premolar",
        "small_intestine", "intestinal_villi",
    ];

    private static readonly (string Code, string Word)[] ActionRegions =
    [
        ("AcSH", "action_shoulder"), ("AcTH", "action_thorax"), ("AcHI", "action_hip"), ("AcLE", "action_leg"),
        ("AcNE", "action_neck"),
        ("AcHE", "action_head"), ("AcSP", "action_spine"), ("AcFR", "action_forearm"), ("AcFO", "action_foot"),
    ];

    public static int getCurrentVersion() => 4;

    /// <summary>The first version whose links name a view on the server.</summary>
    [Promised]
    public static int GetFirstVersionForShareableContent() => 4;

    public static bool olderVersion(int version) => version < getCurrentVersion();

    public static string GetShareLinkHeader() =>
        $"{AppDataRootManager.GetAppSharelinkURLSchemes()}://{Numbers.Format(getCurrentVersion())}_";

    /// <summary>The address of the share page that hands this link to the application.</summary>
    public static string WebForm(string link) =>
        link.Split("://", 2) is [var scheme, var payload] && !link.StartsWith("http", StringComparison.Ordinal)
            ? $"{ServerAddress.SharePage}/share/?p={scheme}&t={payload}"
            : link;

    /// <summary>Of either form; empty when there is none.</summary>
    public static string PayloadOf(string link)
    {
        link = link.Trim();
        return link.Length > LongestLink ? ""
            : !link.StartsWith("http", StringComparison.Ordinal) ? link.Split('/').ElementAtOrDefault(2) ?? ""
            : link.Split("&t=") is [_, .., var last] ? last : "";
    }

    /// <summary>What a server link names. Whatever a mail program has appended is ignored.</summary>
    public static (string ShareLinkID, string ContentLink)? PiecesOf(string link) =>
        ServerPayload().Match(PayloadOf(link)) is { Success: true } found ? (found.Groups[1].Value, found.Groups[2].Value) : null;

    /// <summary>Whether it can be opened, as far as its text tells.</summary>
    public static bool IsLink(string text) => checkUserAccountShareLinkValidity(text) || checkValidity(text);

    public static bool checkUserAccountShareLinkValidity(string link) => PiecesOf(link) is not null;

    public static void LaunchShareLink(string link)
    {
        if (PiecesOf(link) is var (id, contentLink))
        {
            UniversalAppMaster.instance.StartRoutine(
                ShareableContentDatabaseManager.Instance.GetShareLinkFromServerAndLaunch(id, contentLink));
        }
    }

    /// <summary>Whether it is an older link that expands to a script.</summary>
    public static bool checkValidity(string link)
    {
        Log.Info("CHECK VALIDITY OF STRING: " + ForLog(link));
        if (OlderLink.Read(link)?.Timeline is not { } timeline)
        {
            return false;
        }

        string? fault = timeline.Contains("|}") || timeline.Contains(".}") ? "INVALID!"
            : timeline.AsSpan().Count('{') != timeline.AsSpan().Count('}') ? "Something is Invalid" : null;
        if (fault is not null)
        {
            Log.Info(fault);
        }

        return fault is null && timeline is ['X' or 'Y', ..];
    }

    /// <summary>Its first characters. Whoever has a whole link has its view, and users send their log to others.</summary>
    public static string ForLog(string link) =>
        PayloadOf(link) is { Length: > ShownInLog } payload ? payload[..ShownInLog] + "…" : "not a link";

    public static string decode(string compacted)
    {
        IEnumerable<string[]> pairs = (Resources.LoadText(ExpansionPairsPath, ".tsv") ?? "")
            .Split('\n', StringSplitOptions.RemoveEmptyEntries).Skip(1).Select(line => line.Split('\t'));
        foreach ((int index, string[] pair) in pairs.Index())
        {
            compacted = (index == PairsBeforeBrace ? compacted + "}" : compacted).Replace(pair[1], pair[2]);
        }

        return compacted;
    }

    /// <summary>Empty for the default scene.</summary>
    public static string decodeCurrentScene(char code) => Scenes.ElementAtOrDefault(SceneCodes.IndexOf(code)) ?? "";

    public static string decodeCurrentViewAction(string text) =>
        Array.Find(ActionRegions, region => text.Contains(region.Code)) is ({ } code, var word)
            ? text.Replace(code, word).Replace("An", "")
            : NoAction;

    [GeneratedRegex(@"\A[4-9][0-9]?_([A-Za-z0-9-]{1,100})_([A-Za-z0-9_]{1,100})(?![A-Za-z0-9_])")]
    private static partial Regex ServerPayload();
}
