/*
 * Checks the rules that decide what an account, a link or a record from elsewhere may bring into
 * the program. The tables feed one value at a time to a rule, after the settings, expansion pairs
 * or texts that it looks up have been put in place. The tests of content histories share
 * ViewThatWas and Record, which turn a sequence of letters or numbers into one item that was
 * replaced in that order.
 */
using System.Text;
using System.Text.Json.Nodes;
using Orvalis.Accounts;
using Orvalis.Drawing;
using Orvalis.Menus;
using Orvalis.Overlays;

namespace Orvalis.Tests.Accounts;

public sealed class AccountRuleTests : LogicTest
{
    /// <summary>
    /// The final newline has its own case because $ in a .NET pattern also matches in front of one.
    /// </summary>
    [Theory]
    [InlineData("a.b@c.d.org", true)]
    [InlineData("A+`{@X-1.DE", true)]
    [InlineData("a@localhost", false)]
    [InlineData("a..b@c.de", false)]
    [InlineData("a@b@c.de", false)]
    [InlineData("a@-b.de", false)]
    [InlineData("a@b.de\n", false)]
    [InlineData(null, false)]
    public void An_address_is_valid_by_its_form(string? address, bool isValid) =>
        Assert.Equal(isValid, UserAccountManager.IsEmailValid(address));

    /// <summary>
    /// Decoding as ASCII turns a byte above 127 into a question mark, which the pattern refuses. A
    /// time with a culture's narrow no-break space before AM would therefore fail.
    /// </summary>
    [Fact]
    public void A_token_is_the_time_in_plain_ASCII_and_twelve_random_pairs() => Assert.Matches(
        @"^\d\d?/\d\d?/\d{4} \d\d?:\d\d:\d\d [AP]M([A-Y][0-8]){12}$", Encoding.ASCII.GetString(Convert.FromBase64String(AuthenticationToken.GenerateToken())));

    /// <summary>
    /// The phrase counts as bare text or under error_code, whatever its capitals. Under
    /// response_message or after FirstName= it may be something that a user typed.
    /// </summary>
    [Theory]
    [InlineData("User NOT found in Database", true)]
    [InlineData("""{"response":{"error_code":{"email":["not_found_in_database"]}}}""", true)]
    [InlineData("""{"response":{"error_code":"user not found"}}""", true)]
    [InlineData("""{"response":{"response_message":{"name":"user not found","text":"NOT found in Database"}}}""", false)]
    [InlineData("""{"response":{"response_message":"NOT found in Database""", false)]
    [InlineData("Getting Profile Data\nFirstName=NOT found in Database", false)]
    public void Only_the_server_itself_can_say_that_the_account_is_gone(string text, bool isGone) =>
        Assert.Equal(isGone, new ServerReply(text).SaysAccountIsMissing);

    [Fact]
    public void Account_data_in_an_older_form_is_scrambled_and_a_password_leaves_the_settings()
    {
        UserAccountManager account = UserAccountManager.Instance;
        Settings.SetText("user_accounts_email", "山田@example.org");
        UserAccountManager.SettingEncrypt(UserAccountManager.PasswordKey, "Femur-206");
        // Reading does the moving: only these two getters run between the storing above and the
        // check below.
        Assert.Equal(("山田@example.org", "Femur-206"), (account.email, account.password));
        Assert.False(Settings.Has("user_accounts_email") || Settings.Has("user_accounts_password_length")
            || Settings.Has("user_accounts_password_0"));
        // Pieces are numbered from 0, so one letter needs no piece 1. One that stayed from the
        // longer address would be out of date.
        account.email = "a";
        Assert.False(Settings.Has("user_accounts_email_1"));
    }

