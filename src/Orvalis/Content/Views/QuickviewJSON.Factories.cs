namespace Orvalis.Content;

public partial class QuickviewJSON
{
    /// <summary>A view that is not in the content pack. Like all made here, it has no entry ID.</summary>
    public static QuickviewJSON Create(string? timeline, string? gender, string? scene, ViewSettingsJSON? settings = null)
    {
        var view = new QuickviewJSON
        {
            fields = { id = "", name = "", system = "", app = "", infoLink = "" },
        };
        (view.fields.timeline, view.fields.gender, view.fields.scene) = (timeline, gender, scene);
        view.SetViewSettingsJSON(settings ?? ViewSettings.GetDefaultViewSettings(scene));
        return view;
    }

    public static QuickviewJSON CreateForFavorite(
        string? timeline, string? gender, string? scene, string? settingsFileName, string? infoText)
    {
        QuickviewJSON view = Create(timeline, gender, scene, CopyForSavedView(settingsFileName, ViewSettings.INFO_BOX_FAVORITES));
        view.fields.infoLink = infoText;
        return view;
    }

    /// <summary>A tour of copies of the stops; the stops themselves stay as they are.</summary>
    public static QuickviewJSON CreateForShareableContentTour(string? tourName, IEnumerable<QuickviewJSON> stops)
    {
        List<QuickviewJSON> copies = [.. stops.Select(stop => CreateFromQuickviewJSON(stop))];
        foreach (QuickviewJSON stop in copies)
        {
            stop.AddCustomDataKeyVal(ViewSettings.INFO_BOX_IS_ALWAYS_ON_TOUR, true);
            stop.AddCustomDataKeyVal(ViewSettings.INFO_BOX_TITLE_TYPE, ViewSettings.INFO_BOX_PARENT_QUICKVIEW_NAME);
        }

        return CreateTour(tourName, copies);
    }

    /// <summary>A tour from the parallel lists of the older format: one stop for each timeline.</summary>
    public static QuickviewJSON CreateForOldTour(
        string? tourName,
        IReadOnlyList<string?> timelines,
        IReadOnlyList<string?> genders,
        IReadOnlyList<string?> scenes,
        IReadOnlyList<string?>? settingsFileNames,
        IReadOnlyList<string?>? infoTexts)
    {
        List<QuickviewJSON> stops = [];
        for (int i = 0; i < timelines.Count; i++)
        {
            string? scene = scenes.ElementAtOrDefault(i);
            QuickviewJSON stop = Create(
                timelines[i],
                genders.ElementAtOrDefault(i),
                string.IsNullOrWhiteSpace(scene) ? AppDataRootManager.GetDefaultSceneName() : scene,
                SettingsOfOldStop(settingsFileNames?.ElementAtOrDefault(i)));
            stop.fields.id = "tour_view_" + Numbers.Format(i);
            stop.fields.infoLink = infoTexts?.ElementAtOrDefault(i) ?? "";
            stops.Add(stop);
        }

        return CreateTour(tourName, stops);
    }

    private static QuickviewJSON CreateTour(string? name, List<QuickviewJSON> stops)
    {
        QuickviewJSON tour = Create(null, null, null, ViewSettings.GetTourViewSettings(""));
        tour.fields.name = name;
        tour.fields.subviewSelectionInterface = "tour";
        tour.fields.subviews = stops;
        return tour;
    }

    private static ViewSettingsJSON SettingsOfOldStop(string? fileName)
    {
        if (CopyForSavedView(fileName, ViewSettings.INFO_BOX_PARENT_QUICKVIEW_NAME) is not { } settings)
        {
            return ViewSettings.GetTourViewSettings("");
        }

        settings.fields[ViewSettings.INFO_BOX_IS_ALWAYS_ON_TOUR] = ViewSettings.YES;
        settings.fields[ViewSettings.ISOLATE_MODE] = ViewSettings.NO;
        return settings;
    }

    private static ViewSettingsJSON? CopyForSavedView(string? fileName, string titleType)
    {
        if (string.IsNullOrEmpty(fileName))
        {
            return null;
        }

        var settings = ViewSettingsJSON.CreateFromTemplate(ViewSettings.LoadViewSettings(fileName));
        settings.fields[ViewSettings.INFO_BOX_TITLE_TYPE] = titleType;
        settings.fields[ViewSettings.SAVE_VIEW] = ViewSettings.NO;
        settings.fields[ViewSettings.SHOW_VIEW_TITLE_TEXT] = ViewSettings.NO;
        return settings;
    }
}
