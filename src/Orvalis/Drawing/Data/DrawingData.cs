using System.Text.Json;

namespace Orvalis.Drawing;

/// <summary>One drawing: its plane, the camera that it was made with, and its pieces in the order drawn.</summary>
public sealed class DrawingData
{
    private const int MostPieces = 10_000;

    /// <summary>A longer text is no camera's, and would be written again each time that the view is noted.</summary>
    private const int LongestCamera = 500;

    /// <summary>The corners of the screen on the drawing's plane, when it was made.</summary>
    public Vector3 bottomLeft, topRight;

    /// <summary>Only older records have these.</summary>
    public float savedScreenWidth, savedScreenHeight;

    public Vector3 cameraPosition, cameraEuler;

    /// <summary>
    /// On a slice of a cross section, the face that was seen when it was made; none elsewhere, and in older records until their
    /// slice stands.
    /// </summary>
    public bool? isOnBottomFace;

    /// <summary>Undone ones included.</summary>
    public List<DrawingPiece> pieces = [];

    /// <summary>The last piece that undo may not remove.</summary>
    public int pieceIndexStart = -1;

    /// <summary>The last piece that shows.</summary>
    public int pieceIndexCurrent = -1;

    /// <summary>A timeline's camera item without its braces.</summary>
    public string cameraString = "";

    public bool IsInitialized() => bottomLeft != topRight;

    public void Initialize(string cameraText, Vector3 lowerLeft, Vector3 upperRight, Vector3 position, Quaternion rotation)
    {
        (bottomLeft, topRight, cameraPosition, cameraEuler) = (lowerLeft, upperRight, position, rotation.ToEuler());
        cameraString = cameraText.Replace("{", "").Replace("}", "");
        pieces = [];
        ResetHistory();
    }

    public void AddPiece(DrawingPiece piece)
    {
        pieces.Add(piece);
        pieceIndexCurrent++;
    }

    public void UpdateHistoryStartIndex() => pieceIndexStart = pieceIndexCurrent;

    public void ResetHistory() => pieceIndexStart = pieceIndexCurrent = -1;

    internal static DrawingData Read(JsonElement json)
    {
        var drawing = new DrawingData
        {
            bottomLeft = json.VectorOf(nameof(bottomLeft)),
            topRight = json.VectorOf(nameof(topRight)),
            savedScreenWidth = json.NumberOf(nameof(savedScreenWidth)),
            savedScreenHeight = json.NumberOf(nameof(savedScreenHeight)),
            cameraPosition = json.VectorOf(nameof(cameraPosition)),
            cameraEuler = json.VectorOf(nameof(cameraEuler)),
            pieces = json.ListOf(nameof(pieces), MostPieces, DrawingPiece.Read),
            cameraString = json.TextOf(nameof(cameraString)) is { Length: <= LongestCamera } camera ? camera : "",
            isOnBottomFace = json.MemberOf(nameof(isOnBottomFace)).ValueKind switch
            {
                JsonValueKind.True => true,
                JsonValueKind.False => false,
                _ => null,
            },
        };
        drawing.pieceIndexCurrent = Math.Clamp((int)json.NumberOf(nameof(pieceIndexCurrent)), -1, drawing.pieces.Count - 1);
        drawing.pieceIndexStart = Math.Clamp((int)json.NumberOf(nameof(pieceIndexStart)), -1, drawing.pieceIndexCurrent);

        var screen = new Vector2(drawing.savedScreenWidth, drawing.savedScreenHeight);
        foreach (DrawingPiece older in drawing.pieces.Where(piece => !piece.hasPropagatedValues))
        {
            older.SetTransformValues(older.position, older.scale, screen, drawing.bottomLeft, drawing.topRight);
        }

        return drawing;
    }

    internal void Write(Utf8JsonWriter json)
    {
        json.WriteVector(nameof(bottomLeft), bottomLeft);
        json.WriteVector(nameof(topRight), topRight);
        json.WriteNumber(nameof(savedScreenWidth), savedScreenWidth);
        json.WriteNumber(nameof(savedScreenHeight), savedScreenHeight);
        json.WriteVector(nameof(cameraPosition), cameraPosition);
        json.WriteVector(nameof(cameraEuler), cameraEuler);
        json.WriteStartArray(nameof(pieces));
        pieces.ForEach(piece => piece.WriteWhole(json));
        json.WriteEndArray();
        json.WriteNumber(nameof(pieceIndexStart), pieceIndexStart);
        json.WriteNumber(nameof(pieceIndexCurrent), pieceIndexCurrent);
        json.WriteString(nameof(cameraString), cameraString);
        if (isOnBottomFace is { } isOnBottom)
        {
            json.WriteBoolean(nameof(isOnBottomFace), isOnBottom);
        }
    }
}
