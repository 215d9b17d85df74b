/*
 * Checks that JSON records are read, written and repaired by fixed rules, whatever the input. Two
 * tests run over each kind in RecordSamples, one for an exact copy and one with values of the
 * wrong type; the others pin single rules for numbers, landmarks, diseases, the root record and
 * scene overrides. Texts go straight into CreateFromJSON, or are shipped as files where Load or a
 * manager has to find them. Logged and Errors collect what was reported, so silence is often part
 * of what is checked.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Orvalis.Tests.Content;

public class RecordTests : LogicTest
{
    /// <summary>
    /// Hands over the key alone, so each kind is a case with a readable name; the tests look up
    /// text and reader by it.
    /// </summary>
    public static TheoryData<string> Kinds => [.. RecordSamples.All.Keys];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void A_record_is_written_back_letter_for_letter(string kind)
    {
        (string text, var read) = RecordSamples.All[kind];

        Assert.Equal(text, read(text).ToFileText());
        Assert.Empty(Logged);
    }

    [Theory]
    [MemberData(nameof(Kinds))]
    public void Any_member_may_hold_any_kind_of_value(string kind)
    {
        (string text, var read) = RecordSamples.All[kind];
        // The order of Descendants is fixed, so an index counted on this copy finds the same node
        // in each fresh one.
        int count = Descendants(Json.Parse(text)!).Count();
        // 7e400 is valid JSON but too large for a double; the others put a text, a nested list, an
        // object with a wrong sys, a boolean or a null where something else is expected.
        string[] intruders = ["7e400", "\"../x\"", "[[null],{}]", "{\"sys\":[]}", "true", "null"];
        for (int i = 0; i < count; i++)
        {
            foreach (string intruder in intruders)
            {
                // Parsed again each time, because ReplaceWith changes the tree and the damage
                // would otherwise add up.
                JsonNode spoilt = Json.Parse(text)!;
                Descendants(spoilt).ElementAt(i).ReplaceWith(JsonNode.Parse(intruder));

                string written = read(spoilt.ToText()).ToFileText();

                // The replaced value may be lost; what counts is that neither reading nor writing
                // throws and that the result is still an object.
                Assert.NotNull(Json.ParseObject(written));
            }
        }
    }

    /// <summary>
    /// The cases are no text at all, a list as root, a text cut off, half of a surrogate pair, and
    /// something after the end.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("[1]")]
    [InlineData("""{"fields":{"id":"cut""")]
    [InlineData("""{"fields":{"id":"\ud800"}}""")]
    [InlineData("""{"fields":{"id":"a"}} and more""")]
    public void A_broken_text_gives_a_log_line_and_an_empty_record(string text)
    {
        Ship("broken", text);

        // Load answers null for a broken file and logs one error with its name, while
        // CreateFromJSON returns a record whose members are empty.
        Assert.Null(QuickviewJSON.Load("broken"));
        Assert.Contains("broken", Assert.Single(Errors));
        Assert.Null(QuickviewJSON.CreateFromJSON(text).GetViewID());
    }

    [Fact]
    public void Endless_nesting_is_refused_instead_of_overflowing_the_stack()
    {
        // Opens three levels per repetition, 300,000 in all. A reader that simply recursed would
        // overflow the stack, which .NET cannot catch and which would end the whole test run.
        string text = string.Concat(Enumerable.Repeat("""{"fields":{"subviews":[""", 100_000));

        Assert.False(QuickviewJSON.CreateFromJSON(text).HasSubviews());
        Assert.Single(Errors);
    }

    [Fact]
    public void A_byte_order_mark_and_repeated_or_unknown_members_do_no_harm()
    {
        // Of a repeated member the last one counts. The unknown member holds a repetition of its
        // own, which must not matter either.
        var view = QuickviewJSON.CreateFromJSON("\uFEFF" + """{"fields":{"id":"old","new":{"a":1,"a":2},"id":"last"}}""");

        Assert.Equal("last", view.GetViewID());
        Assert.Empty(Logged);
    }

    [Fact]
    public void Numbers_have_one_form_whatever_the_system_language()
    {
        CultureInfo before = CultureInfo.CurrentCulture;
        // A comma and the minus sign U+2212 would appear in any number that is formatted without
        // naming a culture.
        CultureInfo.CurrentCulture = new CultureInfo("") { NumberFormat = { NumberDecimalSeparator = ",", NegativeSign = "−" } };
        try
        {
            // The negative zero is written as a plain 0.
            Assert.Equal("-0.3333333|0|50.704", Numbers.Format(new Vector3(-1 / 3f, -0f, 50.704f)));
            Assert.Equal(-1.5f, Numbers.ParseOr(" -1.5 ", 9));
            // The fallback of 9 also stands in for NaN and for 1e99, which is too large for a
            // float.
            Assert.All(["1,5", "NaN", "1e99", ""], text => Assert.Equal(9, Numbers.ParseOr(text, 9)));
        }
        finally
        {
            // Put back even after a failed check, so that the odd culture does not reach other
            // code.
            CultureInfo.CurrentCulture = before;
        }
    }

    [Theory]
    [InlineData("1.5|-2|3e1", null)]
    [InlineData("1.5| -2|30|4", null)]
    [InlineData("1,5|2|3", "Invalid Mesh Center Position format for 007: 1,5|2|3")]
    [InlineData("1|2", "Invalid Mesh Center Position format for 007: 1|2")]
    [InlineData("", "The following structure is being checked for a mesh center position, but it does not have one: 007")]
    public void A_mesh_centre_is_read_or_reported(string text, string? error)
    {
        var structure = new StructureJSON { fields = { objectId = "007", meshCenterPosition = text } };

        Vector3 centre = structure.GetMeshLocalCenterPosition();

        // Positive infinity means that there is no usable centre. A fourth number is ignored, as
        // the second case shows, and SingleOrDefault throws if more than one error was logged.
        Assert.Equal(error is null ? new Vector3(1.5f, -2, 30) : Vector3.PositiveInfinity, centre);
        Assert.Equal(error, Errors.SingleOrDefault());
    }

    [Fact]
    public void A_list_screen_has_no_empty_lists_and_no_empty_child()
    {
        // An empty text in place of the child and an empty list of buttons both have to become
        // null.
        var screen = ContentDrivenListScreenJSON.CreateFromJSON(
            """{"fields":{"listElements":[{"fields":{"childListScreen":""}}],"bottomButtons":[]}}""");

        Assert.Null(screen.fields.bottomButtons);
        Assert.Null(Assert.Single(screen.fields.listElements!).fields.childListScreen);
        Assert.Empty(Logged);
    }

    [Theory]
    [InlineData("femur_left_30", 30)]
    [InlineData("7", 7)]
    [InlineData("femur_head", -1)]
    public void A_landmark_is_read_without_its_export_prefix(string id, int number)
    {
        // The number is what follows the last underscore, so femur_left_30 gives 30 and femur_head
        // gives -1. Colours are divided by 255, and the missing green counts as 0.
        var landmark = GenericLandmarkJSON.CreateFromJSON(
            $$$"""{"fields":{"landmarkview_id":"{{{id}}}","landmarkview_red":255,"landmarkview_blue":128}}""");

        Assert.Equal(number, landmark.GetID());
        Assert.Equal(new Color(1, 0, 128 / 255f), landmark.GetColor());
    }

    [Fact]
    public void Diseases_go_by_position_and_without_one_by_name_as_people_sort()
    {
        static NIHItem Item(string name, int sort) => new(null, null, name, null, false, sort);
        var comparer = new NIHItemComparer();

        // The position decides first, 1 before 2. In the second pair 0 means no position, so the
        // names decide; a plain comparison of character codes would put the capital Z before the
        // small a.
        Assert.True(comparer.Compare(Item("Zoster", 1), Item("Anaemia", 2)) < 0);
        Assert.True(comparer.Compare(Item("Zoster", 0), Item("anaemia", 2)) > 0);
    }

    [Fact]
    public void The_root_record_is_tried_again_until_it_is_there_and_then_kept()
    {
        // Nothing is shipped yet, so this fails with an error. The failure must not be remembered,
        // or the calls after shipping would still give an empty name.
        Assert.Equal("", AppDataRootManager.GetDefaultSceneName());
        Assert.NotEmpty(Errors);

        var root = new AppDataRootJSON { EntryID = "R", fields = { defaultSceneSettings = new("S") } };
        root.fields.firstTimeOnboardingSlideshow = new("first");
        Ship(ContentPaths.AppDataRoot, root);
        Ship(ContentPaths.SceneSettings("S"), new SceneSettingsJSON("body"));
        Assert.Equal("body", AppDataRootManager.GetDefaultSceneName());
        Assert.Equal("first", AppDataRootManager.GetFirstTimeOnboardingStartupEntryID());
        Assert.Equal("", AppDataRootManager.GetNewVersionOnboardingStartupEntryID());

        // The file has changed, but the record that was once read is kept.
        Ship(ContentPaths.SceneSettings("S"), new SceneSettingsJSON("other"));
        Assert.Equal("body", AppDataRootManager.GetDefaultSceneName());
    }

    [Fact]
    public void Overrides_of_a_scene_are_read_line_by_line_and_bad_lines_skipped()
    {
        // Lines may end in a written-out \n, in CR LF or in LF. Three of them give a warning: the
        // one with too few parts, the one without numbers and the second 001, whose first value
        // stays. The empty rest at the end gives none.
        string lines = "001|1|2|3\\n002|-0.5|0|1e1\r\nshort|1\n003|a|b|c\n001|9|9|9\n";
        Ship(ContentPaths.SceneSettings("eye"), new SceneSettingsJSON { fields = { meshCenterPositionOverride = lines } });
        var manager = new SceneSettingsManager();

        // The settings were shipped for "eye", so the ending _female has to be dropped to find
        // them.
        manager.LoadScene("eye_female");

        Assert.Equal(new Vector3(1, 2, 3), manager.GetMeshCenterPositionOverride("001"));
        Assert.Equal(new Vector3(-0.5f, 0, 10), manager.GetMeshCenterPositionOverride("002"));
        Assert.Equal(Vector3.PositiveInfinity, manager.GetMeshCenterPositionOverride("003"));
        Assert.Equal(3, Logged.Count(entry => entry.Level == LogLevel.Warning));
    }

    /// <summary>
    /// Lists a node before its own children and leaves out the root, which therefore stays an
    /// object in the damage test. JSON nulls are null references here, so OfType drops them.
    /// </summary>
    private static IEnumerable<JsonNode> Descendants(JsonNode node) =>
        (node is JsonObject members ? members.Select(member => member.Value) : node.Elements())
            .OfType<JsonNode>()
            .SelectMany(child => Descendants(child).Prepend(child));
}
