/*
 * Works on quizzes and their questions: it rebuilds quizzes and quiz lists as quickviews, uploads
 * questions read from the project, replaces the answers of one question, strips numbering from
 * names and exports question texts as a table. The jobs are coroutines that pass results through
 * shared state: a request leaves its entry in currentJSON and a listing in currentJSONList.
 * Whatever is needed later must therefore be taken out before the next request.
 */
namespace Orvalis.Authoring;

// Quizzes: their questions from the project's files, repairs, an export, and their move into quickviews.
public sealed partial class ContentfulUploader
{
    /// <summary>
    /// CorrectQuizQuestionAnswersCoroutine puts these before the answers from the settings and
    /// LastAnswers after them, and the order within each list is kept too.
    /// </summary>
    private static readonly string[] FirstAnswers = ["001692", "301227", "301228", "301229"];
    private static readonly string[] LastAnswers = ["001625", "001610", "001608"];

    public void RemakeQuizzesAsQuickviews() => StartJob(RemakeQuizzesAsQuickviewsCoroutine);

    public void DoQuizFix()
    {
        Log.Info("DoQuizFix");
        StartJob(QuizQuestionFix);
    }

    public void CorrectQuizQuestionAnswersButton() => StartJob(CorrectQuizQuestionAnswersCoroutine);

    public void RemoveQuizNumbersButton() => StartJob(RemoveQuizNumbers);

    public void MakeQuizQuestionCSVForChineseCorrectionsButton() => StartJob(MakeQuizQuestionCSVForChineseCorrections);

    /// <summary>
    /// Works in two passes. Quizzes become published quickviews first, because the quickview lists
    /// made in the second pass link to them.
    /// </summary>
    public IEnumerator RemakeQuizzesAsQuickviewsCoroutine()
    {
        Log.Info("RemakeQuizzesAsQuickviewsCoroutine - Begin");
        string viewSettingsID = settings.Require(ToolSettings.QuizViewSettingsID);
        yield return FetchAll(Names.Quiz);
        EntryMap oldQuizDict = ListedBySysID();
        foreach (JsonNode quiz in Each(Listed()))
        {
            // The quickview keeps the ID of the quiz, which is how the second pass finds it. The
            // field "questions" is stored under the new name "quizQuestions".
            JsonNode view = EntryJson.Named(quiz.ID()).Copy(quiz, "nameLink").CopyWhole(quiz, "name")
                .Copy(quiz, "scene", "system", "gender", "timeline", "app").SetWhole("quizQuestions", quiz.Field("questions"))
                .CopyWhole(quiz, "associatedWords").Copy(quiz, "associatedStructures", "thumbnails")
                .Set("viewSettings", EntryJson.Link("Entry", viewSettingsID));
            yield return CreateAndPublish(Names.Quickview, view, "Did not get Quiz Quickview entry: " + view.ID());
        }

        yield return FetchAll(Names.QuizList);
        List<JsonNode> quizListList = Listed();
        // Fetched only now, so that the listing includes the quickviews created above.
        yield return FetchAll(Names.Quickview);
        EntryMap qvDict = ListedBy("id", Names.Quickview);
        foreach (JsonNode old in Each(quizListList))
        {
            // Each old link is followed by system ID to the old quiz, and the ID of that quiz
            // leads to its quickview. The quizzes keep their order in the list.
            JsonNode list = EntryJson.Named(old.ID()).Copy(old, "uiText").Set("quickviews",
                EntryJson.ArrayOf(old.Items("quizzes").Select(link => MakeEntryLink(qvDict[oldQuizDict[link.SysID()].ID()]))));
            yield return CreateAndPublish(Names.QuickviewList, list, "Did not get Quiz Quickview List entry: " + list.ID());
        }

        Log.Info("RemakeQuizzesAsQuickviewsCoroutine - End");
    }

    public IEnumerator QuizQuestionFix()
    {
        foreach (FakeQuizQuestionToUpload currQuestion in Each(new FakeQuizLoader(Project).questions.Values))
        {
            yield return UploadQuestion(currQuestion);
        }
    }

