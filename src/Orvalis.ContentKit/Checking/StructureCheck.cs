/*
 * Compares the English structure records with the things they point to and passes what does not
 * match to the Findings it was given. The constructor loads the list once; its entry IDs then
 * serve as the valid targets for links between structures and from diseases. Check goes through
 * the records, then the names in each language, then the linked definition and disease files. Only
 * with a body does it go on to the meshes and to left and right. Explore views are handed to the
 * ViewCheck passed in.
 */
using Stage;

namespace Orvalis.ContentKit.Checking;

/// <summary>Checks the structure records against the body and follows their links to definitions, diseases and views.</summary>
internal sealed class StructureCheck
{
    private static readonly string Resource = ContentPaths.Structures(Languages.English);

    private readonly Findings findings;
    private readonly StructureJSON[] structures;

    public StructureCheck(Findings findings)
    {
        this.findings = findings;
        // A list that cannot be loaded becomes an empty array, so the later loops have nothing to
        // do instead of failing on null.
        structures = findings.Present(Resource, StructureListJSON.Load)?.structures ?? [];
        EntryIds = findings.Unique(Resource, "entry ID", structures.Select(structure => structure.EntryID));
        // Only the finding matters here, so the result is dropped. Object IDs are what the body
        // and the translated names are matched by.
        findings.Unique(Resource, "object ID", structures.Select(structure => structure.fields.objectId));
    }

    public IReadOnlySet<string> EntryIds { get; }

    /// <param name="content">The entry IDs of the views and movies.</param>
    public void Check(IReadOnlyDictionary<string, SceneObject>? body, ViewCheck views, IReadOnlySet<string> content)
    {
        foreach (StructureJSON structure in structures)
        {
            CheckRecord(structure, views);
            // Related content points to views and movies, so it is looked up in the set passed in
            // and not in EntryIds.
            findings.Links(Resource, Title(structure), structure.fields.relatedContent, content);
        }

        foreach (string language in Languages.All)
        {
            CheckNames(ContentPaths.Structures(language));
        }

        CheckDefinitions();
        CheckDiseases();
        if (body is not null)
        {
            CheckMeshes(body);
            CheckSides(body);
        }
    }

    private static string Title(StructureJSON structure) => $"{structure.fields.name} ({structure.fields.objectId})";

    /// <summary>
    /// Gathers the linked IDs over all structures, with a null list counting as empty. Distinct
    /// keeps a file that many structures share from being opened once for each of them.
    /// </summary>
    private IEnumerable<string> Linked(Func<StructureJSONFields, IEnumerable<ContentfulReferenceLinkJSON?>?> links) =>
        ContentfulReferenceLinkJSON.EntryIDs(structures.SelectMany(structure => links(structure.fields) ?? [])).Distinct();

    private void CheckRecord(StructureJSON structure, ViewCheck views)
    {
        StructureJSONFields fields = structure.fields;
        // Comparing a null length with 0 gives false, so a missing array and an empty one are both
        // reported.
        findings.Require(fields.systems?.Length > 0, ProblemKind.NoSystem, Resource, $"{Title(structure)} is in no system");
        findings.Require(fields.region?.Length > 0, ProblemKind.NoRegion, Resource, $"{Title(structure)} is in no region");
        findings.Texts(Resource, [.. (fields.systems ?? []).Select(system => "system_" + system)]);
        findings.Texts(Resource, [.. (fields.region ?? []).Select(region => "region_" + region)]);
        findings.Links(Resource, Title(structure), fields.relatedGenderObjects, EntryIds);
        // This test must come first: the lines inside take the link and its entry ID as not null.
        if (structure.HasExploreView())
        {
            views.CheckExploreView(Resource, fields.exploreView!.getLinkEntryID()!);
            findings.Thumbnails(Resource, ContentPaths.StructureThumb(fields.exploreViewIcon));
        }
    }

    private void CheckNames(string resource)
    {
        // Stops at a list that is not there; going on would add a finding about the name of each
        // structure.
        if (findings.Present(resource, StructureListJSON.Load) is not { } list)
        {
            return;
        }

        // A lookup bears what a dictionary would not: a repeated object ID does not throw, and an
        // absent one gives an empty sequence, so that null reaches Written as the name.
        var names = (list.structures ?? []).ToLookup(structure => structure.fields.objectId, structure => structure.fields.name);
        foreach (StructureJSON structure in structures)
        {
            findings.Written(
                resource, $"the name of {structure.fields.objectId}", names[structure.fields.objectId].FirstOrDefault());
        }
    }

