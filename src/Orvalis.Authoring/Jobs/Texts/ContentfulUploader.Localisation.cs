/*
 * Moves display texts of several content types into interface text entries of their own, and
 * checks the result. LinkedTexts says which fields take part, and LinkFields derives the name of
 * the link field from each. The conversion creates, publishes and links the texts; the
 * confirmation compares old field and linked text in each language. Two further jobs find listed
 * texts that no feature uses and fill gaps in the names of structures. Fetches and requests leave
 * their result in currentJSONList or currentJSON, so it must be taken from there before the next
 * request.
 */
namespace Orvalis.Authoring;

// Display texts move into shared interface texts, linked through a field beside the old one; and the checks of that.
public sealed partial class ContentfulUploader
{
    /// <summary>
    /// Read by both the conversion and the confirmation, so a field added here is converted and
    /// checked alike. The content type also needs the matching field with "Link" at the end of its
    /// name.
    /// </summary>
    private static readonly (string ContentType, string[] Fields)[] LinkedTexts =
    [
        (Names.Animation, ["name"]),
        (Names.AnimationPack, ["name"]),
        (Names.Quiz, ["name"]),
        (Names.CrossSection, ["name", "bottomFlipName", "topFlipName"]),
        (Names.CrossSectionSlice, ["name"]),
        (Names.MuscleAction, ["name", "info"]),
        (Names.OnboardingBullet, ["title", "description"]),
        (Names.OnboardingSlide, ["title"]),
        (Names.OnboardingSlideshow, ["helpTitle"]),
        (Names.PromotedApp, ["name", "description"]),
        (Names.Quickview, ["name"]),
    ];

    public void ConvertLocalizationsToUITextButton() => StartJob(ConvertLocalizationsToUITextForAllNecessaryContentTypes);

    public void ConfirmLocalizationsMatchUITextButton() => StartJob(ConfirmLocalizationsMatchUIText);

    public void CompareUITextToFeaturesButton() => StartJob(CompareUITextToFeatures);

    /// <summary>Despite its name, it writes.</summary>
    public void TestStructuresMissingLocalizationsButton() => StartJob(TestStructuresMissingLocalizationsCoroutine);

    public IEnumerator ConvertLocalizationsToUITextForAllNecessaryContentTypes()
    {
        Log.Info("ConvertLocalizationsToUITextForAllNecessaryContentTypes - Begin");
        yield return FetchAll(Names.UIText);
        // Built before the loop, because fetching the first content type replaces currentJSONList.
        // Only texts with an id of their own take part, so an English text held solely by an entry
        // without one does not count as existing.
        EntryMap uiTextEnglishToEntry =
            new EntryMap("interface text").Fill(currentJSONList.Where(text => text.IsSet("id")), text => text.TextOf("text"));
        foreach ((string contentType, string[] fields) in LinkedTexts)
        {
            yield return ConvertLocalizationsToUIText(contentType, LinkFields(fields), uiTextEnglishToEntry);
        }

        Log.Info("ConvertLocalizationsToUITextForAllNecessaryContentTypes - End");
    }

