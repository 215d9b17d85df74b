namespace Orvalis.Bench.Cross;

/// <summary>
/// Asks for everything there is, in each way there is: every structure, landmark and view, and some thousand taps. Each asks
/// anew from the whole body.
/// </summary>
internal sealed class Survey(Sequence sequence, TextWriter report)
{
    public const string All = "all";

    private const int TapsInAView = 16;

    /// <summary>Of structures that are labelled together, over so many of the views.</summary>
    private const int LabelSets = 500, ViewsToLabel = 50, VeiledLabels = 300;

    /// <summary>What cannot be otherwise, by its step, with the reason.</summary>
    private static readonly Dictionary<string, string> Exceptions = new()
    {
        [$"{SightActions.Search} 401024"] = "A vitreous body is so clear that no paint shows on it.",
        [$"{SightActions.Search} 401033"] = "Likewise, that of the right eye.",
        [$"{SightActions.Isolate} 401024"] = "Likewise, though it fills the window.",
        [$"{SightActions.Isolate} 401033"] = "Likewise, that of the right eye.",
    };

    private static readonly Dictionary<string, Func<Survey, IEnumerable<IEnumerable<string>>>> Ways = new()
    {
        ["find"] = survey => survey.Each(SightActions.Show),
        ["search"] = survey => survey.Each(SightActions.Search),
        ["neighbors"] = survey => NeighborActions.AfterSome(survey.Each(SightActions.Search)),
        ["isolate"] = survey => survey.Each(SightActions.Isolate),
        ["explore"] = survey => survey.Each(SightActions.Explore),
        ["subjects"] = _ => SubjectActions.Pages().ToArray().Select(Subjects),
        ["landmarks"] = survey => survey.Each(SightActions.Landmark),
        ["labels"] = _ => Enumerable.Range(0, LabelSets).Select(LabelSet),
        ["veiled"] = _ => Enumerable.Range(0, VeiledLabels).Select(number => VeiledLabelActions.Question(number, [.. Views()])),
        ["lab"] = survey => survey.Each(SightActions.Landmark).Select(landmark => landmark.Prepend($"{ViewActions.Open} lab_thigh")),
        ["taps"] = _ => Views().Select(Taps),
        ["wheel"] = survey => Views().SelectMany(_ => survey.Each(SightActions.Wheel), (view, wheel) => wheel.Prepend(view)),
        ["busy"] = _ => Enumerable.Range(0, 1000).Select(number => BusyActions.Question(number, [.. Views()])),
    };

    public static bool Knows(string way) => way == All || Ways.ContainsKey(way);

    /// <summary>Whether what this step asks for cannot show.</summary>
    public static bool IsException(string step) => Exceptions.ContainsKey(step);

    /// <summary>One of several equal parts, so that as many processes can share the work.</summary>
    /// <returns>How many faults each way has.</returns>
    public IReadOnlyDictionary<string, int> Play(string chosen, (int Number, int Of) part)
    {
        Dictionary<string, int> faults = [];
        foreach ((string way, var stories) in Ways.Where(entry => chosen is All || entry.Key == chosen))
        {
            IEnumerable<string>[] own = [.. stories(this).Where((_, index) => index % part.Of == part.Number - 1)];
            int found = own.Sum(Ask);
            report.WriteLine($"{way}: asked {own.Length} times, {found} faults.");
            report.Flush();
            if (found > 0)
            {
                faults[way] = found;
            }
        }

        return faults;
    }

    private static IEnumerable<string> Views() =>
        ViewManager.instance.AllViews.Where(view => !view.IsQuiz()).Select(view => $"{ViewActions.Open} {view.GetViewID()}").ToArray();

    /// <summary>Every second time the body is turned afterwards.</summary>
    private static IEnumerable<string> LabelSet(int number)
    {
        string[] views = [.. Views()];
        yield return views[number * ViewsToLabel / LabelSets * views.Length / ViewsToLabel];
        yield return $"{OverlayActions.LabelSome} {number}";
        for (int turns = number % 2 * 4; turns > 0; turns--)
        {
            yield return BodyActions.Turn;
        }
    }

    /// <summary>What shows is known only when the step before has been played.</summary>
    private static IEnumerable<string> Taps(string view, int place)
    {
        yield return view;
        var random = new Random(place);
        for (int tap = 0; tap < TapsInAView && PatientUser.MayTouchBody; tap++)
        {
            string[] shown = [.. PatientUser.StructuresInSight().Keys];
            if (shown.Length == 0)
            {
                yield break;
            }

            yield return $"{BodyActions.Tap} {shown[random.Next(shown.Length)]}";
        }
    }

    private static IEnumerable<string> Subjects(string page)
    {
        yield return $"{SubjectActions.OpenPage} {page}";
        foreach (string id in SubjectActions.Subject().ToArray())
        {
            yield return $"{SubjectActions.Click} {id}";
        }
    }

    private IEnumerable<IEnumerable<string>> Each(string action) =>
        sequence.ChoicesOf(action).Select(choice => new[] { $"{action} {choice}" }).ToArray();

    private int Ask(IEnumerable<string> steps)
    {
        int found = 0;
        foreach (CrossFault fault in sequence.Replay(steps).Where(fault => !IsException(fault.Steps[^1])))
        {
            found++;
            report.WriteLine($"{fault.Text}\n    {fault.Story}");
            report.Flush();
        }

        return found;
    }
}