    private void CheckDefinitions()
    {
        // The default definition is added by hand, so that it is checked even if no structure
        // links to it.
        var entryIds = Linked(fields => [fields.definition]).Append(LocalizationManager.defaultDefinitionID);
        foreach (string path in entryIds.Select(ContentPaths.Definition))
        {
            if (findings.Linked(Resource, path, DefinitionJSON.Load) is not { } definition)
            {
                continue;
            }

            // One definition file holds the text in all languages, unlike the diseases, which have
            // a file for each language.
            foreach (string language in Languages.All)
            {
                findings.Written(path, $"\"{language}\"", definition.fields.text?.ReturnStringForLocale(language));
            }
        }
    }

    private void CheckDiseases()
    {
        // Pairs each disease with each language: two diseases and three languages give six paths.
        foreach (string path in Linked(fields => fields.nihDiseases).SelectMany(_ => Languages.All, ContentPaths.Disease))
        {
            if (findings.Linked(Resource, path, NIHDiseaseJSON.Load)?.fields is { } disease)
            {
                findings.Written(path, "the name", disease.name);
                findings.Written(path, "the explanation", disease.text);
                findings.Links(path, "it", disease.structuresThatAreSpecific, EntryIds);
                findings.Links(path, "it", disease.structuresThatApplyToAllChildren, EntryIds);
            }
        }
    }

    private void CheckMeshes(IReadOnlyDictionary<string, SceneObject> body)
    {
        foreach (StructureJSON structure in structures)
        {
            // An object that is absent from the body and one that is there without a mesh both
            // give false.
            bool hasMesh = body.GetValueOrDefault(structure.GetObjectID()) is { } owner && SceneCheck.HasMesh(owner);
            findings.Require(hasMesh, ProblemKind.NoMesh, Resource, $"{Title(structure)} has no mesh in the body");
        }

        // A tap on a caret part selects the group that many levels up.
        var recorded = structures.Select(structure => body.GetValueOrDefault(structure.GetObjectID())).ToHashSet();
        // An object without children is taken for a mesh; the groups above it are reached only
        // through carets.
        foreach (SceneObject mesh in body.Values.Where(owner => owner.Children.Count == 0))
        {
            // Each leading caret goes one parent up, starting from the mesh itself: "^^a" inside b
            // inside c selects c, and a name without carets selects its own object. At the root
            // the climb stays where it is.
            SceneObject selected = mesh.Name.TakeWhile(letter => letter == '^').Aggregate(mesh, (part, _) => part.Parent ?? part);
            findings.Require(
                recorded.Contains(selected), ProblemKind.MissingText, Resource, $"\"{selected.Name}\" has no record");
        }
    }

    // The body faces -z in a left-handed world, so its left is +x.
    private void CheckSides(IReadOnlyDictionary<string, SceneObject> body)
    {
        // Pairs the two sides of a structure by unsided name, tags and first system. Objects
        // missing from the body are dropped before the indexer could throw. The name of each one
        // left must contain '#' or '~', because the part after it is read as the tags.
        var pairs = structures
            .Where(structure => body.ContainsKey(structure.GetObjectID()))
            .Select(structure => (Record: structure, Parts: body[structure.GetObjectID()].Name.Split('#', '~')))
            .Select(found => (found.Record, Name: SidedName.Of(found.Parts[0]), Tags: found.Parts[1]))
            .Where(found => found.Name.Side.Length > 0)
            .GroupBy(found => (found.Name.Name, found.Tags, found.Record.fields.systems?.FirstOrDefault()));
        foreach (var pair in pairs)
        {
            // The sort by side has to put the left one first, as the pattern names them in that
            // order. Groups of any size but two are passed over.
            if (pair.OrderBy(found => found.Name.Side).Select(found => found.Record).ToArray() is [var left, var right])
            {
                // A left centre at x = 0.2 and a right one at -0.2 pass. Equal values are
                // reported, since the comparison is strict.
                findings.Require(left.GetMeshLocalCenterPosition().X > right.GetMeshLocalCenterPosition().X,
                    ProblemKind.WrongSide, Resource, $"{Title(left)} lies to the right of {Title(right)}");
            }
        }
    }
}
