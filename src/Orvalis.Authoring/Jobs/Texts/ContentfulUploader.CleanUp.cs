/*
 * Repairs texts in stored entries: Asian characters, HTML entities, line breaks, numbering and
 * Latin names. Most jobs hand Rewrite a function that edits an entry and answers whether to save
 * it. ChangeText serves repairs that save only real changes and tolerate missing texts, while
 * RewriteAllLocales expects a text in each locale. The Latin name import differs: it reads a
 * table, creates missing names, links them to structures and saves the structures at the end.
 */
namespace Orvalis.Authoring;

// Repairs of texts that are stored already.
public sealed partial class ContentfulUploader
{
    /// <summary>
    /// Pairs each content type with the fields that FixAsianCharactersCoroutine repairs. A new text
    /// field is covered by that job only once it is added here.
    /// </summary>
    private static readonly (string ContentType, string[] Fields)[] DisplayTexts =
    [
        (Names.Animation, ["name"]),
        (Names.AnimationPack, ["name", "description", "listA", "listB"]),
        (Names.Quiz, ["name"]),
        (Names.QuizQuestion, ["question"]),
        (Names.BonyLandmark, ["name", "text"]),
        (Names.CrossSection, ["name", "bottomFlipName", "topFlipName"]),
        (Names.CrossSectionSlice, ["name"]),
        (Names.Definition, ["text"]),
        (Names.DentalLandmark, ["name"]),
        (Names.GenericLandmark, ["name", "text"]),
        (Names.MuscleAction, ["name", "info"]),
        (Names.Disease, ["name", "text"]),
        (Names.OnboardingBullet, ["title", "description"]),
        (Names.OnboardingSlide, ["title"]),
        (Names.OnboardingSlideshow, ["helpTitle"]),
        (Names.PromotedApp, ["name", "description"]),
        (Names.Quickview, ["name"]),
        (Names.UIText, ["text"]),
        (Names.Structure, ["name", "secondarySearchName"]),
    ];

    /// <summary>Says whether anything changed.</summary>
    public static bool FixAsianCharactersOnEntry(JsonNode node, IEnumerable<string> fields,
        IReadOnlyDictionary<string, string> jaReplacementCharacters,
        IReadOnlyDictionary<string, string> zhReplacementCharacters)
    {
        bool hasChanged = false;
        foreach (string field in fields)
        {
            // The operator |= runs both calls for each field, so a change in Japanese does not
            // keep Chinese from being repaired. Each language has its own replacement table.
            hasChanged |= ChangeText(
                node, field, Languages.Japanese, text => TextRules.WithCharacters(text, jaReplacementCharacters));
            hasChanged |= ChangeText(
                node, field, Languages.Chinese, text => TextRules.WithCharacters(text, zhReplacementCharacters));
        }

        return hasChanged;
    }

    /// <summary>
    /// Does for a single text what FixAsianCharactersOnEntry does for fields, with one table chosen
    /// by the caller. Null comes back as null.
    /// </summary>
    public static string? FixAsianCharactersOnString(string? str, IReadOnlyDictionary<string, string> replacementCharacters) =>
        str is null ? null : TextRules.WithCharacters(str, replacementCharacters);

    public void FixAsianCharacters() => StartJob(FixAsianCharactersCoroutine);

    public void RemoveHTMLEntitiesFromDefinitionsButton() => StartJob(RemoveHTMLEntitiesFromDefinitions);

    public void RemoveHTMLEntitiesFromNIHButton() => StartJob(RemoveHTMLEntitiesFromNIH);

    public void FixDefinitionLineBreaks() => StartJob(FixDefinitionLineBreaksCoroutine);

    public void RemoveQuickviewNumbersButton() => StartJob(RemoveQuickviewNumbers);

    public void ReplaceLatinAbbreviationsButton() => StartJob(ReplaceLatinAbbreviations);

    public void UpdateLatinWeirdlyButton() => StartJob(UpdateLatinWeirdlyCoroutine);

