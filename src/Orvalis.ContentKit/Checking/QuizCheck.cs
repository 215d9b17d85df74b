/*
 * Judges quizzes in two stages. Prepare runs on the calling thread: it reads the scene objects,
 * resolves the answers, checks names and wording, and returns one deferred look per body. Check
 * then runs those looks in parallel, where each builds a SampledView and counts the samples that
 * select an answer. Findings is touched in the first stage and again after the looks are done, but
 * not within them. The wordings of all languages are loaded when the checker is made and are only
 * read afterwards.
 */
using System.Text.RegularExpressions;
using Orvalis.App;
using Stage;
using Placed = Orvalis.ContentKit.Checking.SampledView.Placed;

namespace Orvalis.ContentKit.Checking;

/// <summary>
/// Proves that each question can be answered: its answer lies in plain sight in both bodies, counts on both sides, and is not
/// given away by the question.
/// </summary>
internal sealed partial class QuizCheck(Findings findings, SceneCheck scenes)
{
    /// <summary>About sixty pixels: enough to click on, without turning the body or cutting anything away.</summary>
    private const int LeastSamples = 16;

    private static readonly string[] Bodies = [GenderController.Male, GenderController.Female];

    /// <summary>
    /// Prepare indexes the English entry directly, so the list of languages has to contain English.
    /// </summary>
    private readonly Dictionary<string, Wording> wordings = Languages.All.ToDictionary(language => language, Wording.Load);

    /// <summary>
    /// Returns a sight for each question and body that could be looked at, including those that
    /// failed. A quiz without a scene or a camera adds none.
    /// </summary>
    public List<QuestionSight> Check(IEnumerable<QuickviewJSON> views)
    {
        List<Func<QuestionSight[]>> looks = [];
        foreach (QuickviewJSON quiz in views.Where(view => view.IsQuiz()))
        {
            if (scenes.Objects(quiz.GetScene() ?? "", ContentPaths.Quickviews) is { } objects)
            {
                looks.AddRange(Prepare(quiz, objects));
            }
        }

        // AsOrdered keeps the results in the order of the quizzes, so the report does not change
        // from run to run. Materialising the list here ends the parallel part before any failure
        // is recorded.
        List<QuestionSight> sights = [.. looks.AsParallel().AsOrdered().SelectMany(look => look())];
        foreach (QuestionSight lost in sights.Where(question => question.Samples < LeastSamples))
        {
            Fail(ProblemKind.Unanswerable, lost.Quiz, lost.Question,
                $"has no answer in plain sight in the {lost.Body} body");
        }

        return sights;
    }

    /// <summary>
    /// Cuts the name at the first "#", so that "Tibia#male" and "Tibia" compare as equal, and
    /// leaves the side to SidedName.
    /// </summary>
    private static string NameOf(SceneObject structure) => SidedName.Of(structure.Name.Split('#')[0]).Name;

    /// <summary>
    /// The view is drawn once per body and serves all the questions. Meshes that are not answers
    /// are drawn as well, since they may stand in front of one. A mesh counts by what a click on it
    /// selects: one called "^x" counts for its parent.
    /// </summary>
    private static QuestionSight[] Look(
        string quiz, string body, Placed[] shown, CameraPose pose, List<(string Text, HashSet<SceneObject> Answers)> asked)
    {
        var sight = new SampledView(shown, pose);
        return [.. asked.Select(question => new QuestionSight(
            quiz, question.Text, body, sight.SamplesOf(shown.Where(mesh => question.Answers.Contains(mesh.Selects)))))];
    }

    /// <summary>Reads the scene here; what it answers needs nothing but meshes, and may run on any thread.</summary>
    private List<Func<QuestionSight[]>> Prepare(QuickviewJSON quiz, IReadOnlyDictionary<string, SceneObject> objects)
    {
        string id = quiz.GetViewID() ?? "", script = quiz.GetTimeline() ?? "";
        // A quiz that names one of the two bodies is judged in that one; with any other value, or
        // none, it has to work in both.
        string[] bodies = Bodies.Contains(quiz.GetGender()) ? [quiz.GetGender()!] : Bodies;
        // The script may name a structure and also a part of it, so Distinct keeps a mesh from
        // being placed twice. Names that are not in the scene drop out here without a report.
        Placed[] shown =
        [
            .. ShownID().Matches(script).Select(match => objects.GetValueOrDefault(match.Groups[1].Value)).OfType<SceneObject>()
                .SelectMany(structure => structure.SelfAndDescendants()).Where(UtilityFunctions.Renders).Distinct()
                .Select(mesh => new Placed(mesh)).Where(mesh => bodies.Any(mesh.IsIn)),
        ];
        List<(string, HashSet<SceneObject>)> asked = [];
        foreach (QuizQuestionJSONFields question in quiz.GetAllQuizQuestions()!.Select(record => record.fields))
        {
            Wording english = wordings[Languages.English];
            string text = english.Texts.GetValueOrDefault(question.id ?? "") ?? question.id ?? "";
            // Goes from entry ID to object ID by the English list, and from there to the scene. An
            // entry that fails at either step is left out; if none remain, the question gets 0
            // samples and is reported as unanswerable.
            HashSet<SceneObject> answers =
            [
                .. ContentfulReferenceLinkJSON.EntryIDs(question.answers)
                    .Select(entry => objects.GetValueOrDefault(english.ObjectIDs.GetValueOrDefault(entry, "")))
                    .OfType<SceneObject>(),
            ];
            CheckNamesakes(id, text, answers, shown);
            CheckWording(id, question.id ?? "", answers, shown);
            asked.Add((text, answers));
        }

        // Comes after the loop, so that namesakes and wording are checked even when there is no
        // camera to look through.
        if (CameraPose.In(script) is not { } pose)
        {
            findings.Require(false, ProblemKind.Unanswerable, ContentPaths.Quickviews, $"the quiz \"{id}\" has no camera");
            return [];
        }

        // Nothing is drawn yet. Each function holds on to the finished lists, which must not
        // change once the looks run in parallel.
        return [.. bodies.Select(body => (Func<QuestionSight[]>)(() =>
            Look(id, body, Array.FindAll(shown, mesh => mesh.IsIn(body)), pose, asked)))];
    }

