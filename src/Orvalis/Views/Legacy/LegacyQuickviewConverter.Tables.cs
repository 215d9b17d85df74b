/*
 * Holds the tables for replacing scene names and structure IDs of older content, and a small one
 * for pins, and hands them out as dictionaries. The scene tables are written compactly, as
 * space-separated lists under a region or a scene, and two properties unfold them into one entry
 * per old scene. Exactly one space must stand between names, also where a string continues on the
 * next line: a missing one joins two names, and a double one adds an empty name. The structure IDs
 * are one shared dictionary, while the other properties build a new one at each read.
 */
namespace Orvalis.Views;

// What scenes, structures and pins were called in earlier versions.
public static partial class LegacyQuickviewConverter
{
    /// <summary>The old scenes were numbered from 1 in the order of these movements.</summary>
    private static readonly (string Region, string Movements)[] MuscleActions =
    [
        ("foot", "dorsiflexion plantarflexion supination eversion digits_flexion digits_extension"),
        ("spine", "flexion extension lateral_flexion rotation"),
        ("leg", "flexion extension medial_rotation lateral_rotation"),
        ("forearm", "pronation supination extension flexion wrist_abduction wrist_adduction digits_extension "
            + "digits_flexion thumb_extension thumb_flexion digits_opposition"),
        ("hip", "flexion extension medial_rotation lateral_rotation abduction adduction"),
        ("shoulder", "flexion extension horizontal_abduction horizontal_adduction abduction adduction medial_rotation "
            + "lateral_rotation elbow_flexion elbow_extension"),
        ("thorax", "elevation depression scapula_adduction scapula_abduction upward_rotation downward_rotation "
            + "inhalation exhalation"),
        ("neck", "head_flexion head_extension lateral_flexion ipsilateral_head_rotation contralateral_head_rotation"),
        ("head", "elevation depression protraction retraction"),
    ];

    /// <summary>Those of the empty scene show only the body now.</summary>
    private static readonly (string Scene, string OldScenes)[] Pathologies =
    [
        ("pathology_head",
            "head11a head11b head11c head11d head12a head12b head12c head13a head14a head15a head16a"),
        ("pathology_shoulder",
            "shoulder1a shoulder1b shoulder2a shoulder34a shoulder34b shoulder35a shoulder36a shoulder36b "
            + "shoulder37a shoulder38a shoulder38b shoulder39a"),
        ("pathology_upper_limb",
            "hand17a hand17b hand18a hand19a hand19b hand19c hand19d hand20a hand46a hand46b hand47a hand50a "
            + "hand50b hand50c hand51a hand52a"),
        ("pathology_spine_back",
            "back21a back21b back22a back22b back22c back22d back23a back24a back25a"),
        ("pathology_pelvic_girdle",
            "pelvis26a pelvis26b pelvis27a pelvis27b pelvis28a pelvis28b pelvis29a pelvis29b pelvis29c pelvis29d "
            + "pelvis30a pelvis31a pelvis32a pelvis33a"),
        ("pathology_lower_limb",
            "leg3a leg3b leg4a leg4b leg5a leg5b leg5c leg6a leg7a leg8a leg9a leg9b leg10a leg40a leg40b leg41a "
            + "leg42a leg42b leg43a leg43b leg44a leg44b leg45a leg46a leg47a"),
        ("",
            "back21c back22e back23b back24b back25b hand17c hand18b hand19e hand20b hand46c hand47b hand50d "
            + "hand51b hand52b head11e head12d head13b head14b head15b head16b leg3c leg4c leg5d leg6b leg7b leg8b "
            + "leg9c leg10b leg40c leg41b leg42c leg43c leg44c leg45b leg46b leg47b pelvis26c pelvis27c pelvis28c "
            + "pelvis29e pelvis30b pelvis31b pelvis32b pelvis33b shoulder1c shoulder2b shoulder34c shoulder35b "
            + "shoulder36c shoulder37b shoulder38c shoulder39b"),
    ];