    /// <param name="uiTextDict">By English text. The texts that are created join it.</param>
    public IEnumerator ConvertLocalizationsToUIText(string contentType, IReadOnlyDictionary<string, string> oldFieldToNewField,
        EntryMap uiTextDict)
    {
        Log.Info($"ConvertLocalizationsToUIText: {contentType} - Begin");
        yield return GetAllEntriesWithContentType(contentType, PageSize);
        List<string> problemEntries = [];
        foreach (JsonNode entry in Each(Listed()))
        {
            bool hasChanged = false;
            // A field whose link is already set is passed over, so a second run takes up only what
            // the first left unlinked.
            foreach ((string oldField, string newField) in oldFieldToNewField
                .Where(field => !entry.IsSet(field.Value) && HasTextToLink(entry, field.Key)))
            {
                // An equal English text is not linked automatically; the entry goes to the
                // problems file to be settled by hand. Because new texts join the map, two entries
                // both named "Bend" give one new text for the first and one problem line for the
                // second.
                if (uiTextDict.Find(entry.TextOf(oldField)) is not null)
                {
                    problemEntries.Add($"{contentType} - {entry.ID()}");
                    continue;
                }

                // The new text is named after its origin: field "name" of entry "abc" gives
                // "abc_name". The field is taken over whole, not just in English, since the
                // confirmation later compares all languages.
                yield return CreateEntry(
                    Names.UIText, EntryJson.Named($"{entry.ID()}_{oldField}").SetWhole("text", entry.Field(oldField)));
                // Null means that the text was not created. The field then stays unlinked and is
                // tried again on the next run. Otherwise uiTextEntry keeps hold of the new entry,
                // because publishing puts its own result into currentJSON.
                if (currentJSON is not { } uiTextEntry)
                {
                    continue;
                }

                uiTextDict.TryAdd(entry.RequireText(oldField), uiTextEntry);
                yield return PublishEntry(uiTextEntry);
                // A failed publication is only logged. The text exists by now, so the link is
                // still set, and the text remains to be published.
                if (currentJSON is null)
                {
                    Log.Error($"Failed to publish {contentType} - {entry.ID()}: {oldField}");
                }

                entry.Set(newField, MakeEntryLink(uiTextEntry));
                hasChanged = true;
            }

            // Saved once after all fields, so an entry with three converted fields is written
            // once, and one without a change is not written.
            if (hasChanged)
            {
                yield return SaveEntry(entry);
            }
        }

        AppendProblems(problemEntries);
        Log.Info($"ConvertLocalizationsToUIText: {contentType} - End");
    }

    public IEnumerator ConfirmLocalizationsMatchUIText()
    {
        Log.Info("ConfirmLocalizationsMatchUIText - Begin");
        yield return FetchAll(Names.UIText);
        // Keyed by sys.id, as that is what a link holds; the conversion keys the same entries by
        // English text.
        EntryMap uiTextIDToEntry = ListedBySysID();
        foreach ((string contentType, string[] fields) in Each(LinkedTexts))
        {
            yield return ConfirmLocalizationsMatchUITextForContentType(contentType, LinkFields(fields), uiTextIDToEntry);
        }

        Log.Info("ConfirmLocalizationsMatchUIText - End");
    }

    /// <param name="uiTextDict">By sys.id.</param>
    public IEnumerator ConfirmLocalizationsMatchUITextForContentType(string contentType,
        IReadOnlyDictionary<string, string> oldFieldToNewField, EntryMap uiTextDict)
    {
        Log.Info($"ConfirmLocalizationsMatchUITextForContentType: {contentType} - Begin");
        yield return GetAllEntriesWithContentType(contentType, PageSize);
        List<string> findings = [];
        foreach (JsonNode entry in currentJSONList)
        {
            foreach ((string oldField, string newField) in oldFieldToNewField.Where(field => HasTextToLink(entry, field.Key)))
            {
                // Fields without English text were filtered out above, so an empty link here means
                // a text that has not been converted, and is reported as missing.
                string? linkedID = entry.Value(newField).SysID();
                // Yields one fault per language in which the texts differ, the language being the
                // fault itself, or a single fault if the link leads to no known text.
                IEnumerable<string> faults = uiTextDict.Find(linkedID) is { } text
                    ? Languages.All.Where(locale => entry.TextOf(oldField, locale) != text.TextOf("text", locale))
                    : ["Missing link: " + linkedID];
                findings.AddRange(faults.Select(fault => $"{contentType} - {entry.ID()} - {oldField}: {fault}"));
            }
        }

        AppendProblems(findings);
        Log.Info($"ConfirmLocalizationsMatchUITextForContentType: {contentType} - End");
    }

