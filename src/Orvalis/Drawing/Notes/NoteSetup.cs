/*
 * Registers the notes' screen, the tools a clean picture omits and the back key rule; the last two
 * look up the manager when called.
 */
using Orvalis.Accounts;

namespace Orvalis.Drawing;

/// <summary>Joins the notes to the main scene.</summary>
public static class NoteSetup
{
    public static void Build()
    {
        CanvasScreens.Add(ScreenSlot.Notes, NotepadManager.TemplatePath, NotepadManager.Template);
        CleanPicture.LeaveOut(() => NotepadManager.instance?.Tools ?? []);
        AndroidBackButtonManager.Add(BackKeyRule.Note, () => NotepadManager.instance is { HasJustEndedEditing: true });
    }
}
