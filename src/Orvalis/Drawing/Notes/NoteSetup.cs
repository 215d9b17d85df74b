namespace Orvalis.Drawing;

/// <summary>Joins the notes to the main scene.</summary>
[Placeholder]
public static class NoteSetup
{
    public static void Build(SceneObject managers) { }
}
