/*
 * Tests PackChecker from both sides: the real pack must yield no problem, and a copy with many
 * deliberate faults must yield the one that each case names. OfDamagedPack makes that copy, runs
 * the Damage methods over it one after another and keeps the list of problems. Each method spoils
 * a different area by editing JSON, replacing text, overwriting bytes or deleting files. A new
 * kind of damage needs both a step in one of these methods and a case in the theory.
 */
using System.Text;
using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Tests.Pack;

[Collection(Folders.Collection)]
public sealed class CheckerTests
{
    private const string English = "Contentful/structures/structures_en.json";
    private const string Views = "Contentful/asset_lists/quickviews.json";

    /// <summary>
    /// Copying and checking a whole pack is slow work, so it is done once, on first use, and all
    /// cases share the result. The check must finish inside this function, because the folder is
    /// disposed when it returns.
    /// </summary>
    private static readonly Lazy<IReadOnlyList<Problem>> OfDamagedPack = new(() =>
    {
        using var pack = new ScratchFolder(Folders.RealPack);
        DamageStructures(pack);
        DamageQuizzes(pack);
        DamagePinsAndLandmarks(pack);
        DamageSlices(pack);
        DamageTheRest(pack);
        return PackChecker.Check(pack.Path);
    });

    [Fact]
    public void The_real_pack_is_sound_and_has_its_quizzes()
    {
        // The checker hands each question it looks at to asked.Add, so the list is filled by the
        // first assertion and can be counted only after it.
        List<QuestionSight> asked = [];
        // Problems are turned into text so that a failure prints what they say.
        Assert.Empty(PackChecker.Check(Folders.RealPack, asked.Add).Select(problem => problem.ToString()));
        Assert.True(asked.DistinctBy(question => question.Quiz).Count() >= 40);
        // A question is told apart by its quiz as well, so the same question in two quizzes counts
        // twice.
        Assert.True(asked.DistinctBy(question => (question.Quiz, question.Question)).Count() >= 450);
    }

    /// <summary>
    /// A case passes if at least one problem has the kind, a resource with this ending and a
    /// description containing the words. Further problems are ignored, since one damage can cause
    /// several.
    /// </summary>
    [Theory]
    [InlineData(ProblemKind.NoSystem, "structures_en", "Vomer")]
    [InlineData(ProblemKind.NoRegion, "structures_en", "Ethmoid")]
    [InlineData(ProblemKind.NoMesh, "structures_en", "Humerus, left (000796)")]
    [InlineData(ProblemKind.WrongSide, "structures_en", "Scapula, left")]
    [InlineData(ProblemKind.UsedTwice, "structures_en", "object ID")]
    [InlineData(ProblemKind.UsedTwice, "quickviews", "\"skull\"")]
    [InlineData(ProblemKind.UsedTwice, "scenes/default", "000755")]
    [InlineData(ProblemKind.DeadLink, "structures_en", "view_nowhere")]
    [InlineData(ProblemKind.DeadLink, "structures_en", "definitions/definition_000755")]
    [InlineData(ProblemKind.DeadLink, "structures_en", "disease_cataract_ja")]
    [InlineData(ProblemKind.DeadLink, "structures_en", "exploreViews/view_explore_000854")]
    [InlineData(ProblemKind.DeadLink, "quickviews", "scenes/eye")]
    [InlineData(ProblemKind.DeadLink, "quickviews", "shows 999999")]
    [InlineData(ProblemKind.DeadLink, "orvalis_systems", "orvalis_systems_muscles")]
    [InlineData(ProblemKind.MissingText, "uiText_fr", "\"cancel\"")]
    [InlineData(ProblemKind.MissingText, "structures_it", "000755")]
    [InlineData(ProblemKind.MissingText, "definition_000756", "\"es\"")]
    [InlineData(ProblemKind.MissingText, "quickviews", "view_nameless")]
    [InlineData(ProblemKind.MissingColour, "settings/settings", "settings_icon")]
    [InlineData(ProblemKind.MissingIcon, "slideshow_first_steps", "finger_rotate")]
    [InlineData(ProblemKind.MissingThumbnail, "quickviews", "thumbs/heart")]
    [InlineData(ProblemKind.Unanswerable, "quickviews", "\"Find: Pisiform\" in \"quiz_carpals\" has no answer")]
    [InlineData(ProblemKind.Unanswerable, "quickviews", "\"Find: Tibia\" in \"quiz_skeleton\" has no answer")]
    [InlineData(ProblemKind.Unanswerable, "quickviews", "does not count \"Femur (thigh), L#female")]
    [InlineData(ProblemKind.GivenAway, "quickviews", "names its answer, \"Kniescheibe\"")]
    [InlineData(ProblemKind.HiddenLandmark, "view_explore_000923", "\"tibia_soleal_line")]
    [InlineData(ProblemKind.HiddenLandmark, "view_explore_000923", "too near another's")]
    [InlineData(ProblemKind.PinOffItsBone, "PinsFor_400631", "off Scapula, L")]
    [InlineData(ProblemKind.DeadLink, "view_explore_400632", "the pins of 400632")]
    [InlineData(ProblemKind.PinOutsideItsPiece, "xs_thorax_t7_top", "-6 stands outside")]
    [InlineData(ProblemKind.DeadLink, "xs_knee_bottom", "xs_knee_scan")]
    [InlineData(ProblemKind.Unreadable, "help/help", "cannot be read")]
    public void Each_damage_is_named(ProblemKind kind, string resource, string words) => Assert.Contains(
        OfDamagedPack.Value,
        problem => problem.Kind == kind && problem.Resource.EndsWith(resource) && problem.Description.Contains(words));

