using Orvalis.Bench.Cross;

namespace Journeys.Tests.Endurance;

[Trait(Slow.Name, Slow.Value)]
public class CrossJourneys
{
    /// <summary>By count, not by time, so that a slow machine tries no less. On a quiet one both take about a minute.</summary>
    private const int Sequences = 30;

    /// <summary>What the run has found so far, as it reported it.</summary>
    private static readonly string[] StoriesWithFaults =
    [
        "open hyoid_muscles > find iliofemoral > press in the info box Others > return by undo and redo",
        "open forearm_layers > tap Extensor pollicis brevis, L#~400662 > explore > tap First metacarpal bone, L#~400017"
            + " > hide the others > return by undo and redo",
        "open layers > tap Skin of the head and neck#male~401545 > search the content for greater trochanter",
        "open urine_tour > resize to 800x1000 > return by kill and start",
        "open lab_abdomen > press in the info box Info Button > return by back and forward",
        "resize to 800x1000 > ask to isolate 000940",
        "ask to isolate 401563",
        "open lab_thigh > tap the group of Latissimus dorsi, L#~400566 > isolate",
        "resize to 800x1000 > ask for the landmark 400219 0|2",
        "open lab_thigh > tap the group of Latissimus dorsi, L#~400566 > return by back and forward",
        "resize to 800x1000 > find heart > explore > return by back and forward",
        "resize to 800x1000 > open thigh_layers > find heart > return by back and forward",
        "resize to 800x1000 > ask to isolate 401356 > find femoral artery > return by back and forward",
        "resize to 800x1000 > find biceps brachii > find prostate > read the definition > return by back and forward",
        "open lab_thigh > turn the wheel at 0.15 0.3 > search the content for greater trochanter",
        "resize to 800x1000 > open shoulder_tour > press in the info box Previous > tap the group of Parietal bone, L#~400186 > return by back and forward",
        "ask for the landmark 400190 0|8 > ask Find to show 401432 > press in the info box Subview Button(Clone) 2",
        "open knee_tour > tap the group of Fibula (leg), L#~000922 > press on the tool bar Multi Select "
            + "> add to the selection Femur (thigh), L#male~000854 > return by undo and redo",
        "open thigh_layers > press on the tool bar Multi Select > tap the group of Adductor longus, L#male~400771 "
            + "> add to the selection Adductor longus, L#male~400771 > return by undo and redo",
        "open activity_larynx > tap ^Cricothyroid, straight part, L#~400433 > explore > tap Cricoid cartilage#~400290 "
            + "> return by undo and redo",
        "resize to 800x1000 > open activity_lab_thigh > ask for the landmark 400253 0|2 > tap the landmark rib_body_269671 "
            + "> tap beside the body > return by back and forward",
        "open quiz_groin > tap Psoas major, L#~400760 > press in the info box Submit Button > press in the info box Show Answer Button "
            + "> return by several views",
        "open circulation > find heart > return by undo and redo",
        "ask Search for 301579 > reveal neighbours > return by undo and redo",
        "resize to 800x1000 > open pathology_goiter > press in the info box Info Button > return by kill and resume",
        "open xs_abdomen_l1 > tap Psoas major, L#~400760-4 > save and name > return by kill and start",
        "open xs_forearm > press in the info box Previous > turn the wheel at 0.45 0.5 > tap Biceps brachii, short head, L#~400632-1",
        "resize to 800x1000 > search the content for knee > press on the tool bar Add Note > press in the tray Button > tap Popliteus, L#~400797",
        "open hand > label the set 7933",
        "press in the tray Button > turn the wheel at 0.15 0.3 > label the set 1560",
        "stand the body in the room > press Escape > find prostate > leave the room > return by kill and resume",
        "open xs_abdomen_l1 > tap Psoas major, L#~400760-4 > press the button for the menus > return by back and forward",
        "open xs_head_basal_nuclei > resize to 800x1000 > tap Frontal bone#~400185-3",
        "open urine_tour > press the tray's tab > turn the wheel at 0.45 0.5 > label the set 9797",
    ];

