/*
 * Tests the text side of the search, from the folding of names to the order of results. SearchText
 * folds names by language, SearchTerm ranks a folded text against what was typed, and
 * AnatomyRanking, SearchHits and the menu list order their results by such matches. NearestNames
 * steps in for words that no name holds. Most tables pack several names into one string, which the
 * tests split, so that a row shows a whole list and its expected order.
 */
using Orvalis.Menus;
using Orvalis.Search;

namespace Orvalis.Tests.Search;

public sealed class RankingTests
{
    /// <summary>
    /// Only German has a second, short form, in which ä is a and ß is s. Leading brackets go in a
    /// fixed order, square before round, so "(b) [a] Femur" keeps "[a]"; an unclosed bracket stays.
    /// British spellings change only in known words: "toe" and "scapulae" keep their vowels. The
    /// Japanese の is dropped between two kanji, as in 腎臓の動脈, but kept in のど and 胆のう.
    /// </summary>
    [Theory]
    [InlineData("de", " Schä\u00ADdel, größer ", "schaedel, groesser", "schadel, groser")]
    [InlineData("es", "Riñón", "rinon", null)]
    [InlineData("fr", "Cœur de l’Épaule", "coeur de l'epaule", null)]
    [InlineData("it", "Cavità", "cavita", null)]
    [InlineData("en", "Café", "café", null)]
    [InlineData("en", "[a] (b) Femur (c)", "femur (c)", null)]
    [InlineData("en", "(b) [a] Femur", "[a] femur", null)]
    [InlineData("en", "(.*", "(.*", null)]
    [InlineData("en", "Coeliac, oesophageal, haemorrhoids, caecum, foetal tumour, fibre", "celiac, esophageal, hemorrhoids, cecum, fetal tumor, fiber", null)]
    [InlineData("en", "Big toe, scapulae, four shoes", "big toe, scapulae, four shoes", null)]
    [InlineData("fr", "Ligament gléno‑huméral", "ligament glenohumeral", null)]
    [InlineData("de", "Bandscheibe Th1–Th2", "bandscheibe th1th2", "bandscheibe th1th2")]
    [InlineData("ja", "前十字靱帯", "前十字靭帯", null)]
    [InlineData("ja", "頸椎 Ｃ７", "頚椎 c7", null)]
    [InlineData("ja", "手の筋肉", "手筋", null)]
    [InlineData("ja", "のど、腎臓の動脈、胆のう", "のど、腎臓動脈、胆のう", null)]
    [InlineData("zh-Hans", "面部肌肉", "面部肌", null)]
    [InlineData("zh-Hans", "肱二頭肌、頸椎", "肱二头肌、颈椎", null)]
    public void Names_are_folded_by_the_rules_of_their_language(string language, string name, string folded, string? extra) =>
        Assert.Equal((folded, extra), (SearchText.Fold(name, language), SearchText.FoldShort(name, language)));