    /// <summary>Lists the texts of the application's list that no feature uses.</summary>
    public IEnumerator CompareUITextToFeatures()
    {
        Log.Info("CompareUITextToFeatures - Begin");
        (string listID, string[] features) =
            (settings.Require(ToolSettings.UITextListID), settings.RequireList(ToolSettings.FeatureIDs));
        yield return FetchAll(Names.UIText);
        EntryMap uiTextIDToEntry = ListedBySysID();
        List<string> listed = [], featureIDs = [];
        yield return ReadTextIDs(listID, uiTextIDToEntry, listed);
        // Serves only to report duplicates. The list itself keeps them, which does no harm below
        // because Except returns each ID once: a, b, b against a feature with a leaves just b.
        HashSet<string> orvalisIDs = [];
        foreach (string id in listed)
        {
            if (!orvalisIDs.Add(id))
            {
                Log.Error("Orvalis UI Text List has a duplicate: " + id);
            }
        }

        foreach (string feature in Each(features))
        {
            yield return ReadTextIDs(feature, uiTextIDToEntry, featureIDs);
        }

        List<string> missing = [.. listed.Except(featureIDs)];
        Log.Info("Total missing IDs: " + missing.Count);
        // Adds no line when nothing is missing, but the count of 0 is still logged.
        AppendProblems(missing, evenIfNone: true);
        Log.Info("CompareUITextToFeatures - End");
    }

    /// <summary>Gives a published structure its English name in each language in which it has none.</summary>
    public IEnumerator TestStructuresMissingLocalizationsCoroutine()
    {
        Log.Info("TestStructuresMissingLocalizationsCoroutine - Begin");
        yield return Rewrite(Names.Structure, structure =>
        {
            List<string> missing = [.. Languages.All.Where(locale => string.IsNullOrEmpty(structure.TextOf("name", locale)))];
            // There is nothing to copy if no name is missing or if the English one is. The pattern
            // looks for English only at the head of the list, so it relies on English being first
            // in Languages.All.
            if (missing is [] or [Languages.English, ..] || !structure.IsPublished()
                || structure.TextOf("objectId") is not { } id)
            {
                return false;
            }

            Log.Info("Structure updating: " + id);
            missing.ForEach(locale => structure.Set("name", structure.Value("name"), locale));
            return true;
        });
        Log.Info("TestStructuresMissingLocalizationsCoroutine - End");
    }

    /// <summary>
    /// Turns "bottomFlipName" into the pair "bottomFlipName" and "bottomFlipNameLink", and keeps
    /// the order of the table.
    /// </summary>
    private static OrderedDictionary<string, string> LinkFields(string[] fields) =>
        new(fields.Select(field => KeyValuePair.Create(field, field + "Link")));

    /// <summary>What the translators' service left behind is passed over in silence.</summary>
    private static bool HasTextToLink(JsonNode entry, string field)
    {
        if (new[] { entry.ID(), entry.TextOf(field) }.Any(text =>
            text?.Contains("smartling", StringComparison.OrdinalIgnoreCase) == true))
        {
            return false;
        }

        if (string.IsNullOrEmpty(entry.TextOf(field)))
        {
            Log.Info($"This entry has no English text: {entry.ID()}. It is being skipped.");
            return false;
        }

        return true;
    }

    /// <summary>
    /// An iterator cannot return a list, so the IDs are added to the one passed in. Called
    /// repeatedly with the same list, it gathers the texts of several entries. An entry that cannot
    /// be read stops the whole job, since a partial list would make used texts look unused.
    /// </summary>
    private IEnumerator ReadTextIDs(string entryID, EntryMap texts, List<string> ids)
    {
        yield return GetEntry(entryID, "");
        JsonNode holder = currentJSON ?? throw new JobStoppedException($"The entry {entryID} could not be read.");
        foreach (string? link in holder.Items("uiText").Select(EntryJson.SysID))
        {
            if (texts.Find(link).ID() is { } id)
            {
                ids.Add(id);
            }
            else
            {
                Log.Error($"The entry {entryID} links {link}, which is no interface text.");
            }
        }
    }

    /// <summary>
    /// Lines are added to the end of the file, so findings of earlier runs remain above the new
    /// ones.
    /// </summary>
    private void AppendProblems(List<string> lines, bool evenIfNone = false)
    {
        if (evenIfNone || lines.Count > 0)
        {
            File.AppendAllText(Project.ProblemsFile, string.Concat(lines.Select(line => line + "\n")));
            Log.Info($"Lines added to {Path.GetFileName(Project.ProblemsFile)}: {lines.Count}\nIn {Project.Folder}");
        }
    }
}