    /// <summary>
    /// A leading 4 or 9 is accepted and 3 is not. What follows splits once, so 4_ab12_638_7_v1
    /// gives ab12 and 638_7_v1. Space, slash and punctuation around the link are dropped.
    /// </summary>
    [Theory]
    [InlineData("orvalis://4_ab12_638_7_v1", true)]
    [InlineData("orvalis://4_ab12_638_7_v1).", true)]
    [InlineData(" orvalis://9_ab12_638_7_v1/\n", true)]
    [InlineData("https://example.org/share/?p=orvalis&t=4_ab12_638_7_v1", true)]
    [InlineData("orvalis://3_ab12_638_7_v1", false)]
    [InlineData("orvalis://4_ab12", false)]
    [InlineData("orvalis://4", false)]
    [InlineData("hello", false)]
    [InlineData("https://example.org/4_ab12_638_7_v1", false)]
    public void A_server_link_has_all_its_pieces_or_is_none(string link, bool isOne) =>
        Assert.Equal(isOne ? ("ab12", "638_7_v1") : null, TimelineLinkFunctions.PiecesOf(link));

    /// <summary>
    /// In 3AY$a1 the A gives the scene, Y stays, $ becomes {0||enableRender|~ and a becomes 000.
    /// With a closing brace at the end that makes Y{0||enableRender|~0001}. A scene letter's case
    /// matters: A and a are different scenes. After si come three digits for the length of the info
    /// link, so si005skull yields skull, while si999 asks for more than there is.
    /// </summary>
    [Theory]
    [InlineData("3AY$a1", "auditory_apparatus", null, "Y{0||enableRender|~0001}")]
    [InlineData("1GX$a1,$a2", "", null, "X{0||enableRender|~0001}{0||enableRender|~0002}")]
    [InlineData("2si005skullAcSH2AnY$1", "", "skull", "Y{0||enableRender|~1}")]
    [InlineData("3aY$1", "intestinal_villi", null, "Y{0||enableRender|~1}")]
    [InlineData("4AY$1")]
    [InlineData("3bY$1")]
    [InlineData("3A$1")]
    [InlineData("3AY$1|")]
    [InlineData("3AY$1$2")]
    [InlineData("3si999Y$1")]
    [InlineData("3si-1")]
    [InlineData("3")]
    public void An_older_link_expands_to_its_script_or_is_invalid(
        string payload, string? scene = null, string? info = null, string? timeline = null)
    {
        // Fills orders 2 to 33, so that the table runs from 1 to 35 without a gap. These tokens
        // occur in none of the payloads.
        IEnumerable<string> unused = Enumerable.Range(2, 32).Select(order => $"{order}\t<{order}>\t-");
        Ship(TimelineLinkFunctions.ExpansionPairsPath,
            string.Join('\n', ["order\ttoken\ttext", "1\ta\t000", .. unused, "34\t$\t{0||enableRender|~", "35\t,\t}"]), ".tsv");
        foreach (string link in new[] { "orvalis://" + payload, "https://example.org/share/?p=orvalis&t=" + payload })
        {
            Assert.Equal(timeline is not null, TimelineLinkFunctions.checkValidity(link));
            if (timeline is not null && OlderLink.Read(link) is { } read)
            {
                Assert.Equal((scene, info, timeline),
                    (TimelineLinkFunctions.decodeCurrentScene(read.SceneCode), read.InfoLink, read.Timeline));
            }
        }
    }

    /// <summary>
    /// The values are read whatever the host, and the last of a repeated key stays: i=x&amp;i=a%20b
    /// gives "a b". Whether they count depends on the scheme and the real host; what stands before
    /// an @ is user information.
    /// </summary>
    [Theory]
    [InlineData("https://course.example.org/a?i=x&i=a%20b&j=1&k=2", true)]
    [InlineData("http://course.example.org/?i=a%20b&j=1&k=2", false)]
    [InlineData("https://evil.example/course.example.org?i=a%20b&j=1&k=2", false)]
    [InlineData("https://course.example.org@evil.example/?i=a%20b&j=1&k=2", false)]
    [InlineData("i=a%20b&j=1&k=2", false)]
    public void An_account_in_a_deep_link_counts_only_from_an_allowed_host(string address, bool counts)
    {
        Settings.SetText(QueryParameters.AllowedHostsKey, "suite.example.org|course.example.org");
        QueryParameters query = Start<QueryParameters>();
        query.Read(address);
        Assert.Equal(("a b", counts), (query.vals["i"], query.AccountCredentialsPassedIn()));
    }