    /// <summary>3 is the whole text, 2 its beginning, 1 its inside.</summary>
    [Theory]
    [InlineData("en", "ovaries", "ovary, ovarian artery, menisci", "3 0 0")]
    [InlineData("en", "menisci", "meniscus, medial meniscus, menisc, meniscal", "3 1 0 0")]
    [InlineData("en", "calves", "calf, calf muscle, carving", "3 2 0")]
    [InlineData("en", "hip bones", "hip bone, bone of the hip, hip, bone of the left hip", "3 3 0 1")]
    [InlineData("en", "radius", "radial nerve, radii, radii breves", "0 3 2")]
    [InlineData("en", "sternum", "sternum, two sterna, cisterna chyli", "3 1 0")]
    [InlineData("en", "thalami", "thalamus, hypothalamus", "3 1")]
    [InlineData("en", "bones", "cheekbone, bone", "1 3")]
    [InlineData("en", "n. medianus", "nervus medianus, radix nervi mediani, medianus", "3 1 0")]
    [InlineData("de", "augenlider", "augenlid, oberes augenlid, lider", "3 1 0")]
    [InlineData("de", "weisheitszaehn", "oberer weisheitszahn, zahn", "1 0")]
    [InlineData("de", "schulterblaetter", "schulterblatt", "3")]
    [InlineData("es", "muelas del juicio", "muela del juicio, juicio", "3 0")]
    [InlineData("es", "raices", "raiz, raices, raicilla", "3 3 0")]
    [InlineData("es", "cabeza larga del triceps", "triceps cabeza larga, cabeza larga", "3 0")]
    [InlineData("fr", "tete de l'humerus", "humerus tete, tete de l'os", "3 0")]
    [InlineData("fr", "canaux", "canal, canal anal, canada", "3 2 0")]
    [InlineData("it", "menischi", "menisco mediale, menisco, mento", "2 3 0")]
    [InlineData("it", "costa", "coste vere, costo, costola", "2 3 0")]
    [InlineData("ja", "musculi", "musculus, 筋肉", "3 0")]
    [InlineData("en", "the femur", "femur, femur head, theca", "3 2 0")]
    [InlineData("fr", "l'ulna", "ulna, tete de l'ulna, lulu", "3 1 0")]
    public void A_word_finds_its_singular_and_its_plural(string language, string typed, string texts, string ranks)
    {
        // The typed words match in their other number as well, but as complete forms: "menisci"
        // finds "meniscus" and neither "menisc" nor "meniscal". Small words and word order do not
        // count, so "hip bones" equals "bone of the hip" in full, while "bone of the left hip" has
        // a word more and gets 1. "n." is read as "nervus" and "nervi".
        var term = new SearchTerm(typed, language);
        string[] all = texts.Split(", ");
        // The three numbers are the scores for whole, beginning and inside; a text that does not
        // match gets 0.
        int[] found = [.. all.Select(text => term.Rank(text, 3, 2, 1))];
        Assert.Equal(ranks, string.Join(' ', found));

        // Searches ask only those texts that the look through all of them has named.
        List<int> named = new SearchTexts(all).ThatMayHold(term);
        // This is checked in one direction only. The look may name texts that then rank 0, but one
        // that it misses would be lost to the search.
        Assert.All(Enumerable.Range(0, all.Length).Where(place => found[place] > 0), place => Assert.Contains(place, named));
    }

    /// <summary>
    /// Structures 3, 2 and 1 all begin with the word, so the chain of WholeID decides: 1 holds 2,
    /// and 2 holds 3. Structure 4 is also a part of 1, but has the word inside its name and comes
    /// last as the weaker match.
    /// </summary>
    [Fact]
    public void Of_equal_matches_the_whole_comes_before_its_parts()
    {
        AnatomySearchResult Structure(string id, string name, string? whole = null)
        {
            var record = new StructureJSON { fields = { objectId = id, name = name, latinName = "" } };
            return new AnatomySearchResult(record, "es", "body") { WholeID = whole };
        }

        AnatomySearchResult[] structures =
        [
            Structure("3", "Triceps, cabeza larga", "2"), Structure("2", "Triceps y cabezas", "1"), Structure("1", "Triceps, todo"),
            Structure("4", "Un triceps", "1"),
        ];
        Assert.Equal("1 2 3 4", string.Join(' ', AnatomyRanking.Rank(structures, new SearchTerm("triceps", "es")).Select(found => found.id)));
    }

    /// <summary>A structure is "name/Latin/second name/synonym". They are listed as the alphabet has them.</summary>
    [Theory]
    [InlineData("fem", "Afem, Fem, Femur, Thigh/Os femoris, Ulna", "Fem, Femur, Afem, Thigh")]
    [InlineData("os", "Bossy, Chose/Os, Nose/Nasos, Toss/Ossa", "Chose, Toss, Nose, Bossy")]
    [InlineData("ur", "Femur, Four, Sura, Thigh bone//Femur", "Thigh bone, Sura, Four, Femur")]
    [InlineData("ur", "A/Femur, B/Crus urethrae, C/Sura", "C, A, B")]
    [InlineData("rib", "Rib cage, Ribs, Sternum//RIB", "Sternum, Rib cage, Ribs")]
    [InlineData("hohle", "Augenhöhle, Hohlvene, Höhle", "Höhle, Augenhöhle")]
    [InlineData("gebar", "Uterus///Gebärmutter, Ulna", "Uterus")]
    [InlineData("hoehle", "Augenhöhle, Hohlvene, Höhle", "Höhle, Augenhöhle")]
    [InlineData("", "Femur", "")]
    [InlineData("lad", "Bladder, Heart artery///LAD, Leg///lady bone, Rib///salad", "Heart artery, Leg, Bladder, Rib")]
    [InlineData("sal", "A///insalata, Bone/Sal", "Bone, A")]
    [InlineData("bladder", "Abdomen///bladder, Bladder, Calf///bladder", "Bladder, Abdomen, Calf")]
    [InlineData("biceps head", "Biceps, Biceps head, Head of biceps", "Biceps head, Head of biceps")]
    [InlineData("cutaneus brachii medialis", "Nerve/Nervus cutaneus medialis brachii, Other/Nervus cutaneus brachii", "Nerve")]
    [InlineData("mm. int", "Big muscle/Musculus intimus, Small muscles/Musculi interossei, Hand/Interossei, Nerve/Nervi intimi",
        "Big muscle, Small muscles")]
    [InlineData("schienb", "Bein/// schienbeinteil, Ader///schienbeinader, Schienbein", "Schienbein, Bein, Ader")]
    [InlineData("biceps h", "Biceps brachii, Head of biceps, Thigh biceps", "Head of biceps")]
    public void The_index_lists_whole_names_then_beginnings_then_insides_then_Latin(string term, string listed, string found)
    {
        // For "fem" the order is Fem (whole), Femur (beginning), Afem (inside), Thigh (Latin
        // only). Equal insides go by where the match starts: "ur" is at 1 in Sura, 2 in Four and 3
        // in Femur. The Latin name also parts equal names: "os" is inside both Chose and Bossy,
        // but Chose has the Latin "Os" and leads.
        IEnumerable<AnatomySearchResult> structures = Cells(listed).Select(cells =>
        {
            // The name serves as the id too, and cells that a row leaves out arrive as empty
            // strings.
            var record = new StructureJSON { fields = { objectId = cells[0], name = cells[0], latinName = cells[1] } };
            (record.fields.secondarySearchName, record.fields.associatedWords) = (cells[2], cells[3]);
            return new AnatomySearchResult(record, "de", "body");
        });
        // With several words each must be found, the last perhaps unfinished: "biceps h" finds
        // "Head of biceps" but not "Biceps brachii". Empty text finds nothing, rather than
        // everything.
        Assert.Equal(found, string.Join(", ", AnatomyRanking.Rank(structures, new SearchTerm(term, "de")).Select(result => result.name)));
    }

