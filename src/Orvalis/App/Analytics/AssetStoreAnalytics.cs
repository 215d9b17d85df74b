/*
 * Collects usage reports and drives their sending. Each hit's send ends in Report, which logs it
 * and gives its JSON to the UsageClient of the current Instance; the client writes it to a file
 * and, if allowed, keeps it for posting. OnCreate settles the client ID, starts the client's
 * session and reports the machine once per version. From then on OnUpdate drives the queue and the
 * posting, while pause and quit are passed on to them.
 */
using System.Text;
using System.Text.Json.Nodes;
using Stage.Web;

namespace Orvalis.App;

/// <summary>The hub of usage reports: it keeps the anonymous client ID and reports openings, screens and the machine.</summary>
public sealed class AssetStoreAnalytics : Component
{
    public const string ClientKey = "GoogleUniversalAnalytics_clientID";

    private const string StylusCheckedKey = "AlreadyCheckedStylus";
    private const int ShortestClientID = 8;

    private readonly UsageClient ga = new();
    /// <summary>
    /// False at first, so the call from OnFirstFrame counts as a waking unless a resume came before
    /// it; a repeated resume does nothing.
    /// </summary>
    private bool isAwake;

    /// <summary>Without one, as in a test, reports reach only the log.</summary>
    public static AssetStoreAnalytics? Instance
    {
        get => field.OrNull();
        private set;
    }

    public static string appVersion => Constants.ModifiedVersionNumber;

    public AnalyticsHitQueue queue { get; } = new(IsReachable);

    /// <summary>
    /// Both the event category and, behind a prefix, the settings key that marks the facts as sent,
    /// so a new version number sends them again.
    /// </summary>
    internal static string FactsCategory => "SystemInfo_since_v" + appVersion;

    public static int getPOSIXTime() => (int)DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    public static void changeScreen(string screen) => new AppViewHit(screen).send();

    public static void sendSystemInfoEvent(string category, string action, string? label, int value) =>
        new EventHit(category, action, label ?? "", value).send();

    public static void storeSetting_disableAnalyticsByUserOptOut(bool optsOut)
    {
        // UsageClient.MaySend reads this: after opting out, the next Dispatch clears what is
        // unsent, while the local file is still written.
        Settings.SetInt(UsageClient.OptOutKey, optsOut ? 1 : 0);
        Settings.Save();
    }

    /// <summary>The same at every start, which a text's own hash code is not.</summary>
    internal static uint HashOf(params string[] facts) =>
        facts.Aggregate(0u, (hash, fact) => hash ^ DataChecksum.Of(Encoding.UTF8.GetBytes(fact)));

    internal static void Report(IAnalyticsHit hit, JsonObject report)
    {
        Log.Info(hit.toString());
        Instance?.ga.Add(report);
    }

    // Before any creation callback, since those report already.
    protected override void OnAttached() => Instance ??= this;

    protected override void OnCreate()
    {
        if (Instance != this)
        {
            Owner.DestroyNow();
            return;
        }

        Settings.SetText("settings_version_number", appVersion);
        if (Settings.GetText(ClientKey).Length < ShortestClientID)
        {
            // Eight hex digits each for time, random number and machine hash make 24 characters,
            // well over the shortest length accepted.
            uint machine = HashOf(Gpu.Name, Gpu.Version, Device.SystemName, Device.ProcessorType);
            Settings.SetText(ClientKey, $"{getPOSIXTime():X8}{Random.Shared.Next():x8}{machine:X8}");
        }

        // Ahead of the facts, so that lines left from the last run come before them in the unsent
        // list.
        ga.StartSession();
        string factsKey = "GoogleUniversalAnalytics_" + FactsCategory;
        if (!Settings.Has(factsKey))
        {
            Array.ForEach(SystemFacts.All(), fact => sendSystemInfoEvent(FactsCategory, fact.Action, fact.Label, fact.Value));
            Settings.SetInt(factsKey, getPOSIXTime());
        }
    }

    // A start that had to wait for its content has missed the host's first "resume".
    protected override void OnFirstFrame() => OnPauseChanged(paused: false);

    protected override void OnUpdate()
    {
        if (Settings.GetInt("UsingStylus") == 1 && Settings.GetInt(StylusCheckedKey) == 0)
        {
            Settings.SetInt(StylusCheckedKey, 1);
            sendSystemInfoEvent(FactsCategory, "Using Pencil", "yes", 1);
        }

        queue.dequeueAndSend();
        ga.Dispatch();
    }

    protected override void OnPauseChanged(bool paused)
    {
        if (paused)
        {
            queue.OnAppSleep();
        }
        else if (!isAwake)
        {
            // Clearing the mark lets OnUpdate report stylus use once more after each waking.
            Settings.SetInt(StylusCheckedKey, 0);
            queue.OnAppWakeup();
        }

        isAwake = !paused;
    }

    protected override void OnQuit()
    {
        // Sleep comes first, because EndSession saves the unsent lines as they stand at that
        // moment.
        OnPauseChanged(paused: true);
        ga.EndSession();
    }

    /// <summary>The local file always is.</summary>
    private static bool IsReachable() =>
        !UsageClient.MaySend || WebExchange.IsLoopback(Settings.GetText(UsageClient.EndpointKey)) || Device.HasNetwork;
}
