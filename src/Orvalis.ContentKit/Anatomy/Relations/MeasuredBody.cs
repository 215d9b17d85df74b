/*
 * Finds the meshes behind the rows of a relation and keeps the measured result for the next
 * relation that names the same rows. Thing looks in the cache and calls Measure only for a new
 * key; the skin is likewise built when first asked for.
 */
using System.Collections.Concurrent;

namespace Orvalis.ContentKit.Anatomy;

/// <summary>The structures of one body, each measured once however many relations speak of it.</summary>
internal sealed class MeasuredBody
{
    private readonly LivingBody body;
    private readonly Dictionary<string, BodyPiece> pieces;
    private readonly ConcurrentDictionary<string, Lazy<MeasuredThing>> things = [];
    private readonly Lazy<MeasuredThing> skin;

    public MeasuredBody(LivingBody body)
    {
        this.body = body;
        pieces = body.Pieces.ToDictionary(piece => piece.Row.Id);
        skin = new(() => new MeasuredThing([body.Tables.Scene.Root], [body.Skin]));
    }

    public Sex Sex => body.Sex;

    public MeasuredThing Skin => skin.Value;

    /// <summary>
    /// Threads may race to add a key, but only the one Lazy that is stored gets measured. The order
    /// of rows is part of the key, the relation is not, so an error names the relation that asked
    /// first.
    /// </summary>
    public MeasuredThing Thing(SceneRow[] rows, Relation relation) =>
        things.GetOrAdd(string.Join('+', rows.Select(row => row.Name)), _ => new(() => Measure(rows, relation))).Value;

    private MeasuredThing Measure(SceneRow[] rows, Relation relation)
    {
        // What stands under two systems has its mesh under one of them.
        BodyPiece[] found = [.. rows.SelectMany(row => row.Subtree())
            .Select(row => pieces.GetValueOrDefault(row.Id) ?? pieces.GetValueOrDefault(row.TwinId))
            .OfType<BodyPiece>().Distinct()];
        // One mesh among all the rows is enough; rows without any are passed over.
        return found.Length > 0
            ? new MeasuredThing(rows, found)
            : throw relation.Source.Error($"the {body.Sex} body has no mesh of \"{rows[0].DisplayName}\"");
    }
}