    public IEnumerator FixAsianCharactersCoroutine()
    {
        Log.Info("FixAsianCharactersCoroutine - Begin");
        foreach ((string contentType, string[] fields) in DisplayTexts)
        {
            Log.Info("Changing Content Type: " + contentType);
            // Only entries in which a character was replaced are saved, so a second run over
            // repaired texts has little or nothing to send.
            yield return Rewrite(contentType,
                entry => FixAsianCharactersOnEntry(entry, fields, TextRules.JapaneseCharacters, TextRules.ChineseCharacters));
            Log.Info("Finished with: " + contentType);
        }

        Log.Info("FixAsianCharactersCoroutine - End");
    }

    public IEnumerator RemoveHTMLEntitiesFromDefinitions() =>
        RewriteAllLocales(nameof(RemoveHTMLEntitiesFromDefinitions), Names.Definition, "text", "Definition", text =>
        {
            Log.Info("Definition Text Before: " + text);
            // Only these two entities are replaced: "&quot;it&apos;s&quot;" becomes the word it's
            // in double quotes, and any other entity stays.
            text = text.Replace("&apos;", "'").Replace("&quot;", "\"");
            Log.Info("Definition Text After: " + text);
            return text;
        });

    public IEnumerator RemoveHTMLEntitiesFromNIH() =>
        RewriteAllLocales(nameof(RemoveHTMLEntitiesFromNIH), Names.Disease, "text", "Disease", text =>
        {
            Log.Info("Disease Text Before: " + text);
            // This check only writes to the log; the replacement below runs either way.
            if (text.Contains(Constants.LINE_BREAK_CODE))
            {
                Log.Info("Found [br] in text!!!");
            }

            // Diseases get real line breaks here, whereas FixDefinitionLineBreaksCoroutine puts
            // the line break code into definitions. The two content types are treated in opposite
            // ways.
            text = text.Replace(Constants.LINE_BREAK_CODE, "\n");
            Log.Info("Disease Text After: " + text);
            return text;
        });

    public IEnumerator RemoveQuickviewNumbers() =>
        RewriteAllLocales(nameof(RemoveQuickviewNumbers), Names.Quickview, "name", "Quickview", TextRules.WithoutNumbering);

    public IEnumerator ReplaceLatinAbbreviations()
    {
        Log.Info("Update Latin Abbreviations - Begin");
        // The function given to Rewrite counts up this variable, so the total is complete only
        // after Rewrite has finished.
        int numAbbrev = 0;
        yield return Rewrite(Names.LatinName, onListed: count => Log.Info("Size: " + count), change: latin =>
        {
            string name = latin.RequireText("name");
            if (name.Contains('.'))
            {
                numAbbrev++;
                Log.Info("Found: " + name);
                latin.Set("name", TextRules.WithoutLatinAbbreviations(name));
                Log.Info("Edited Entry Name: " + latin.TextOf("name"));
            }

            // Tests the name as it was read, not the new one. The edited name may no longer
            // contain a dot, and testing that would leave the change unsaved.
            return name.Contains('.');
        });
        Log.Info("Number of Abbreviated Latin Terms: " + numAbbrev);
        Log.Info("Update Latin Abbreviations - End");
    }

    /// <summary>Says whether it changed. An absent value stays absent.</summary>
    private static bool ChangeText(JsonNode entry, string field, string locale, Func<string, string> change)
    {
        // Two cases end here without a change: the locale has no text, or the change gives back
        // the same text. The entry is written to only when the text differs.
        if (entry.TextOf(field, locale) is not { } before || change(before) is var after && after == before)
        {
            return false;
        }

        entry.Set(field, after, locale);
        return true;
    }

    /// <summary>Saves every entry, changed or not. One that lacks a locale stops the job.</summary>
    private IEnumerator RewriteAllLocales(string job, string contentType, string field, string label, Func<string, string> change)
    {
        Log.Info(job + " - Begin");
        yield return Rewrite(contentType, entry =>
        {
            foreach (string locale in Languages.All)
            {
                // The texts are changed one locale after another on the same entry, which is then
                // saved once with all of them.
                entry.Set(field, change(entry.RequireText(field, locale)), locale);
            }

            Log.Info($"{label} JSON:\n{entry.Compact()}");
            return true;
        });
        Log.Info(job + " - End");
    }

