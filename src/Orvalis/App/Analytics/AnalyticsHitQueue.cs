namespace Orvalis.App;

/// <summary>Holds the reports about the application's own comings and goings until they can be sent, and times its use.</summary>
/// <param name="isReachable">Whether reports can be sent now. Asked only while some wait.</param>
public sealed class AnalyticsHitQueue(Func<bool> isReachable)
{
    public const string totalTimeKey = "Total Time";

    /// <summary>1 while the application runs; a start that finds it so follows a crash.</summary>
    private const string CrashKey = "crashDetection";

    private readonly Queue<IAnalyticsHit> queue = [];
    private readonly OrderedDictionary<string, float> timers = [];
    private readonly Dictionary<string, float> savedTimers = [];
    private EventHit? currentQuiz;

    /// <summary>The timer that starts again after a pause.</summary>
    public string activeTimer { get; private set; } = "";

    private static string ClientID => Settings.GetText(AssetStoreAnalytics.ClientKey);

    /// <summary>At most one. False when none was sent.</summary>
    public bool dequeueAndSend()
    {
        if (queue.Count == 0 || !isReachable())
        {
            return false;
        }

        queue.Dequeue().send();
        return true;
    }

    public void OnAppSleep()
    {
        timers.Keys.ToList().ForEach(key => stopTimerWithKey(key, clearActive: false));
        while (dequeueAndSend())
        {
        }

        Settings.SetInt(CrashKey, 0);
    }

    public void OnAppWakeup()
    {
        startTimerWithKey(totalTimeKey, setActive: false);
        if (activeTimer != "")
        {
            startTimerWithKey(activeTimer, setActive: false);
        }

        if (Settings.GetInt(CrashKey) == 1)
        {
            queue.Enqueue(new ExceptionHit("Possible crash detected: app did not shut down properly", isFatal: true));
        }

        Settings.SetInt(CrashKey, 1);
        queue.Enqueue(new AppViewHit("App Opened"));
        Add("App opens per user", "App Opened", ClientID);
        string facts = AssetStoreAnalytics.FactsCategory;
        Add(facts, "UI Version", Settings.GetInt("deviceType") == 1 ? "IPHONE" : "IPAD");
        Add(facts, "Device Model", Device.Model);
        Add(facts, "OS Version", Device.SystemName);
        Add(facts, "Active Language", Settings.GetText("_zq_lang"));
        Add(facts, "System Language", Device.Language);
    }

    /// <summary>One that runs already is left as it is.</summary>
    public void startTimerWithKey(string key, bool setActive)
    {
        if (timers.TryAdd(key, Clock.Time) && setActive)
        {
            activeTimer = key;
        }
    }

    public void pauseTimerWithKey(string key)
    {
        if (timers.Remove(key, out float start))
        {
            savedTimers[key] = savedTimers.GetValueOrDefault(key) + Clock.Time - start;
        }
    }

    /// <summary>Reports all the time that it has counted.</summary>
    public void stopTimerWithKey(string key, bool clearActive)
    {
        pauseTimerWithKey(key);
        if (savedTimers.Remove(key, out float seconds))
        {
            queue.Enqueue(new EventHit("Time per user (s)", key, ClientID, (int)MathF.Round(seconds)));
        }

        activeTimer = clearActive ? "" : activeTimer;
    }

    [Promised]
    public void clearActiveTimer() => activeTimer = "";

    [Promised]
    public void queueMajorSectionHit(string section, bool isTimed = false) => queue.Enqueue(new AppViewHit(section));

    public void queueOrvalisToolHit(string tool) => Add("Orvalis tool used", tool);

    [Promised]
    public void queueSystemButtonHit(string button, bool activated)
    {
        queueOrvalisToolHit("System button");
        Add("System button used", button, activated ? "On" : "Off");
    }

    [Promised]
    public void queueViewCreation(int total) => Add("Views", "View created");

    [Promised]
    public void queueViewDeletion(int total) => Add("Views", "View deleted");

    [Promised]
    public void queueTourCreation(int total) => Add("Tours", "Tour created");

    [Promised]
    public void queueTourDeletion(int total) => Add("Tours", "Tour deleted");

    [Promised]
    public void queueRateData(string selection) => Add("Rating popup selection", selection);

    [Promised]
    public void queueQuickviewSelectHit(string viewName) => Add("Quickview selected", viewName);

    [Promised]
    public void queueMuscleActionSelectHit(string actionName) => Add("Muscle Action selected", actionName);

    [Promised]
    public void queueFavoriteSelectHit(string type) => Add("Favorite selected", type);

    [Promised]
    public void queueAnimationSelectHit(string animationName) => Add("Animation selected", animationName);

    [Promised]
    public void queueRadiusBlastHit() => Add("Radius Blast", "Radius Blast Hit");

    [Promised]
    public void setupQuizSelectHit(string quizName) => currentQuiz = new EventHit("Quiz selected", quizName, "Questions answered", 0);

    [Promised]
    public void updateQuizSelectHit(int count) =>
        currentQuiz = currentQuiz is null ? null : currentQuiz with { value = currentQuiz.value + count };

    [Promised]
    public void queueQuizSelectHit()
    {
        if (currentQuiz is not null)
        {
            queue.Enqueue(currentQuiz);
            currentQuiz = null;
        }
    }

    private void Add(string category, string action, string label = "") => queue.Enqueue(new EventHit(category, action, label));
}
