/*
 * Holds a JSON text for each kind of record, paired with the function that reads it. RecordTests
 * takes the keys of All as its cases, reads each text, writes it back and expects the same
 * characters, so the order of members, the form of numbers and the lack of whitespace all count.
 * Structure and View also serve as the inner records of the two list samples. Static fields are
 * initialized from top to bottom, so Structure, View and Root have to stay above All, which takes
 * in their values. A new kind needs a sample and its reader there.
 */
namespace Orvalis.Tests.Content;

/// <summary>One stored record of each kind with every member filled. The line breaks are not part of it.</summary>
internal static class RecordSamples
{
    public static readonly string Structure = Compact("""
        {"sys":{"id":"4femurLeft0000000000Aa"},"fields":{"objectId":"001540","name":"大腿骨（左）","scene":"default",
        "systems":["skeletal"],"region":["lowerLimb","pelvis"],"relatedGenderObjects":[{"sys":{"id":"F"}}],
        "isUniqueToGender":true,"latinName":"Os femoris",
        "pronunciationFile":{"sys":{"id":"P"},"fields":{"title":"femur","file":{"fileName":"f.mp3","contentType":"audio/mpeg"}}},
        "definition":{"sys":{"id":"D"}},"nihDiseases":[{"sys":{"id":"N1"}},{"sys":{"id":"N2"}}],"relatedContent":[],
        "isLandmark":false,"alphabeticalSortIndex":"12","alphabeticalString":"だいたいこつ","associatedWords":"thigh|bone",
        "meshCenterPosition":"0.45|-1.2|0.03","secondarySearchName":"","exploreView":{"sys":{"id":"E"}},
        "exploreViewIcon":"femur"}}
        """);

    /// <summary>
    /// Nests records to several depths: subviews hold a whole view, while relatedContentQuickviews
    /// holds just a link. The quiz question and its fields have no sys, and none may be added on
    /// writing. customData is a text that itself contains JSON; its 1.50 would lose the last zero
    /// if the content were parsed and written anew. The quotes in the name must come back as \" and
    /// not in another valid escape. The \n in notepadData is a JSON escape of two characters, which
    /// Compact does not touch.
    /// </summary>
    public static readonly string View = Compact("""
        {"sys":{"id":"Q1"},"fields":{"id":"heart","name":"Cœur \"ouvert\"","nameLink":"heart_name","system":"circulatory",
        "scene":"default","gender":"","app":"orvalis","infoLink":"heart_info","timeline":"{0||zoom|~001}",
        "associatedWords":{"en":"a","de":"b","es":"c","fr":"d","it":"e","ja":"心","zh-Hans":"心脏"},
        "secondarySearchTerm":{"en":"x","de":"","es":"","fr":"","it":"","ja":"","zh-Hans":""},
        "associatedStructures":[{"sys":{"id":"S1"}},{"sys":{"id":"S2"}}],"thumbnails":["a","b"],
        "subviewSelectionInterface":"tour","relatedContentQuickviews":[{"sys":{"id":"Q2"}}],
        "subviews":[{"sys":{"id":"Q3"},"fields":{"id":"stop","timeline":"own","viewSettings":{"sys":{"id":"V"}}}}],
        "customData":"{\"fade\":false,\"size\":1.50}","structureTagData":"t","drawingData":"d","notepadData":"n\nm",
        "trackedStructure":{"sys":{"id":"S1"}},"rainbowMaps":["map"],"genericLandmarkNodes":[{"sys":{"id":"L"}}],
        "objectsToReceiveRainbowMap":[{"sys":{"id":"S2"}}],"emptySelectionTextLink":"tap","viewSettings":{"sys":{"id":"V"}},
        "quizQuestions":[{"fields":{"id":"q","question":"Where?","answers":[{"sys":{"id":"S1"}}],"answerIds":"001"}}]}}
        """);

    /// <summary>
    /// The links have different ids, so two members that were swapped on writing would show up as a
    /// difference. Only the id 3 appears twice, since the slideshow for the first start is also in
    /// the list of slideshows. The empty promotedApps has to be written as an empty list.
    /// </summary>
    private static readonly string Root = Compact("""
        {"sys":{"id":"R"},"fields":{"id":"root","appTitle":"title","appCopyright":"copyright","campaignTokenSourceAffix":"o",
        "mainMenuRoot":{"sys":{"id":"1"}},"fbxStructureLists":[{"sys":{"id":"2"}}],
        "firstTimeOnboardingSlideshow":{"sys":{"id":"3"}},"newVersionOnboardingSlideshow":{"sys":{"id":"4"}},
        "onboardingSlideshows":[{"sys":{"id":"3"}}],"settingsMenuRoot":{"sys":{"id":"5"}},"promotedApps":[],
        "uiTextLists":[{"sys":{"id":"6"}}],"iapAssets":[{"sys":{"id":"7"}}],"animationPackList":{"sys":{"id":"8"}},
        "defaultSceneSettings":{"sys":{"id":"9"}},"sharelinkUrlSchemes":"orvalis"}}
        """);

