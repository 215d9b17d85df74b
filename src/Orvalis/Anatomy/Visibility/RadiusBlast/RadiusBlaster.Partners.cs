namespace Orvalis.Anatomy;

// The tables, and the partners that come with a bone or a ligament however far away they lie.
public static partial class RadiusBlaster
{
    /// <summary>Membranes that wrap so much that they would be everybody's neighbour.</summary>
    private static readonly HashSet<string> NeverRevealed =
    [
        "Peritoneum#~300016",
        "Dura mater, lumbar region#male~302202",
        "Dura mater, sacral region#female~302203",
        "Dura mater, cervical region#~302204",
        "Dura mater, thoracic region#~302205",
        "Dura mater, sacral region#male~302206",
        "Dura mater, lumbar region#female~302207",
        "Dura mater, head region#~302233",
        "Meninges#dummy~020374",
        "Greater omentum (great omentum, omentum majus, gastrocolic omentum)#~001361",
    ];

    private static RadiusBlastTables? tables;

    private static RadiusBlastTables Tables => tables ??= new RadiusBlastTables();

    /// <summary>Reads the tables ahead of their first use; a second call changes nothing.</summary>
    [Promised]
    public static void InitRadiusBlastDictionary() => _ = Tables;

    public static bool HasAutoOn(SceneObject structure) => PartnersOf(structure).Any(HasAutoOnRecursion);

    /// <summary>A partner that no loaded scene has counts as hidden.</summary>
    public static bool HasAutoOnRecursion(SceneObject? partner) => partner is null || HiddenParts(partner).Any();

    /// <returns>The IDs shown, joined by "|".</returns>
    public static string DoAutoOn(SceneObject structure) =>
        string.Join('|', PartnersOf(structure).Select(DoAutoOnRecursion).Where(shown => shown != ""));

    /// <inheritdoc cref="DoAutoOn"/>
    public static string DoAutoOnRecursion(SceneObject? partner) =>
        partner is null ? "" : string.Join('|', HiddenParts(partner).Select(Show));

    /// <summary>What a group needs beside it to be a whole when nothing else is shown, as the thoracic cage does the vertebrae.</summary>
    public static IEnumerable<SceneObject> CompanionsOf(SceneObject group) =>
        (Tables.Companions.GetValueOrDefault(group.Name) ?? []).Select(FindByName).OfType<SceneObject>();

    /// <summary>The organs that wear it as a coat; none for most structures.</summary>
    public static IEnumerable<SceneObject> OrgansIn(SceneObject coat) =>
        (Tables.Coats.GetValueOrDefault(coat.Name) ?? []).Select(FindByName).OfType<SceneObject>();

    private static bool AwaitsAutoOn(SceneObject structure) =>
        !alreadyFirstClickedAutoOn && Tables.radiusBlastAutoOnDict.ContainsKey(structure.Name);

    private static IEnumerable<SceneObject?> PartnersOf(SceneObject structure) =>
        (Tables.radiusBlastAutoOnDict.GetValueOrDefault(structure.Name) ?? []).Select(FindByName);

    private static IEnumerable<SceneObject> HiddenParts(SceneObject partner) => partner.Get<MeshRenderer>() switch
    {
        null => partner.Children.SelectMany(HiddenParts),
        { Enabled: false } => [partner],
        _ => [],
    };
}
