/*
 * Checks a body against the table of relations and reports what is false as breaches. The
 * constructor keeps the rows meant for both sexes or for the body's own. All then has names
 * resolved to scene rows, measured as things and judged by a RelationCheck, once or for each side.
 */
namespace Orvalis.ContentKit.Anatomy;

/// <summary>What lies in front of, under, between or beside what, as courses and examinations ask it.</summary>
internal sealed class RelationRules
{
    private readonly MeasuredBody body;
    private readonly RelationNames names;
    private readonly Relation[] relations;

    /// <param name="table">relations.tsv.</param>
    public RelationRules(LivingBody body, Table table)
    {
        this.body = new MeasuredBody(body);
        names = new RelationNames(body.Tables.Scene);
        relations = [.. table.By("id").Values.Select(row => new Relation(row))
            .Where(relation => relation.Sex == Sex.Both || relation.Sex == body.Sex)];
    }

    /// <summary>
    /// Relations run in parallel, so names and body are used by several threads at once; AsOrdered
    /// keeps the breaches in the order of the relations.
    /// </summary>
    public Breach[] All() => [.. relations.AsParallel().AsOrdered().SelectMany(relation =>
        (names.IsPaired(relation) ? ["L", "R"] : new[] { "" }).SelectMany(side => Breaches(relation, side)))];

    private IEnumerable<Breach> Breaches(Relation relation, string side)
    {
        MeasuredThing[] things = [.. relation.Things.Select(thing => Find(thing, side, relation))];
        MeasuredThing? mark = relation.Mark is { } place ? Find(place, side, relation) : null;
        return new RelationCheck(relation, things, mark, side, body.Skin).Misses()
            .Select(miss => new Breach(things[0].Rows[0], $"{miss} ({relation.Id}: {relation.Statement})"));
    }

    private MeasuredThing Find(string[] thing, string side, Relation relation) =>
        body.Thing([.. thing.SelectMany(name => names.RowsOf(name, side, relation))], relation);
}