    [Theory]
    [InlineData("corpus calosum", "Corpus callosum")]
    [InlineData("torn meniscus", "Meniscus")]
    [InlineData("meniscsu", "Meniscus")]
    [InlineData("menicus", "Meniscus")]
    [InlineData("tybia", "Tibia")]
    [InlineData("hart", "Heart")]
    [InlineData("thighbone of the leg", "Femur")]
    [InlineData("bicycle", "")]
    [InlineData("", "")]
    public void Words_that_no_name_holds_find_the_nearest_names(string typed, string found)
    {
        // The list holds near misses on purpose: "corpus calosum" must not end at "Corpus
        // cavernosum", and "bicycle" is too far from "Biceps" to find it.
        List<AnatomySearchResult> structures = new[]
        {
            "Corpus callosum", "Corpus cavernosum", "Meniscus", "Biceps", "Femur/Thighbone", "Tibia", "Ulna", "Heart", "Rib", "Foot",
        }.Select(names => names.Split('/')).Select(names =>
        {
            // A name without a slash is its own Latin name; only Femur has another, through which
            // "thighbone of the leg" finds it.
            var record = new StructureJSON { fields = { objectId = names[0], name = names[0], latinName = names[^1] } };
            return new AnatomySearchResult(record, "en", "body");
        }).ToList();
        // The texts must stand in the order of the structures, because SearchTexts names a text by
        // its place.
        List<AnatomySearchResult> nearest =
            NearestNames.Find(typed, "en", structures, new SearchTexts(structures.ConvertAll(structure => structure.AllTerms)));
        Assert.Equal(found, nearest.FirstOrDefault()?.name ?? "");
    }

    [Fact]
    public void In_Japanese_what_a_word_holds_is_nearer_than_another_word_that_looks_like_it()
    {
        // 胆のう管 comes first in the list and shares as many characters with 胆のう結石, but only 胆のう is
        // held in it whole.
        List<AnatomySearchResult> structures = [.. new[] { "胆のう管", "胆のう", "肝臓", "大腿骨" }.Select(name =>
            new AnatomySearchResult(new StructureJSON { fields = { objectId = name, name = name, latinName = "" } }, "ja", "body"))];
        var names = new SearchTexts(structures.ConvertAll(structure => structure.AllTerms));
        Assert.Equal("胆のう", NearestNames.Find("胆のう結石", "ja", structures, names).FirstOrDefault()?.name);
    }

