namespace Orvalis.Drawing;

/// <summary>The notes that lie on the view.</summary>
[Placeholder]
public sealed class NotepadManager : ComponentSingleton<NotepadManager>
{
    public bool HasOpenNotepads() => false;

    public void CreateNotepadBox(string noteData) { }

    public string? ConvertToJSON() => null;
}
