namespace Stage.Hosting;

public enum CursorShape
{
    Arrow,
    Hand,
    Text,
    Crosshair,
}