    /// <summary>
    /// Replaces the whole answer list of the one question named in the settings; answers stored
    /// before are not kept.
    /// </summary>
    public IEnumerator CorrectQuizQuestionAnswersCoroutine()
    {
        Log.Info("CorrectQuizQuestionAnswersCoroutine - Begin");
        string questionID = settings.Require(ToolSettings.CorrectedQuestionID);
        // With two IDs in the settings this makes nine: four first, two from the settings, three
        // last.
        string[] answerIDs = [.. FirstAnswers, .. settings.RequireList(ToolSettings.FurtherAnswerIDs), .. LastAnswers];
        yield return FetchAll(Names.Structure);
        EntryMap structureDict = PublishedBy("objectId", Names.Structure, ReportDuplicateObjectID);
        // GetEntry leaves the question in currentJSON, and null there stops the job before
        // anything is saved.
        yield return GetEntry(questionID, "");
        JsonNode question = currentJSON ?? throw new JobStoppedException($"The question {questionID} could not be read.");

        var answers = new JsonArray();
        foreach (string id in answerIDs)
        {
            // An ID without a published structure is logged and left out, and the remaining
            // answers are still saved in order.
            if (structureDict.Find(id) is { } structure)
            {
                answers.Add(MakeEntryLink(structure));
            }
            else
            {
                Log.Info("Structure missing: " + id);
            }
        }

        yield return SaveEntry(question.Set("answers", answers));
        Log.Info("CorrectQuizQuestionAnswersCoroutine - End");
    }

    public IEnumerator RemoveQuizNumbers() => RewriteAllLocales(nameof(RemoveQuizNumbers), Names.Quiz, "name", "Quiz", name =>
    {
        Log.Info("Quiz Name Before: " + name);
        Log.Info("Quiz Name After: " + TextRules.WithoutNumbering(name));
        return TextRules.WithoutNumbering(name);
    });

    public IEnumerator MakeQuizQuestionCSVForChineseCorrections()
    {
        Log.Info("MakeQuizQuestionCSVForChineseCorrections - Begin");
        yield return FetchAll(Names.QuizQuestion);
        // SaveTable reads the listing left by the fetch just above, so no other request may come
        // between them.
        SaveTable("QuizQuestionsTextList.csv", "ID,English_Question,Chinese_Question", question =>
            [question.RequireText("id"), question.RequireText("question"), question.RequireText("question", Languages.Chinese)]);
        Log.Info("MakeQuizQuestionCSVForChineseCorrections - End");
    }

    /// <summary>One line for each entry of the last listing.</summary>
    private void SaveTable(string file, string header, Func<JsonNode, string[]> cellsOf)
    {
        // Cells are encoded one by one before the commas are put between them. Two entries give
        // three lines with the header, and the last line also ends in a line break.
        IEnumerable<string> rows = currentJSONList.Select(entry => string.Join(',', cellsOf(entry).Select(CsvRow.Encode)));
        SaveFile(file, string.Join('\n', rows.Prepend(header)) + "\n");
    }

    /// <summary>
    /// Creates one question and adds it to its quiz. The quiz and the answers are looked up first,
    /// so that a failed request ends the work before anything is created.
    /// </summary>
    private IEnumerator UploadQuestion(FakeQuizQuestionToUpload question)
    {
        yield return Find(Names.Quiz, question.quizID);
        // Kept in a local because the requests below overwrite currentJSON.
        JsonNode? quiz = currentJSON;
        // A quiz known not to exist is only logged here. The question can still be created, and
        // the null check further down then skips the linking.
        if (IsKnownToBeMissing)
        {
            Log.Error("Couldn't find: " + question.quizID);
        }

        var answers = new JsonArray();
        // Skipping the answers after a failed quiz lookup leaves LastRequestFailed as it was, so
        // the single check below covers both lookups.
        if (!LastRequestFailed)
        {
            yield return FindLinks(Names.Structure, question.answers, answers, "Structure missing: ");
        }

        if (LastRequestFailed)
        {
            Log.Error($"{question.id} was not created: its quiz or one of its answers could not be looked up.");
            yield break;
        }

        // The prompt holds one text for each locale, and each is set on the same entry under its
        // own locale.
        JsonNode newQuestion = question.prompt.Aggregate(
            EntryJson.Named(question.id), (entry, prompt) => entry.Set("question", prompt.Value, prompt.Key));
        // Without any answer found, the field is left out instead of being sent as an empty list.
        yield return CreateEntry(Names.QuizQuestion, answers.Count > 0 ? newQuestion.Set("answers", answers) : newQuestion);
        if (quiz is null || currentJSON is null)
        {
            yield break;
        }

        // The question is looked up again by ID, and the link is made from what this finds. Null
        // means there was no single match, and the quiz then stays unchanged.
        yield return Find(Names.QuizQuestion, question.id);
        if (currentJSON is not { } created)
        {
            Log.Error($"No single question {question.id} was found, so {question.quizID} does not get it.");
            yield break;
        }

        // Added at the end, behind the questions the quiz already has.
        quiz.ListIn("questions").Add(MakeEntryLink(created));
        yield return SaveEntry(quiz);
    }
}