    private static readonly string[] StoriesOnPhone =
    [
        "ask for the landmark 400221 3|2 > ask Find to show 401393 > press in the info box Subview Button(Clone) 2",
        "open thigh_layers > tap Adductor longus, L#male~400771 > detour by a turned phone",
        "open qv_action_hip_flexion > tap beside the body > detour by a turned phone > return by save and open",
        "open quiz_shoulder_muscles > press in the info box Header > ask for the landmark 000940 0|3 > ask Find to show 401252"
            + " > tap Deep palmar arch, R#~401252 > return by kill and resume > return by several views",
        "open cauda_equina > tap the group of Lateral funiculus, R#~410405 > return by undo and redo > return by back and forward",
        "resize to 854x480 > find median nerve > label > detour by a turned phone",
        "ask to isolate 400015 > return by back and forward",
        "come nearer > return by reset and undo > return by kill and resume",
        "ask Search for 401264 > switch the body > reset > return by back and forward",
        "ask Find to show 400892 > return by back and forward",
        "resize to 854x480 > ask Find to show 410415",
        "open the tour 1 > find prostate > turn the body > turn the body",
        "open activity_lab_back > press in the info box Supine > return by back and forward",
        "stand the body in the room > press Return > reset > leave the room > return by back and forward",
        "find prostate > turn the wheel at 0.15 0.3 > detour by hidden menus",
        "open quiz_brachial_plexus > tap Medial antebrachial cutaneous nerve, L#~420241 > return by several views",
        "open nerve_tour > tap C03 Cervical vertebra#~400307",
        "open activity_lab_gluteal > return by a start of a newer version",
        "open lab_deep_back > ask for the landmark 400210 3|1",
        "resize to 854x480 > open qv_action_spine_extension > detour by a turned phone",
        "resize to 854x480 > open uterus > tap S01-05 Sacrum#female~301827",
        "open blood_tour > press in the tray Button > ask Find to show 400791",
        "resize to 854x480 > open lab_thigh > tap Scapula, L#~000982 > ask Find to show 440031",
        "open forearm_layers > press in the info box Function Toggle > detour by hidden menus",
        "ask for the landmark 400232 1|0 > tap the group of Lower second premolar, R#~400232 > detour by hidden menus",
        "open pathology_heart_attack > press on the tool bar Menu > choose the text size large > close the menu > return by back and forward",
        "resize to 854x480 > open activity_lab_back > press in the tray Button > turn the body > return by back and forward",
        "open brain_tour > press in the tray Button > tap Middle temporal gyrus, L#~400921",
        "open lower_limb_arteries > press in the tray Button > turn the wheel at 0.45 0.5",
        "resize to 854x480 > open lab_axilla > turn the wheel at 0.45 0.5 > press in the info box Prone",
        "open lab_thigh > ask for the landmark 400215 0|0",
        "open lab_thigh > ask for the landmark 000854 0|14 > return by back and forward",
        "find femoral artery > press in the info box Others > return by undo and redo",
        "add to the selection Gracilis, R#male~400854 > select the others > detour by another language",
        "resize to 854x480 > search the content for femur > label > detour by another language",
        "ask Find to show 420993 > explore > switch the body > return by back and forward",
        "ask Find to show 400839 > explore > return by a start with a broken link",
        "resize to 854x480 > find iliofemoral > tap Iliotibial tract (IT band), L#~400751 > label > return by several views",
        "open pathology_goiter > tap ^Common carotid artery, upper part, R#~401617 "
            + "> add to the selection Isthmus of the thyroid gland#~401540 > return by back and forward",
        "tap the group of Gastrocnemius, medial head, R#~400871 > explore > find heart > tap ^Left atrium#~410050 "
            + "> return by back and forward",
        "find biceps brachii > read the definition > press in the info box Breadcrumb Button > detour by a turned phone",
        "resize to 420x790 > open lab_deep_back > press in the tray Button > press in the tray Button > turn the wheel at 0.15 0.3",
        "resize to 420x790 > search the content for greater trochanter > tap Femur (thigh), L#male~000854 "
            + "> tap the group of Femur (thigh), L#male~000854 > open knee_tour > return by a start of a newer version",
        "resize to 420x790 > find heart > press in the info box Related Button > find iliofemoral > hide the others > hide the others "
            + "> find median nerve > return by back and forward",
        "resize to 420x790 > open lab_body > find biceps brachii > tap beside the body "
            + "> press in the tray Button > ask for the landmark 400192 0|0",
        "resize to 420x790 > open oral_cavity > tap Maxilla (upper jaw), R#~400191 > detour by hidden menus > return by kill and resume",
        "resize to 420x790 > open pathology_hip_fracture > turn the body > detour by hidden menus > return by kill and resume",
        "resize to 420x790 > open pathology_herniated_disc > turn the wheel at 0.15 0.3 > turn the body",
        "resize to 420x790 > press on the tool bar Tools > tap Pectoralis major, clavicular part, R#~400504 > explore "
            + "> press on the tool bar Annotate > press on the tool bar Add Note > stand the body in the room > press Return "
            + "> leave the room > return by kill and resume",
        "resize to 420x790 > open xs_head_basal_nuclei > tap Filler#~490001-3 > press in the info box Add Tag "
            + "> press in the info box Definitions Button > turn the body > turn the body > turn the body > detour by hidden menus "
            + "> detour by a turned phone",
        "start again with pathology_hip_fracture > label the set 5285 > press on the tool bar Menu > choose the text size medium "
            + "> close the menu > return by save and open",
        "ask Search for 420312 > tap Optic nerve (CN II), R#~401004 > tap Frontal nerve, R#~420296 > label the set 4862",
        "open layers > ask Search for 440039 > select the others > press in the info box Header > label the set 3009 > press Escape "
            + "> return by several views > return by reset and undo",
        "open pathology_herniated_disc > tap Posterior root of spinal nerve S5, R#male~420171 > press on the tool bar Search "
            + "> resize to 854x480 > press Escape > return by several views",
        "open limbic_system > press in the tray Button > tap Cerebral crus, L#~410371 > press the tray's tab > find iliofemoral "
            + "> press in the tray Button",
        "switch the body > ask to explore 301827",
        "open lumbar_plexus > turn the wheel at 0.15 0.3 > press in the tray Button > tap Femur (thigh), R#male~000930",
        "open quiz_foot_bones > press in the info box Header > turn the wheel at 0.15 0.3 > resize to 854x480",
        "open knee_tour > turn the wheel at 0.45 0.5 > open quiz_foot_bones > resize to 854x480 > go back",
        "stand the body in the room > resize to 854x480 > press Return > reset > leave the room > return by kill and resume",
        "look from side 4 > label the set 6144 > isolate > return by several views",
    ];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_once_led_to_a_fault_no_longer_does(bool phone) => Journey.Run(user =>
    {
        var reports = new StringWriter();
        foreach (string story in phone ? StoriesOnPhone : StoriesWithFaults)
        {
            var report = new StringWriter();
            CrossRun.Play(new CrossOptions(Seed: 0, Replay: story), user.Options, report);
            reports.Write(report.ToString().Trim() == "0 faults." ? "" : $"{story}\n{report}");
        }

        Assert.True(reports.ToString() == "", reports.ToString());
    }, new StartOptions { Phone = phone });

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void Features_that_meet_in_random_sequences_leave_everything_in_agreement(int seed, bool phone) => Journey.Run(user =>
    {
        var report = new StringWriter();
        IReadOnlyDictionary<string, int> faults = CrossRun.Play(new CrossOptions(seed, Sequences), user.Options, report);
        Assert.True(faults.Count == 0, report.ToString());
    }, new StartOptions { Phone = phone });
}
