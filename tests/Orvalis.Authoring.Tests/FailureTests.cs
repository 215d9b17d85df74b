using System.Text.RegularExpressions;

namespace Orvalis.Authoring.Tests;

public sealed class FailureTests : ServiceTest
{
    private const string Csvs = "Editor/ContentfulConverters/CSVs/", Quizzes = "Editor/ContentfulConverters/quizfix/";

    /// <summary>
    /// Whichever request fails, every field of every entry is either as it was or as a good run leaves it, no ID comes to
    /// be there twice, and one more run makes up for what was missed.
    /// </summary>
    [Theory]
    [InlineData("UpdateDefinitions")]
    [InlineData("UpdateLatin")]
    [InlineData("UpdateStructures")]
    [InlineData("UpdateQuickviewAssociatedWordsAndStructures")]
    [InlineData("UpdateLatinWeirdlyCoroutine")]
    [InlineData("LinkStructuresToRelatedContent")]
    [InlineData("LinkStructureRelatedContentFromQuickviews")]
    [InlineData("UpdateRelatedContentCoroutine")]
    [InlineData("CorrectQuizQuestionAnswersCoroutine")]
    [InlineData("UploadThumbnails")]
    public void No_failed_request_doubles_shortens_or_empties_an_entry(string job)
    {
        string start = Reduced().ToText();
        Server.Space = new StandInSpace(Json.Parse(start));
        HashSet<string> before = Facts();
        int requests = Run(job).Requests;
        HashSet<string> after = Facts();
        Assert.NotEqual(before, after);

        for (int failing = 1; failing <= requests; failing++)
        {
            Server.Space = new StandInSpace(Json.Parse(start));
            Server.FailAt(failing);
            Assert.True(Run(job).Errors > 0, $"The failure of request {failing} was not reported.");
            HashSet<string> facts = Facts();
            Assert.Empty(facts.Except(before).Except(after));
            Assert.Empty(before.Intersect(after).Except(facts));

            Assert.Equal(0, Run(job).Errors);
            Assert.Equal(after.Order(), Facts().Order());
        }
    }

    [Theory]
    [InlineData("UpdateDefinitions", Csvs + "definitions.csv", null, ": there is no such file.")]
    [InlineData("UpdateDefinitions", Csvs + "definitions.csv", "", "(1): there is no header.")]
    [InlineData("UpdateDefinitions", Csvs + "definitions.csv", "a,b,a\n", "(1): the column \"a\" stands twice.")]
    [InlineData("UpdateDefinitions", Csvs + "definitions.csv", "Definition IDs,b\nx,1\ny\n", "(3): the row has 1 of 2 cells.")]
    [InlineData("UpdateDefinitions", Csvs + "definitions.csv", "Definition IDs\nx\nH\u00F6cker\n", "(3): the text is not UTF-8.")]
    [InlineData("UpdateDefinitions", Csvs + "definitions.csv", "Definition IDs;Object IDs\nx;1\n",
        "(1): there is no column \"Definition IDs\".")]
    [InlineData("UpdateStructures", Csvs + "structures.csv", "OBJECT ID,sortIndex_de\n1,2\n3,x\n", "(3): \"x\" in the column")]
    [InlineData("UpdateStructures", Csvs + "structures.csv", "OBJECT ID,LANDMARK\n1,yes\n", "(2): \"yes\" in the column")]
    [InlineData("UpdateChineseJapaneseSort", Csvs + "japanese_sort.csv", "id,index\n1,2\n",
        "(1): there is no column \"string\".")]
    [InlineData("UpdateRelatedContentCoroutine", Csvs + "related_content.csv", "ObjectID,QVs\n1,a\n1,b\n",
        "(3): the object ID 1")]
    [InlineData("QuizQuestionFix", Quizzes + "muscular_quizzes_ja.xml", "<FakeQuizCollection>\n<Quizzes>\n</Quiz>", "(3): ")]
    [InlineData("QuizQuestionFix", Quizzes + "muscular_quizzes_it.xml",
        "<!DOCTYPE a [<!ENTITY b 'c'>]><FakeQuizCollection/>", "(1): ")]
    [InlineData("CreateAndUploadMuscleIndex", "Resources/trelmoorfiles/index.xml", "<a>\n<IndexItem/></a>",
        "(2): <IndexItem> has no")]
    [InlineData("UploadHalvessenRelatedContentAnimations", "trelmoorfiles/animations.xml",
        "<a>\n<movie short='contraction'/></a>", "(2): ")]
    [InlineData("UploadThumbnails", "Resources/universal_assets/thumbs/quiz/quiz_muscular_1.png", "no picture",
        ": the picture cannot")]
    public void A_bad_file_stops_its_job_with_file_and_line_and_the_next_job_can_start(
        string job, string path, string? text, string fault)
    {
        string file = Path.GetFullPath(path, Project.DataFolder);
        File.Delete(file);
        if (text is not null)
        {
            File.WriteAllText(file, text, Encoding.Latin1);
        }

        Assert.StartsWith(Path.GetFileName(file) + fault, Run(job).StoppedBy);
        Assert.EndsWith("\nIn " + Path.GetDirectoryName(file), Tool.Run.StoppedBy);
        Assert.Contains(Tool.Run.StoppedBy, Errors);
        Assert.Empty(Writes);
        Assert.Equal(1, Run("FixMyJpgs").Saved);
    }