    /// <summary>A hit is "sort name/flags/word"; those of one name are one piece of content. The query is "art".</summary>
    [Theory]
    [InlineData("Artery/512, Heart/64, Art/1024", "Art 1024, Artery 512, Heart 64")]
    [InlineData("Artery/512, Arteriole/512, Arteriole/32/part", "Arteriole 544 part, Artery 512")]
    [InlineData("Lung/32, Artery/32, Left heart/32", "Left heart 32, Artery 32, Lung 32")]
    [InlineData("Arteries/512, Arterial/512, Artery/512", "Artery 512, Arterial 512, Arteries 512")]
    [InlineData("A/32, B/32/heart, C/32/parts, D/32/part", "D 32 part, C 32 parts, B 32 heart, A 32")]
    [InlineData("A/32/heart, A/32/tart, A/8, A/32/part, A/32/parts", "A 40 part")]
    public void The_content_search_joins_the_hits_on_one_thing_and_ranks_by_flags_then_by_name(string added, string sorted)
    {
        // The alphabet is that of the language and settles the order where flags and closeness to
        // the query are equal.
        var hits = new SearchHits("art", SearchText.AlphabetOf("en"));
        foreach (string[] cells in Cells(added))
        {
            // Kind and id make the identity of a content, so rows with the same name are joined
            // into one hit.
            hits.Add(new SearchContent(AssetKind.View, "", cells[0]) { SortName = cells[0] }, int.Parse(cells[1]), cells[2]);
        }

        // Flags are joined as bits, not added up: 32, 32, 8, 32 and 32 give 40. Of several words
        // the one nearest to the query is kept, here "part" before "parts", "tart" and "heart".
        // With equal flags a hit with a nearer word comes first, one without a word last.
        IEnumerable<string> shown = hits.Sort([.. hits.All]).Select(hit => $"{hit.Content.ID} {hit.Priority} {hit.Word}".Trim());
        Assert.Equal(sorted, string.Join(", ", shown));
    }

    /// <summary>
    /// Without text the groups are all shown in the order of the alphabet, where a leading
    /// "Musculus" or "Musculi" does not count: biceps stands between Arm and dorsi.
    /// </summary>
    [Theory]
    [InlineData("", "Arm, Musculus biceps, Musculi dorsi, Hand, Leer Arterie, Unterarm")]
    [InlineData("AR", "Arm, Unterarm, Hand, Musculus biceps")]
    [InlineData("Rücken", "Musculi dorsi")]
    public void A_searchable_menu_list_finds_groups_by_title_then_views_then_words(string text, string shown)
    {
        (string, string, IndexSearchResult[]) Group(string title, string name = "x", string word = "x") =>
            (title, title, [new IndexSearchResult([name], [word])]);

        (string, string, IndexSearchResult[])[] groups =
        [
            Group("Musculus biceps", word: "oberarm"), Group("Unterarm"), Group("Hand", name: "carpus"), Group("Arm"),
            Group("Musculi dorsi", word: "ruecken"), ("Leer Arterie", "Leer Arterie", []),
        ];
        // For "AR" the titles Arm and Unterarm come before Hand, found by its view "carpus", and
        // biceps, found by the word "oberarm". "Leer Arterie" would match by title but has no
        // views and is left out. "Rücken" is folded first, since the words are stored as
        // "ruecken".
        Assert.Equal(shown, string.Join(", ", SearchableResultsContentSelector.Arrange(groups, text, "de")));
    }

    /// <summary>
    /// A full stop does not end the sentence within a number, before a small letter as in "M.
    /// deltoideus", or after a German ordinal as in "1. Rippe", whereas "T2." does end it. Japanese
    /// ends at 。 and passes over a plain stop. Text without an end is given back whole.
    /// </summary>
    [Theory]
    [InlineData("en", "It is 1.5 cm long. It ends.", "It is 1.5 cm long.")]
    [InlineData("en", "Origin: rib 1.\nAction: none. So.", "Origin: rib 1.")]
    [InlineData("de", "Liegt auf der 1. Rippe bis T2. Endet.", "Liegt auf der 1. Rippe bis T2.")]
    [InlineData("ja", "骨. 長い。次。", "骨. 長い。")]
    [InlineData("de", "Der M. deltoideus hebt den Arm. Er ist groß.", "Der M. deltoideus hebt den Arm.")]
    [InlineData("es", "Nervio, p. ej. él. Otro.", "Nervio, p. ej. él.")]
    [InlineData("en", "No end", "No end")]
    [InlineData("en", "", "")]
    public void A_result_shows_the_first_sentence_of_its_definition(string language, string definition, string shown) =>
        Assert.Equal(shown, StructureLines.FirstSentence(definition, language));

    /// <summary>
    /// The added slashes give each row at least four cells, so that callers can read all of them
    /// without checking the length.
    /// </summary>
    private static IEnumerable<string[]> Cells(string table) => table.Split(", ").Select(row => (row + "///").Split('/'));
}
