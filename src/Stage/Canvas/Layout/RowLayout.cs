namespace Stage.Canvas;

/// <summary>Lays its children out from left to right.</summary>
public class RowLayout() : LineLayout(Axis.Horizontal);
