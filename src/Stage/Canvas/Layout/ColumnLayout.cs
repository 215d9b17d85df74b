namespace Stage.Canvas;

/// <summary>Lays its children out from top to bottom.</summary>
public class ColumnLayout() : LineLayout(Axis.Vertical);