    private static void DamageSlices(ScratchFolder pack)
    {
        string path = pack["xsection/slices/xs_thorax_t7_top.json"];
        JsonNode image = JsonNode.Parse(File.ReadAllText(path))!;
        // The pin is mirrored across the image, so 0.3 would become 0.7, and it lands outside the
        // piece it belongs to.
        image["pins"]![0]!["x"] = 1 - (float)image["pins"]![0]!["x"]!;
        File.WriteAllText(path, image.ToJsonString());
        // The slice record still names this picture, which leaves a dead link.
        File.Delete(pack["xsection/slices/xs_knee_scan.jpg"]);
    }

    private static void DamageStructures(ScratchFolder pack)
    {
        JsonNode list = JsonNode.Parse(File.ReadAllText(pack[English]))!;
        JsonArray structures = list["structures"]!.AsArray();
        // First throws if no structure has the name, so a renamed structure stops the damage
        // instead of leaving it undone.
        JsonNode Named(string name) =>
            structures.Select(record => record!["fields"]!).First(fields => (string)fields["name"]! == name);
        // An empty list of systems and, on the next line, a region field that is gone altogether
        // are two ways for a record to lack its place.
        Named("Vomer")["systems"] = new JsonArray();
        Named("Ethmoid").AsObject().Remove("region");
        // A negative X puts the centre of a left bone on the right side.
        Named("Scapula, left")["meshCenterPosition"] = "-3|0|0";
        Named("Spleen")["relatedContent"] = JsonNode.Parse("""[{"sys":{"id":"view_nowhere"}}]""");
        // The copy of the last record repeats its object ID.
        structures.Add(structures[^1]!.DeepClone());
        File.WriteAllText(pack[English], list.ToJsonString());

        // The humerus takes the ID of the skeleton, and so is no longer found under its own.
        byte[] scene = File.ReadAllBytes(pack["scenes/default.glb"]);
        // Both names are seven bytes long, so the lengths stored in the binary file stay true and
        // it can still be read. One write gives two problems: 000796 has no mesh, and 000755 is
        // there twice. If the name weren't found, the index of -1 would make CopyTo throw.
        Encoding.ASCII.GetBytes("~000755").CopyTo(scene, scene.AsSpan().IndexOf("~000796"u8));
        File.WriteAllBytes(pack["scenes/default.glb"], scene);
    }