    /// <summary>
    /// The keys are text because their leading zeros count. Several old IDs may lead to the same
    /// new one, as 002425, 002426 and 002437 all give 302582, so the table cannot be turned round.
    /// No new ID is itself a key, so one look-up is enough; an added entry should keep that. A key
    /// written twice raises no error here: the later entry replaces the earlier.
    /// </summary>
    private static readonly Dictionary<string, string> m_legacyStructureIDsMapping = new()
    {
        ["001557"] = "302916",
        ["001559"] = "302917",
        ["001558"] = "302920|302921",
        ["001550"] = "302782",
        ["001551"] = "302788",
        ["001552"] = "302784|302790",
        ["301357"] = "302342",
        ["301358"] = "302339",
        ["301355"] = "302329",
        ["020320"] = "302173|302163|020321|302172",
        ["020339"] = "302162|302168|020322|302169",
        ["020422"] = "",
        ["020421"] = "",
        ["020358"] = "302171|302164|020349|302165",
        ["020359"] = "302166|302167|020343|302170",
        ["000988"] = "302999|303004|303009|302998",
        ["000998"] = "303002|303003|303010|303001",
        ["002419"] = "302583",
        ["002428"] = "302595|302590|302592|302610|302609|302605|302620|302636|302637|302642|302624|302625",
        ["002430"] = "302596|302593|302591|302611|302608|302606|302626|302623|302621|302635|302641|302638",
        ["002431"] = "002433|302653|302650|302594|002411|302597|302589|302607|302612|"
            + "302604|302622|302627|302619|302634|302639|302640|302649",
        ["002425"] = "302582",
        ["002437"] = "302582",
        ["002426"] = "302582",
        ["002397"] = "302245",
        ["002374"] = "302299|302304|302305|302291|302276|302261|302287|302286|302272|302271|302259|302256",
        ["002373"] = "302300|302303|302306|302288|302285|302290|302275|302273|302270|302258|302255|302260",
        ["002370"] = "302277|302269|302274|302262|302254|302257|302292|302284|302289|302307|302302|302301",
        ["301847"] = "302238",
        ["301853"] = "302234",
        ["301846"] = "302235",
        ["002470"] = "302235",
        ["000027"] = "302962",
        ["000036"] = "302961",
        ["000372"] = "302967",
        ["000381"] = "302968",
        ["002129"] = "302825",
        ["002132"] = "302830",
        ["002133"] = "302812",
        ["002126"] = "302850",
        ["002143"] = "302880",
        ["002146"] = "302877",
        ["002147"] = "302863",
        ["002139"] = "302902",
        ["302015"] = "020364|302205|302206|302203|302202|302207|302204",
        ["020365"] = "020364|302205|302206|302203|302202|302207|302204",
        ["302022"] = "302232",
        ["301327"] = "302232",
        ["302119"] = "302230",
        ["301324"] = "302230",
        ["302121"] = "302231",
        ["301325"] = "302231",
        ["302023"] = "302228",
        ["301306"] = "302228",
        ["302120"] = "302227",
        ["301304"] = "302227",
        ["302122"] = "302229",
        ["301303"] = "302210|302209|302193|302208|302189|302229|301319",
        ["001099"] = "001098",
        ["000810"] = "000811|000818|000814|000826|000822",
        ["000760"] = "000772|000768|000761|000764|302631",
        ["002468"] = "302238|302179|302178|302174|302177|302176|302175",
        ["002452"] = "302234|302183|302180|302181|302182",
        ["301356"] = "302329|302326",
        ["002417"] = "",
        ["002398"] = "",
        ["002503"] = "",
        ["002389"] = "302246",
        ["002401"] = "302246",
        ["002390"] = "302246",
    };

    /// <summary>
    /// The number comes from the place in the list, counted from 1 within each region: action_foot1
    /// gives action_foot_dorsiflexion, and action_shoulder10 gives action_shoulder_elbow_extension.
    /// A movement put in or taken out before the end therefore shifts the numbers of those after
    /// it. A region listed twice would start again at 1 and make ToDictionary throw on the repeated
    /// key.
    /// </summary>
    public static Dictionary<string, string> MusclesLegacyMuscleActionSceneMapping => MuscleActions
        .SelectMany(region => region.Movements.Split(' ').Select((movement, index) =>
            ($"action_{region.Region}{index + 1}", $"action_{region.Region}_{movement}")))
        .ToDictionary();

    /// <summary>
    /// Old names are taken as they stand and their order does not matter: head11a gives
    /// pathology_head, while head11e gives empty text. A reader has to tell that empty value from a
    /// name that is not in the table at all. An old name listed twice, even under two scenes, makes
    /// ToDictionary throw whenever the property is read.
    /// </summary>
    public static Dictionary<string, string> MusclesLegacyPathologySceneMapping =>
        Pathologies.SelectMany(group => group.OldScenes.Split(' ').Select(old => (old, group.Scene))).ToDictionary();

    /// <summary>An old ID gives one new ID, several joined by "|", or empty text for a structure that is gone.</summary>
    public static IReadOnlyDictionary<string, string> LegacyStructureIDsMapping => m_legacyStructureIDsMapping;

    /// <summary>
    /// Enumeration follows the order written here, which is not that of the numbers. The ending
    /// cannot be worked out from the key, as 001072 takes _001 but 001063 takes _004, so each pair
    /// is spelled out. What a caller changes in the result is gone at the next read.
    /// </summary>
    public static OrderedDictionary<string, string> MusclesPinsPrefabStructureIDMap => new()
    {
        ["001072"] = "001072_001",
        ["001063"] = "001063_004",
        ["001078"] = "001078_004",
        ["001085"] = "001085_001",
    };
}