    private IEnumerator FixDefinitionLineBreaksCoroutine()
    {
        Log.Info("FixDefinitionLineBreaksCoroutine - Begin");
        yield return Rewrite(Names.Definition, definition =>
        {
            bool hasChanged = false;
            foreach (string locale in Languages.All)
            {
                // "a&#13;b" becomes a, the line break code and b, and "&#183;" becomes a middle
                // dot. A locale without text is passed over, unlike in RewriteAllLocales.
                hasChanged |= ChangeText(definition, "text", locale,
                    text => text.Replace("&#183;", "·").Replace("&#13;", Constants.LINE_BREAK_CODE));
            }

            if (hasChanged)
            {
                Log.Info("Saving entry: " + definition.ID());
            }

            return hasChanged;
        });
        Log.Info("FixDefinitionLineBreaksCoroutine - End");
    }

    /// <summary>
    /// Links structures to the Latin names given in the "latin" table, creating names that are not
    /// published yet. Links are collected for the whole table first and the structures are saved
    /// afterwards.
    /// </summary>
    private IEnumerator UpdateLatinWeirdlyCoroutine()
    {
        Log.Info("UpdateLatinWeirdlyCoroutine - Begin");
        yield return FetchAll(Names.Structure);
        EntryMap structureDict = PublishedBy("objectId", Names.Structure, ReportDuplicateObjectID);
        yield return FetchAll(Names.LatinName);
        EntryMap latinDict = PublishedBy("name", "Latin name", (name, _, _) => Log.Error("Duplicate Latin name found: " + name));
        // Unpublished names are missing from latinDict, so they are kept apart for AddLatinName to
        // pick up. They must be taken now, while the listing of Latin names is the latest one.
        List<JsonNode> drafts = Listed().FindAll(latin => !latin.IsPublished()), modifiedEntries = [];
        // Rows without a Latin name are skipped, so an empty cell leaves the link of a structure
        // as it is.
        foreach (CsvRow row in Each(ParseCSV("latin", trim: true).Where(row => row["latinName"] != "")))
        {
            string name = row["latinName"];
            if (structureDict.Find(row["objectId"]) is not { } structure)
            {
                Log.Error("Missing structure: " + row["objectId"]);
                continue;
            }

            Log.Info((latinDict.Find(name) is null ? "Making new Latin: " : "Using old Latin: ") + name);
            // AddLatinName records the new name in latinDict, so a later row with the same name
            // uses that entry and does not create a second one.
            if (latinDict.Find(name) is null)
            {
                yield return AddLatinName(name, drafts, latinDict);
            }

            // The link is set on the structure held in structureDict. If two rows name the same
            // structure, it is in this list twice and the later row's link wins.
            modifiedEntries.Add(structure.Set("latinName", MakeEntryLink(latinDict[name])));
        }

        Log.Info("Total to save: " + modifiedEntries.Distinct().Count());
        // Distinct compares nodes by reference, so a structure that appears in several rows is
        // saved once.
        foreach ((int index, JsonNode structure) in Each(modifiedEntries.Distinct().Index()))
        {
            Log.Info("Saving: " + (index + 1));
            yield return SaveEntry(structure);
        }

        Log.Info("UpdateLatinWeirdlyCoroutine - End");
    }

    /// <summary>
    /// Makes sure a published entry exists for the name, reusing a matching draft if there is one,
    /// and records it in the given map for the caller.
    /// </summary>
    private IEnumerator AddLatinName(string name, List<JsonNode> drafts, EntryMap known)
    {
        // An earlier run may have created it and then failed to publish it.
        string id = "latinterm_" + name.ToLowerInvariant();
        // The ID is in lower case, so names that differ only in capitals share it; comparing the
        // name as well keeps them apart. The draft goes into currentJSON, where CreateEntry also
        // leaves a new entry, so both cases continue alike.
        currentJSON = drafts.Find(draft => draft.ID() == id && draft.TextOf("name") == name);
        if (currentJSON is null)
        {
            yield return CreateEntry(Names.LatinName, EntryJson.Named(id).Set("name", name));
        }

        // Null here means that creation failed, and the job stops, since the caller needs an entry
        // to link to.
        known.TryAdd(name, currentJSON ?? throw new JobStoppedException($"The Latin name \"{name}\" could not be created."));
        yield return PublishEntry(currentJSON);
    }
}