    private static void DamageQuizzes(ScratchFolder pack)
    {
        JsonArray views = JsonNode.Parse(File.ReadAllText(pack[Views]))!.AsArray();
        JsonNode Quiz(string id) => views.Select(view => view!["fields"]!).First(fields => (string)fields["id"]! == id);

        // The skeleton is buried under the skin.
        JsonNode skeleton = Quiz("quiz_skeleton");
        // Joining a node to a string uses its plain text without quotes, so the new command simply
        // follows the old timeline.
        skeleton["timeline"] = skeleton["timeline"] + "{0||enableRender|~001540}";
        skeleton["quizQuestions"]![0]!["fields"]!["answers"] = JsonNode.Parse("""[{"sys":{"id":"structure_000854"}}]""");
        // The question stays but its answers are emptied, which the checker must report as having
        // no answer.
        Quiz("quiz_carpals")["quizQuestions"]![3]!["fields"]!["answers"] = new JsonArray();
        File.WriteAllText(pack[Views], views.ToText());
        // The German hint now contains the word that is the answer, so the question gives itself
        // away.
        pack.Replace("Contentful/uiText/uiText_de.json", "in der Sehne vor dem Knie", "als Kniescheibe vor dem Knie");
    }

    private static void DamagePinsAndLandmarks(ScratchFolder pack)
    {
        // Sets the colour in a landmark's record, with green and blue fixed at 250, so that red
        // alone tells two recoloured landmarks apart.
        void Recolour(string landmark, int red)
        {
            string file = pack[$"Contentful/structures/landmarks/landmark_{landmark}.json"];
            JsonNode record = JsonNode.Parse(File.ReadAllText(file))!;
            (record["fields"]!["red"], record["fields"]!["green"], record["fields"]!["blue"]) = (red, 250, 250);
            File.WriteAllText(file, record.ToJsonString());
        }

        // Reds of 150 and 160 leave the two colours only 10 apart, which is too near for the
        // checker.
        Recolour("tibia_soleal_line", 150);
        Recolour("tibia_fibular_notch", 160);
        // The first coordinate of the foot grows by one whole unit, for instance from 0.12 to
        // 1.12, and takes the pin off its bone.
        pack.Replace("muscle_features/pin_prefabs/PinsFor_400631.json", "\"foot\":\"0.", "\"foot\":\"1.");
        // The explore view of 400632 remains and now refers to pins that are gone.
        File.Delete(pack["muscle_features/pin_prefabs/PinsFor_400632.json"]);
    }

    private static void DamageTheRest(ScratchFolder pack)
    {
        // The rib cage takes the ID of the skull, so two views answer to one ID.
        pack.Replace(Views, "\"id\":\"rib_cage\"", "\"id\":\"skull\"");
        // The added command selects an ID that no structure has.
        pack.Replace(Views, "{0||enableRender|~", "{0||select|~999999}{0||enableRender|~");
        pack.Replace(Views, "\"nameLink\":\"view_brain\"", "\"nameLink\":\"view_nameless\"");
        // Renaming the key rather than cutting the text keeps the file valid JSON, so the checker
        // meets a missing text and not an unreadable file. The Italian name and the Spanish
        // definition are treated the same way.
        pack.Replace("Contentful/uiText/uiText_fr.json", "\"id\":\"cancel\",\"text\"", "\"id\":\"cancel\",\"note\"");
        pack.Replace("Contentful/structures/structures_it.json", "\"000755\",\"name\"", "\"000755\",\"nome\"");
        pack.Replace("Contentful/definitions/definition_000756.json", "\"es\":", "\"pt\":");
        // An opening bracket of the wrong kind no longer matches its end, so this file can't be
        // parsed at all.
        pack.Replace("Contentful/help/help.json", "{", "[");
        pack.Replace("universal_assets/colours.tsv", "settings_icon\t", "icon\t");
        // Other records still refer to these files. Losing the icon and the thumbnail must be
        // reported under kinds of their own, the rest as dead links.
        string[] lost =
        [
            "Contentful/definitions/definition_000755.json", "Contentful/nih/disease_cataract_ja.json", "scenes/eye.glb",
            "Contentful/structures/exploreViews/view_explore_000854.json", "Contentful/contentBuckets/orvalis_systems_muscles.json",
            "Contentful/onboarding/icons/finger_rotate.svg", "Contentful/views/thumbs/heart.png",
        ];
        Array.ForEach(lost, file => File.Delete(pack[file]));
    }
}
