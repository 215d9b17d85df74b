using System.Text.Json.Nodes;
using Orvalis.Drawing;
using Orvalis.Overlays;

namespace Orvalis.Accounts;

/// <summary>
/// How large an item may be that goes to the server or comes from there. What is larger is not sent either, so whatever was sent
/// can be read. Each bound lies far above any real item; a name of a million letters would take gigabytes to lay out.
/// </summary>
internal static class RecordBounds
{
    /// <summary>The server takes no more.</summary>
    public const int MostBytes = 24 << 20;

    private const int LongestText = 32 << 10, LongestScript = 512 << 10, LongestList = 2000, MostValues = 200_000;

    // Some twenty minutes with the pen down. Long ways between points count too: a wild zigzag takes seconds to draw.
    private const int MostPoints = 100_000, PointsForPiece = 20, PixelsForPoint = 20;

    // As many as can be written into a note.
    private const int MostLetters = CustomDisplayCharacterList.MostCharacters;

    // They are pinned one by one, and each takes a few milliseconds to lay out.
    private const int MostLabels = 200;

    public static bool Admit(JsonNode record)
    {
        int values = 0;
        bool Fits(JsonNode? node, string name) => ++values <= MostValues && node switch
        {
            JsonObject members => members.All(member => Fits(member.Value, member.Key)),
            JsonArray elements => elements.Count <= LongestList && elements.All(element => Fits(element, "")),

            // These two are long by nature, and are bounded by what they hold.
            _ => name is "drawingData" or "notepadData"
                || (node.Text()?.Length ?? 0)
                    <= (name is "timeline" or "customData" or "structureTagData" ? LongestScript : LongestText),
        };

        return Fits(record, "");
    }

    /// <inheritdoc cref="AdmitFromLink(QuickviewJSON)"/>
    public static bool AdmitFromLink(JsonNode record) => AdmitFromLink(QuickviewJSON.GetQuickviewJSON(record));

    /// <summary>For a view that is shared: the user's own comes along however much is drawn and pinned. For any thread.</summary>
    public static bool AdmitFromLink(QuickviewJSON view) =>
        PointsIn(view.fields.drawingData) <= MostPoints && CountLabels(view.fields.structureTagData) <= MostLabels
        && CountLetters(view.fields.notepadData) <= MostLetters
        && (view.GetSubviews() ?? []).TrueForAll(AdmitFromLink);

    private static int CountLabels(string? labels) =>
        string.IsNullOrEmpty(labels) ? 0 : StructureTagDataList.CreateFromJSON(labels).structureTagList?.Length ?? 0;

    private static int CountLetters(string? note) =>
        !string.IsNullOrEmpty(note) && NotepadBoxData.CreateFromJSON(note)?.inputTextJSON is { } text
            ? CustomDisplayCharacterList.CreateFromJSON(text)?.characterList.Count ?? text.Length
            : 0;

    private static float PointsIn(string? drawings) => string.IsNullOrEmpty(drawings) ? 0
        : (DrawManagerData.CreateFromJSON(drawings)?.viewDrawingSeriesList ?? []).SelectMany(series => series.drawingDataList)
            .SelectMany(drawing => drawing.pieces).Select(piece => piece.mousePoints)
            .Sum(points => PointsForPiece + points.Count + points.Zip(points.Skip(1), Vector2.Distance).Sum() / PixelsForPoint);
}