    [Theory]
    [InlineData("name", 1000, true)]
    [InlineData("name", 1_000_000, false)]
    [InlineData("timeline", 100_000, true)]
    [InlineData("timeline", 1_000_000, false)]
    [InlineData("drawingData", 5_000_000, true)]
    [InlineData("subviews", 200, true)]
    [InlineData("subviews", 20_000, false)]
    public void A_record_from_the_server_is_dropped_when_it_is_far_larger_than_any_real_one(string field, int size, bool isTaken)
    {
        string value = field == "subviews" ? $"[{string.Join(',', Enumerable.Repeat("{}", size))}]" : $"\"{new string('W', size)}\"";
        // contentData is a string that itself holds JSON, not a nested object. The bound depends
        // on the field: 1,000,000 letters are too many for a timeline, while drawingData may have
        // 5,000,000.
        var payload = new JsonObject { ["contentData"] = $$$"""{"fields":{"{{{field}}}":{{{value}}}}}""" };
        Assert.Equal(isTaken, SyncPlanTests.Items("1_1", 5)[0].TakePayload(payload, withThumbnails: false) is not null);
    }

    [Theory]
    [InlineData(150, true)]
    [InlineData(1500, false)]
    public void A_strangers_view_may_have_no_more_labels_than_can_be_laid_out_at_once(int count, bool isTaken)
    {
        QuickviewJSON stop = QuickviewJSON.Create("x", "male", "");
        stop.fields.structureTagData = new StructureTagDataList(count).ConvertToJSON();
        QuickviewJSON tour = QuickviewJSON.CreateForShareableContentTour("Tour", [stop]);
        // The tour's labels are inside its stop, so admitting has to look there too.
        Assert.Equal([isTaken, isTaken], new[] { stop, tour }.Select(RecordBounds.AdmitFromLink));
    }

    [Theory]
    [InlineData("", "Gallenwege")]
    [InlineData(ShareableContent.SHAREABLE_CONTENT_VIEW, "Bile ducts")]
    public void Only_a_name_that_the_user_gave_goes_with_a_link(string openedAs, string title)
    {
        ShipTexts(Languages.German, ("biliary_tract", "Gallenwege"));
        StartLocalization(Languages.German);
        QuickviewJSON view = QuickviewJSON.Create("", "male", "");
        (view.fields.name, view.fields.nameLink) = ("Bile ducts", "biliary_tract");
        view.AddCustomDataKeyVal(ShareableContent.SHAREABLE_CONTENT_TYPE, openedAs);

        QuickviewJSON received = ShareableContent.ForLink(view).View!;
        // Both cases get the same mark on arrival, so the title can differ only by what ForLink
        // kept.
        received.AddCustomDataKeyVal(ShareableContent.SHAREABLE_CONTENT_TYPE, ShareableContent.SHAREABLE_CONTENT_SHAREDVIEW);
        Assert.Equal(title, ViewTitle.Of(received));
    }

    [Theory]
    [InlineData(66_000, true)]
    [InlineData(90_000, false)]
    public void What_is_sent_can_be_read_again_and_what_is_too_large_is_not_even_sent(int letters, bool isSent)
    {
        QuickviewJSON stop = QuickviewJSON.Create("{0||enableRender|~1}", "male", "");
        stop.fields.notepadData = new NotepadBoxData(new Vector2(300, 200), default, false,
            CustomDisplayCharacterList.FromTaggedText(new string('W', letters)).ConvertToJSON(), CustomTextEditTags.Default).ConvertToJSON();
        // The note travels once per stop: 66,000 letters make 132,000 in the payload, and 90,000
        // make 180,000, for which the prepared function returns null.
        var link = ShareableContent.ForLink(QuickviewJSON.CreateForShareableContentTour("Tour", [stop, stop]));
        string? payload = link.PreparePayload(withThumbnails: false)();
        Assert.Equal(isSent, payload is not null);
        if (payload is not null)
        {
            // Starts from a single view, so the name Tour and the two stops can only come out of
            // the payload.
            ShareableContent received = ShareableContent.ForLink(stop);
            Assert.NotNull(received.TakePayload(payload, withThumbnails: false));
            Assert.Equal(("Tour", 2), (received.View!.fields.name, received.View.GetSubviews()!.Count));
        }
    }

