/*
 * Holds a tour's stops as parallel lists, filled by LibrarySamples or, through Take, from a file.
 * GetQuickviewJSON turns them into one tour, which the conversion stores as the content of a new
 * item.
 */
using System.Xml.Linq;

namespace Orvalis.Accounts;

/// <summary>A tour of the older library: parallel lists with one entry for each stop.</summary>
public sealed class TourLibraryEntry : LibraryEntry
{
    public const string FileExtension = ".tour";

    public readonly List<string> timelineList = [], genderList = [], sceneList = [], viewSettingsList = [], infoTextList = [];

    /// <summary>0 for a user's tour, else the number of the sample.</summary>
    public int sample;

    private QuickviewJSON? quickview;

    public TourLibraryEntry() { }

    public TourLibraryEntry(string name)
        : base(name) { }

    public override string entryTypeString => "_tour";

    protected override string Extension => FileExtension;

    /// <summary>
    /// The keys are the element names in the file, for writing and reading alike, so renaming a
    /// field changes the format. Each call makes a new dictionary around the same lists, so what
    /// Take adds lands in the fields.
    /// </summary>
    private OrderedDictionary<string, List<string>> Lists => new()
    {
        [nameof(timelineList)] = timelineList,
        [nameof(genderList)] = genderList,
        [nameof(sceneList)] = sceneList,
        [nameof(viewSettingsList)] = viewSettingsList,
        [nameof(infoTextList)] = infoTextList,
    };

    public static TourLibraryEntry? Deserialize(string path) => Read<TourLibraryEntry>(path);

    /// <summary>
    /// Built once; changes to the lists after the first call do not show in the result.
    /// </summary>
    public override QuickviewJSON GetQuickviewJSON() => quickview ??= MakeTour();

    public override Texture? LoadThumbTex() => sample is 1 or 2 ? LibrarySamples.TourPicture(sample) : base.LoadThumbTex();

    private QuickviewJSON MakeTour()
    {
        QuickviewJSON tour =
            QuickviewJSON.CreateForOldTour(name, timelineList, genderList, sceneList, viewSettingsList, infoTextList);
        // LibrarySamples fills infoTextList only when the stops differ in gender, so only such a
        // sample opens its info with the view.
        if (sample > 0 && infoTextList.Count > 0)
        {
            tour.GetSubviews()?.ForEach(stop => stop.AddCustomDataKeyVal(ViewSettings.INFO_OPENS_WITH_VIEW, true));
        }

        return tour;
    }

    protected override bool IsWhole() => timelineList.Count > 0;

    protected override XElement?[] OwnElements() =>
    [
        Element(nameof(sample), sample),
        .. Lists.Select(list => Element(list.Key, list.Value.Select(text => Element("string", text)))),
    ];

    protected override void Take(string field, XElement element)
    {
        if (Lists.TryGetValue(field, out List<string>? list))
        {
            // Empty "string" children are added as "", which keeps the lists in step: "a", "", "b"
            // stay three stops.
            list.AddRange(element.Elements().Select(TextIn));
        }
        else if (field == nameof(sample))
        {
            sample = NumberIn(TextIn(element));
        }
        else
        {
            base.Take(field, element);
        }
    }
}