    /// <summary>
    /// Looks for shown objects that bear the name of an answer but are not among the answers, since
    /// a user who clicks one would be told that it is wrong. Except also removes repeats, so an
    /// object made of several meshes is reported once.
    /// </summary>
    private void CheckNamesakes(string quiz, string question, HashSet<SceneObject> answers, Placed[] shown)
    {
        HashSet<string> names = [.. answers.Select(NameOf)];
        foreach (SceneObject other in shown.Select(mesh => mesh.Selects).Except(answers)
            .Where(other => names.Contains(NameOf(other))))
        {
            Fail(ProblemKind.Unanswerable, quiz, question, $"does not count \"{other.Name}\" as right");
        }
    }

    private void CheckWording(string quiz, string key, HashSet<SceneObject> answers, Placed[] shown)
    {
        // Questions whose key has this prefix are exempt, and their text may name the answer.
        if (key.StartsWith(QuizQuestionJSON.FindPrefix, StringComparison.Ordinal))
        {
            return;
        }

        // An organ that is answered by any of its parts is given away by its own name too.
        HashSet<SceneObject> wholes = [.. answers.SelectMany(SelfAndAbove)];
        // Drops each whole that also holds a shown object which is not an answer. If atrium and
        // ventricle are the answers, the heart stays in the set; once a valve is shown that does
        // not count, the heart goes, and so does all that lies above it.
        wholes.ExceptWith(shown.Select(mesh => mesh.Selects).Except(answers).SelectMany(SelfAndAbove));
        // A whole that holds a single answer says nothing more than that answer does. Answers
        // removed here come back through the Union below, so their own names are tested in any
        // case.
        wholes.RemoveWhere(whole => answers.Count(answer => answer.IsWithin(whole)) < 2);
        foreach (Wording wording in wordings.Values)
        {
            string text = wording.Texts.GetValueOrDefault(key, "");
            var names = wholes.Union(answers).SelectMany(structure => wording.Names[UtilityFunctions.getID(structure)]);
            // Stops at the first name that is found, so a question yields at most one such problem
            // per language. Case is ignored.
            if (names.FirstOrDefault(name => text.Contains(name, StringComparison.InvariantCultureIgnoreCase)) is { } told)
            {
                Fail(ProblemKind.GivenAway, quiz, text, $"names its answer, \"{told}\"");
            }
        }

        static IEnumerable<SceneObject> SelfAndAbove(SceneObject part) =>
            part.Parent is { } parent ? SelfAndAbove(parent).Append(part) : [part];
    }

    private void Fail(ProblemKind kind, string quiz, string question, string fault) =>
        findings.Require(false, kind, ContentPaths.Quickviews, $"\"{question}\" in \"{quiz}\" {fault}");

    /// <summary>
    /// Captures what follows the "~" up to the next "|" or "}": "|transparent|~abc}" gives "abc".
    /// </summary>
    [GeneratedRegex(@"\|(?:enableRender|transparent)\|~([^|}]*)")]
    private static partial Regex ShownID();

    /// <summary>The texts of one language, and what it calls each structure: with and without what stands in brackets.</summary>
    private sealed record Wording(
        Dictionary<string, string> Texts, ILookup<string, string> Names, Dictionary<string, string> ObjectIDs)
    {
        public static Wording Load(string language)
        {
            UITextJSON[] texts = UITextListJSON.Load(ContentPaths.UIText(language))?.fields.uiText ?? [];
            StructureJSON[] structures = [.. StructureListJSON.Load(ContentPaths.Structures(language))?.structures ?? []];
            // DistinctBy keeps the first of several equal IDs, on which ToDictionary would throw.
            // Names are cut at both kinds of bracket: "Shin bone (tibia)" with the Latin name "Os
            // tibia" gives "Shin bone", "tibia" and "Os tibia". They go into a lookup because a
            // structure has several, and because an unknown ID then yields an empty sequence
            // instead of an exception.
            return new(
                texts.DistinctBy(text => text.fields.id)
                    .ToDictionary(text => text.fields.id ?? "", text => text.fields.text ?? ""),
                structures.SelectMany(record => $"{record.fields.secondarySearchName}({record.fields.latinName}"
                        .Split(['(', ')', '（', '）'], StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
                        .Select(name => (ID: record.GetObjectID(), Name: name)))
                    .ToLookup(entry => entry.ID, entry => entry.Name),
                structures.DistinctBy(record => record.EntryID)
                    .ToDictionary(record => record.EntryID ?? "", record => record.GetObjectID()));
        }
    }
}
