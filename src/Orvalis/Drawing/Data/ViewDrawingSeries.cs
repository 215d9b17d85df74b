namespace Orvalis.Drawing;

/// <summary>The drawings of one view, the lowest first.</summary>
public sealed class ViewDrawingSeries
{
    public List<DrawingData> drawingDataList = [];

    public bool HasDrawings() => drawingDataList.Exists(drawing => drawing.pieces.Count > 0);

    public void RemoveDrawing(DrawingData drawing) => drawingDataList.Remove(drawing);
}