    /// <summary>Files of earlier versions do not tell theirs. A member that the record gets must not be written while it is empty.</summary>
    [Theory]
    [InlineData("view", "1196574FC4A3FC8EF6A49B25")]
    [InlineData("tour", "77DDAAF7203C49754B0ADD83")]
    public void A_content_has_the_same_fingerprint_in_every_later_version_and_under_any_name(string type, string fingerprint)
    {
        const string View = """
            {"sys":{"id":"customView"},"fields":{"id":"7","name":"Heart","scene":"male","timeline":"{0||enableRender|~1}"}}
            """;
        string content = type == "view" ? View : $$$"""{"fields":{"id":"8","name":"Tour","subviews":[{{{View}}}]}}""";
        var item = ShareableContent.CreateFromJSON(JsonNode.Parse($$$"""
            {"content_id": "1_1", "creation_date": "9", "last_modified": "9", "content_type": "{{{type}}}", "content": {{{content}}}}
            """), loadContent: true)!;
        item.Rename("Another name");
        Assert.Equal(fingerprint, item.Fingerprint);
    }

    /// <param name="one">A letter for each content that the view has had.</param>
    [Theory]
    [InlineData("AB", "A", true, false)]
    [InlineData("AB", "AC", false, false)]
    [InlineData("ABA", "AB", true, false)]
    [InlineData("ABA", "ABC", false, false)]
    [InlineData("ABA", "A", true, false)]
    [InlineData("ABA", "AC", false, true)]
    [InlineData("ABABC", "ABA", true, false)]
    public void A_content_takes_the_place_only_of_what_its_writer_had_seen_also_if_one_was_put_back(
        string one, string other, bool isOther, bool isOne)
    {
        (ShareableContent first, ShareableContent second) = (ViewThatWas(one), ViewThatWas(other));
        // ABA knows A although both show A, because its past is longer. Against AC, ABA is back at
        // A, which the writer of AC had seen, so AC may replace it. ABC had seen B, but not the
        // return from B to A, so neither of ABA and ABC may replace the other.
        Assert.Equal((isOther, isOne), (first.Knows(second), second.Knows(first)));
    }

    /// <summary>
    /// The oldest of 900 contents must still be known, so a history that just drops its oldest
    /// entries would fail.
    /// </summary>
    [Fact]
    public void What_was_replaced_hundreds_of_times_takes_the_place_of_what_it_once_was() =>
        Assert.True(ViewThatWas(Enumerable.Range(0, 900)).Knows(ViewThatWas([0])));

    /// <summary>It may have been opened twice, and changed and put back from the other place.</summary>
    [Fact]
    public void What_shows_can_replace_what_it_was_opened_from_also_once_that_was_put_back()
    {
        ShareableContent item = ViewThatWas("A");
        var shown = QuickviewJSON.CreateFromQuickviewJSON(item.View!);
        item.NoteOpened(shown);
        item.ReplaceContent(Record('B'));
        Assert.False(item.IsAsOpened(shown));
        // The content is compared, not the occasion: a new record of A equals what was opened,
        // though it came later.
        item.ReplaceContent(Record('A'));
        Assert.True(item.IsAsOpened(shown));
    }

    /// <summary>
    /// A string serves as a sequence of letters. The first makes the item and the others replace it
    /// in turn, so the last is what it holds now. An empty sequence throws in First.
    /// </summary>
    private static ShareableContent ViewThatWas<T>(IEnumerable<T> contents)
    {
        var item = new ShareableContent(Record(contents.First()), "view", "Heart");
        contents.Skip(1).Select(Record).ToList().ForEach(item.ReplaceContent);
        return item;
    }

    /// <summary>
    /// Apart from the text made from the content, the arguments are fixed, so the same letter gives
    /// equal content each time.
    /// </summary>
    private static QuickviewJSON Record<T>(T content) =>
        ShareableContent.CopyToKeep(QuickviewJSON.Create($"{content}", "male", ""), "Heart");
}
