using Stage;

namespace Orvalis.ContentKit.Landmarks;

/// <summary>A named region of a bone or a tooth. One serves both sides and both sexes.</summary>
/// <param name="Texts">Its line of names and definitions.</param>
/// <param name="Colour">What the maps know it by; no other landmark of its views has a similar one.</param>
internal sealed record Landmark(string Key, TableRow Texts, Color Colour)
{
    public string EntryId => "landmark_" + Key;

    /// <summary>Ends in a number, as the application expects. Saved views keep it, so it depends on the key alone.</summary>
    public string Id => $"{Key}_{Key.Aggregate(0, (sum, letter) => (sum * 31 + letter) % 999_983)}";

    public GenericLandmarkJSON ToRecord(ContentfulReferenceLinkJSON? definition)
    {
        (byte red, byte green, byte blue, _) = Colour.ToBytes();
        return new GenericLandmarkJSON
        {
            EntryID = EntryId,
            fields =
            {
                id = Id,
                name = LocalizedString.From(Texts.Required),
                latinName = Texts.Required("latin"),
                text = LocalizedString.From(language => Texts.Required("definition_" + language)),
                definition = definition,
                red = red,
                green = green,
                blue = blue,
            },
        };
    }
}

/// <summary>The landmarks that one view shows together, on a structure of the left side or of the midline.</summary>
/// <param name="Kind">The text key of the subview.</param>
/// <param name="Meshes">Of both sexes.</param>
/// <param name="Places">All that says where they lie: the map is made anew when one of these texts changes.</param>
/// <param name="Coats">Asked only when the map is not in the cache.</param>
internal sealed record LandmarkGroup(string Kind, SceneRow Structure, IReadOnlyList<SceneRow> Meshes,
    IReadOnlyList<Landmark> Landmarks, IReadOnlyList<string> Places, Func<IEnumerable<Coat>> Coats)
{
    public const string Bony = "bony_landmarks";

    public string AtlasName => Atlas.NameFor(Meshes[0])!;

    /// <summary>All groups of a kind that lie in one atlas share a map.</summary>
    public string MapName => $"{AtlasName.ToLowerInvariant().Replace(' ', '_')}_{Kind}";
}
