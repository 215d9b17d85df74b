/*
 * Types words letter by letter into the anatomy index and the content search, and reports what a
 * letter costs. MeasureSearches times the building of the index first, then opens each screen in
 * turn and hands its field, with the search behind it, to MeasureTyping. There each letter is
 * measured up to twice: by the frames that follow the keystroke, and by a separate, direct call of
 * the search.
 */
namespace Orvalis.Bench;

// Typing in the two searches.
internal sealed partial class ApplicationBench
{
    private const double OneFrame = 16, LongFrame = 70;

    /// <summary>Their first letters match the most.</summary>
    private static readonly string[] Queries = ["artery", "median nerve", "muscle", "femur", "heart"];

    private IEnumerator MeasureSearches()
    {
        double building = Report.Milliseconds(AnatomySearch.Instance.LanguageChange);
        report.AddTime("search index", building, $"{building:F0} ms to build, after first sight", LongFrame);

        AnatomySearchScreen index = AnatomySearchScreen.instance!;
        index.Open();
        yield return MeasureTyping("index", index.inputField, framesToShow: 2,
            text => AnatomySearch.Instance.PerformSearch(text, null, out _, fromContentSearch: false));
        index.Close();

        SearchScreen.instance!.AnimateIn();
        yield return MeasureTyping("content search", SearchScreen.instance.input, framesToShow: 1,
            text => AppSearchManager.Instance.Search(text));
        SearchScreen.instance.AnimateOut();
        yield return Pause(1);
    }

    private IEnumerator MeasureTyping(string what, InputField field, int framesToShow, Action<string> search)
    {
        List<double> untilShown = [], searches = [];
        yield return Pause(1);
        foreach (string query in Queries)
        {
            field.Text = "";
            foreach (char letter in query)
            {
                yield return Pause(0.2f);
                List<double> frames = [];
                SyntheticInput.Type(letter.ToString());
                // TimeFrames asks before each frame, so framesToShow: 2 gives two entries, and
                // their sum is the time until the letter's result is on screen.
                yield return TimeFrames(frames, () => frames.Count < framesToShow);
                untilShown.Add(frames.Sum());
                // The direct call starts at the second letter: "femur" gives four searches, "fe"
                // to "femur", but five times on screen.
                if (field.Text.Length > 1)
                {
                    // A collection is due to all that was made before. Whoever types feels it in the frames, which count it.
                    TimeSpan paused = GC.GetTotalPauseDuration();
                    double taken = Report.Milliseconds(() => search(field.Text));
                    // The total only grows, so the difference is what fell into this call: 12 ms
                    // taken with 3 ms paused count as 9.
                    searches.Add(taken - (GC.GetTotalPauseDuration() - paused).TotalMilliseconds);
                }
            }
        }

        (double median, double average, double longest) = (Report.Median(searches), searches.Average(), searches.Max());
        // The slowest letter decides, not the median. The row after it judges the slowest picture
        // in the same way.
        report.AddTime(
            what, longest, $"a letter costs {median:F1} ms, on average {average:F1} ms, at most {longest:F1} ms", OneFrame);
        report.AddTime("", untilShown.Max(), $"on screen after {Report.Median(untilShown):F0} ms, at most {untilShown.Max():F0} ms",
            TwoFrames);
    }
}
