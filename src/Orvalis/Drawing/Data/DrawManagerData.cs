namespace Orvalis.Drawing;

/// <summary>All drawings of a view, as they travel in its record.</summary>
/// <param name="drawMode">At the time of writing; a view always opens with drawing off.</param>
/// <param name="viewDrawingSeriesList">The last is the view's own.</param>
public sealed record DrawManagerData(DrawingMode drawMode, DrawSettingsData settingsData,
    List<ViewDrawingSeries> viewDrawingSeriesList)
{
    private const string Drawings = nameof(ViewDrawingSeries.drawingDataList);
    private const int MostSeries = 64, MostDrawings = 500;

    /// <summary>None, with a line in the log, for a text that is no JSON object.</summary>
    public static DrawManagerData? CreateFromJSON(string? text) => DrawingJson.Read(text, json => new DrawManagerData(
        (DrawingMode)json.NumberOf(nameof(drawMode)),
        DrawSettingsData.Read(json.MemberOf(nameof(settingsData))),
        json.ListOf(nameof(viewDrawingSeriesList), MostSeries, series =>
            new ViewDrawingSeries { drawingDataList = series.ListOf(Drawings, MostDrawings, DrawingData.Read) })));

    public string ConvertToJSON() => DrawingJson.Write(json =>
    {
        json.WriteNumber(nameof(drawMode), (int)drawMode);
        json.WriteObject(nameof(settingsData), settingsData.Write);
        json.WriteObjects(nameof(viewDrawingSeriesList), viewDrawingSeriesList, series =>
            json.WriteObjects(Drawings, series.drawingDataList, drawing => drawing.Write(json)));
    });
}