    /// <summary>Each kind's sample, and the reader of that kind.</summary>
    public static Dictionary<string, (string Text, Func<string, ContentfulEntryJSON> Read)> All { get; } = new()
    {
        ["structures"] = ($$"""{"sys":{"id":"L"},"structures":[{{Structure}}]}""", StructureListJSON.CreateFromJSON),
        ["view"] = (View, QuickviewJSON.CreateFromJSON),
        ["views"] = ($$$"""{"fields":{"id":"all","uiText":"views","quickviews":[{{{View}}}]}}""",
            QuickviewListJSON.CreateFromJSON),
        ["root"] = (Root, AppDataRootJSON.CreateFromJSON),
        ["flags"] = ("""{"sys":{"id":"V"},"fields":{"hide":true,"axis":"x","fade":false,"a":null}}""",
            ViewSettingsJSON.CreateFromJSON),
        ["scene"] = (Compact("""
            {"sys":{"id":"9"},"fields":{"id":"body","scene":"default","meshCenterPositionOverride":"001|1|2|3",
            "structureGroupData":{"visibilityObjects":["Heart#~001"],"visibilityLists":[["002","003"]]}}}
            """), SceneSettingsJSON.CreateFromJSON),
        ["disease"] = (Compact("""
            {"sys":{"id":"N1"},"fields":{"id":"fracture","gender":"both","name":"Fraktur","text":"Ein Bruch.","sort":2,
            "structuresThatApplyToAllChildren":[{"sys":{"id":"A"}}],"structuresThatAreSpecific":[],"hiraganaText":"こっせつ"}}
            """), NIHDiseaseJSON.CreateFromJSON),
        ["definition"] = ("""{"sys":{"id":"D"},"fields":{"text":{"en":"A bone.","zh-Hans":"骨。"}}}""",
            DefinitionJSON.CreateFromJSON),
        ["texts"] = (Compact("""
            {"sys":{"id":"T"},"fields":{"id":"en","uiText":[{"sys":{"id":"1"},"fields":{"id":"ok","text":"<b>O\\nK</b>"}}]}}
            """), UITextListJSON.CreateFromJSON),
        ["muscle"] = (Compact("""
            {"sys":{"id":"M"},"fields":{"id":"biceps","attachmentsTimeline":"a","bloodSupplyTimeline":"b",
            "innervationTimeline":"i",
            "detailsTimeline":"d","relatedMuscleActions":[{"sys":{"id":"A"}}],"relatedActionViews":["flexion"]}}
            """), MuscleDetailsJSON.CreateFromJSON),
        ["slideshow"] = (Compact("""
            {"sys":{"id":"3"},"fields":{"id":"first","helpTitle":"Start","helpTitleLink":"start","hiddenFromHelpMenu":true,
            "slides":[{"sys":{"id":"s"},"fields":{"id":"s1","title":"Turn","titleLink":"turn","continueCallback":"","icon":"i",
            "bullets":[{"sys":{"id":"b"},"fields":{"id":"b1","title":"Drag","titleLink":"drag","description":"Drag it",
            "descriptionLink":"drag_it","icon":"drag.png","onlyShowInEnglish":true,"ignoreChangingImageColor":true,
            "relatedVersion":"1.2"}}]}}]}}
            """), OnboardingSlideshowJSON.CreateFromJSON),
        ["list screen"] = (Compact("""
            {"fields":{"id":"settings","title":"t","topInstructionsText":"top","closeButtonTitle":"close",
            "isListOfRadioButtons":true,
            "listElements":[{"fields":{"id":"row","icon":"a.png","iconColorId":"1","titleColorId":"2","subtitleColorId":"3",
            "rightColorId":"4","title":"5","subtitle":"6","relatedPlayerPref":"7","rightAreaSetting":"Toggle",
            "childListScreen":{"fields":{"id":"child","isListOfRadioButtons":false,"maximumElements":0}},"buttonCallback":"8",
            "enabledPlayerPref":"k|1","toggleButtonOnStateIcon":"on","toggleButtonOffStateIcon":"off",
            "relatedViewSetting":"fade"}}],
            "bottomButtons":[{"fields":{"id":"b","title":"ok","backgroundColorId":"1","titleColorId":"2","buttonCallback":"3",
            "enabledPlayerPref":"4"}}],"fadedBackgroundOption":"Faded Background","closeCallback":"Close|1","maximumElements":6}}
            """), ContentDrivenListScreenJSON.CreateFromJSON),
        ["landmark"] = (Compact("""
            {"sys":{"id":"L"},"fields":{"id":"femur_12","name":{"en":"Head","zh-Hans":"股骨头"},"latinName":"Caput",
            "text":{"en":"t"},
            "pronunciationFile":{"fields":{"title":"head"}},"type":"bony","definition":{"sys":{"id":"D"}},
            "red":255,"blue":128,"green":0}}
            """), GenericLandmarkJSON.CreateFromJSON),
    };

    /// <summary>
    /// Takes out the real line breaks and nothing else, while escapes such as \n stay. The
    /// indentation is already gone, as a raw string drops what stands before its closing quotes. A
    /// sample may therefore be wrapped between any two tokens, but a space at the end of a line
    /// would stay in the text and make the comparison in RecordTests fail.
    /// </summary>
    private static string Compact(string text) => text.ReplaceLineEndings("");
}