    [Theory]
    [InlineData("MakeQuizQuestionCSVForChineseCorrections", "QuizQuestionsTextList.csv")]
    [InlineData("DownloadNIHAndPutIntoCSVCoroutine", "nih_to_velquor.csv")]
    public void An_export_can_be_read_back_and_outlasts_a_failed_listing(string job, string name)
    {
        Server.Space = NewSpace(entries =>
        {
            entries.Add(NewEntry(Names.QuizQuestion, "x").Set("question", "a,\r\nb").Set("question", "\u00A0", "zh-Hans"));
            entries.Add(NewEntry(Names.Disease, "disease", "x").Set("name", "a,\n\"b\"\u3000🫀"));
        });
        Run(job);
        Server.FailAt(1);

        Assert.True(Run(job).WasStopped);
        Assert.Equal(
            name.StartsWith("nih", StringComparison.Ordinal)
                ? ["x", "\"a,\\n\\\"b\\\"\u3000🫀\"", .. Enumerable.Repeat("null", 13)]
                : ["x", @"a,\nb", " "],
            Tool.ParseCSV(Path.GetFileNameWithoutExtension(name), trim: false)[^1].Cells.Values);
    }

    [Fact]
    public void A_row_is_skipped_when_it_names_no_entry_or_two()
    {
        Server.Space = NewSpace(entries => entries.Add(NewEntry(Names.Definition, "twin", "def_entities")));
        WriteCsv("definitions", "Definition IDs,Object IDs,English Definition", "def_entities,001692,third", ",001692,nameless");

        Run("UpdateDefinitions");

        Assert.Empty(Writes);
        Assert.Contains(Errors, error => error.StartsWith("definitions.csv(3): the row was skipped", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("English Definition", "thin, and hollow",
        "(2): write a comma in a cell as [COM]. This was left out: and hollow\n")]
    [InlineData("English definition", "thin", "(1): the column \"English definition\" was left out.")]
    public void Text_that_an_import_leaves_out_counts_as_one_error(string column, string text, string fault)
    {
        WriteCsv("definitions", "Definition IDs,Object IDs," + column, "def_x,001692," + text, "def_y,,hollow,, ");

        Assert.Equal((2, 1), (Run("UpdateDefinitions").Created, Tool.Run.Errors));
        Assert.StartsWith("definitions.csv" + fault, Errors.Single());
    }

    [Fact]
    public void What_several_rows_name_is_made_once_and_saved_with_its_last_change()
    {
        WriteCsv("latin", "objectId,latinName", "001692,Primum", "301227,Primum", "001692,Secundum");
        WriteCsv("skinChildLandmarkLink", "objId,qvId", "401547,practice_eye", "401547,practice_skull");

        JobRun latin = Run("UpdateLatinWeirdlyCoroutine");
        Assert.Equal((2, 2, 0), (latin.Created, latin.Saved, latin.Errors));
        Assert.Equal("latinterm_secundum", Show(Names.Structure, "001692", "latinName"));

        Assert.Equal(0, Run("LinkSkinLandmarkChildren").Errors);
        Assert.Equal("practice_skull", Show(Names.Structure, "401547", "exploreView"));
    }

    [Fact]
    public void An_entry_whose_publishing_failed_is_still_saved_by_a_later_row()
    {
        WriteCsv("skinChildLandmarkLink", "objId,qvId", "401547,practice_eye", "401547,practice_skull");
        int publishings = 0;
        Server.Fails = request => request.Path is [.., "published"] && ++publishings == 1;

        Assert.Equal(1, Run("LinkSkinLandmarkChildren").Errors);
        Assert.Equal("practice_skull", Show(Names.Structure, "401547", "exploreView"));
    }

    [Fact]
    public void A_link_that_does_not_exist_is_dropped_by_one_import_and_holds_back_the_other()
    {
        WriteCsv("related_content", "objectId,ids,ObjectID,QVs", "001692,gone|practice_eye,301227,practice_skull|gone");

        Run("LinkStructuresToRelatedContent");
        Assert.Equal("practice_eye", Show(Names.Structure, "001692", "relatedContent"));

        Run("UpdateRelatedContentCoroutine");
        Assert.Empty(Writes);
        Assert.Contains("The quickview with ID gone does not exist!", Errors);
    }

    [Theory]
    [InlineData(2000)]
    [InlineData(5000)]
    public void A_service_that_sends_its_first_page_again_and_again_stops_the_job_before_it_writes(int total)
    {
        Server.Space.FalseTotal = total;
        Server.Received += request => request.Query.Remove("skip");

        JobRun run = Run("UpdateLatinWeirdlyCoroutine");

        Assert.Equal((2, "The structure entries could not be listed."), (run.Requests, run.StoppedBy));
        Assert.Contains($"GetAllEntriesWithContentType - Incomplete: 1000 of {total} arrived.", Errors);
        Assert.Empty(Writes);
    }

    [Theory]
    [InlineData("ConvertLocalizationsToUITextForAllNecessaryContentTypes", 1)]
    [InlineData("QuizQuestionFix", 2)]
    [InlineData("UploadPronunciationFilesToContentful", 1)]
    public void What_could_not_be_looked_up_is_not_created(string job, int failing)
    {
        Server.FailAt(failing);

        Run(job);

        Assert.DoesNotContain(Writes, write =>
            job != "QuizQuestionFix" || Encoding.UTF8.GetString(write.Body).Contains("ques_circulatory_1_1"));
    }

    [Fact]
    public void A_view_is_not_made_without_one_of_its_subviews()
    {
        int subviews = 0;
        Server.Fails = request => Encoding.UTF8.GetString(request.Body).Contains("bottomTimeline") && ++subviews % 3 == 0;

        Run("RemakeCrossSectionsAsQuickviewsCoroutine");

        Assert.Contains(Errors, error => error.Contains("was not made, since only 2 of its 3 views were"));
        Assert.DoesNotContain(Writes, write => Encoding.UTF8.GetString(write.Body).Contains("firstSubview"));
    }

    [Fact]
    public void Only_uploads_that_succeeded_are_reported()
    {
        Server.Fails = request => request.Path is ["uploads"] or [.., "process"];
        Run("UploadPronunciationFilesToContentful");
        Assert.Contains("Uploaded 0 pronunciation files", Messages);

        Server.Fails = request => request.Path is [.., "de", "process"];
        Run("UploadsubtitleJsonAssets");
        Assert.DoesNotContain("Upload complete: x_endocardium", Messages);
    }

    [Theory]
    [InlineData("")]
    [InlineData("""{"subtitleData":{"content":[{"index":1,"timestamp":"00:00""")]
    [InlineData("""[{"start": 0, "end": 4, "text": "The endocardium"}]""")]
    public void Subtitles_that_the_application_cannot_show_are_not_uploaded(string text)
    {
        File.WriteAllText(Path.Join(Project.SubtitleFolder, "x_endocardium_de.json"), text);

        Run("UploadsubtitleJsonAssets");

        Assert.Empty(Writes);
        Assert.Contains(Errors, error => error.Contains("x_endocardium_de.json"));
    }

    /// <summary>
    /// Without the views and structures of the pack that the sample has no use for, since it is read many times.
    /// </summary>
    private StandInSpace Reduced()
    {
        string files = string.Concat(Directory.GetFiles(Project.CsvFolder).Select(File.ReadAllText)) + "400630 000123 301227";
        return NewSpace(entries =>
        {
            entries.RemoveAll(entry => (entry.ContentType() == Names.Quickview && entry.HasField("nameLink"))
                || (entry.ContentType() == Names.Structure && !files.Contains(entry.TextOf("objectId")!)));
            HashSet<string?> left = [.. entries.Select(EntryJson.SysID)];
            entries.ToList()
                .ForEach(entry => (entry.Value("relatedContent") as JsonArray)?.RemoveAll(link => !left.Contains(link.SysID())));
        });
    }

    /// <summary>One line for each field of each entry, with links by the readable IDs, which are the same in every run.</summary>
    private HashSet<string> Facts()
    {
        JsonNode space = Json.Parse(Server.Space.ToText())!;
        Dictionary<string, string> names = space["entries"].Elements().Concat(space["assets"].Elements())
            .ToDictionary(entry => entry.SysID()!,
                entry => $"{entry.ContentType()} {entry.TextOf("objectId")}{entry.ID()}{entry.TextOf("title")}");
        Assert.Distinct(space["entries"].Elements().Select(entry => names[entry.SysID()!]));
        return
        [
            .. space["entries"].Elements().SelectMany(entry => entry!["fields"]!.AsObject().Select(field =>
                $"{names[entry.SysID()!]} {field.Key} "
                + Regex.Replace(field.Value.Compact(), "(?<=\"id\":\")[^\"]*", id => names[id.Value]))),
        ];
    }
}
