namespace Stage.Widgets;

/// <summary>Edits of one kind that follow each other are undone together, except <see cref="Single"/> ones.</summary>
internal enum EditKind
{
    Single,
    Typing,
    Deleting,
}
