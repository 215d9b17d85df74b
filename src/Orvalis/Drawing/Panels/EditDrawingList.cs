/*
 * Fills a list screen with one row for each drawing in the pen's current series. Pressing a row
 * reopens its drawing and closes the screen; deleting asks first, then changes the pen's data and
 * builds all rows anew. The rows hold no state of their own beyond their picture, so Fill can be
 * repeated at any time.
 */
using Orvalis.InfoPanel;
using Orvalis.Menus;

namespace Orvalis.Drawing;

/// <summary>Builds and opens the list of the view's drawings.</summary>
public static class EditDrawingList
{
    private const string ID = OrvalisEditDrawingContentDrivenListScreen.ID;

    public static void OpenEditDrawingScreen(this OrvalisContentDrivenListManager lists)
    {
        if (!lists.IsScreenActive(ID))
        {
            lists.Show(DrawManager.Instance.MakeEditDrawingListScreen(lists));
        }
    }

    public static ContentDrivenListScreen MakeEditDrawingListScreen(this DrawManager pen, ContentDrivenListManager lists)
    {
        var screen = Templates.Instantiate(OrvalisEditDrawingContentDrivenListScreen.TemplatePath, lists.Owner)!
            .Require<OrvalisEditDrawingContentDrivenListScreen>();
        screen.Initialize(lists, ID, null, ContentDrivenListScreen.FADED_BG_FADE_WITH_CLOSE);
        screen.SetCloseWithCallback("", "done");
        screen.SetTitle("edit_drawing");
        screen.SetMaxNumberOfElements(int.MaxValue);
        // Comes after Initialize, because the rows are given the screen's manager.
        Fill(screen, pen);
        return screen;
    }

    private static void Fill(OrvalisEditDrawingContentDrivenListScreen screen, DrawManager pen)
    {
        screen.ClearAllElements();
        Dictionary<DrawingData, Texture> pictures = DrawingParent.instance.TakeScreenshots();
        // Without a current series the list is empty. Each drawing must have its entry in the
        // pictures, or the lookup below throws.
        foreach ((int index, DrawingData drawing) in (pen.GetCurrentDrawingSeries()?.drawingDataList ?? []).Index())
        {
            OrvalisEditDrawingContentDrivenListElement row = screen.CreateAndAddEditDrawingListElement();
            row.Initialize(screen.manager, ID + Numbers.Format(index), screen);
            row.SetThumbnailImage(pictures[drawing]);
            // The actions hold the drawing itself and not its index, which may change when another
            // one is deleted.
            row.SetButtonPressWithAction(() =>
            {
                pen.EditFromItsPlace(drawing);
                screen.CloseButton();
            });
            row.SetDeleteButtonPressWithAction(() => OrvalisPopupManager.instance.OpenDeleteDrawingWarningPopupWindow(() =>
            {
                KestruneAnalyticsWrapper.doEventHit("Draw", "Delete Drawing Layer");
                pen.DeleteDrawing(drawing);
                pen.BeginAnewIfEmpty();
                InfoBox.instance?.DetermineActiveState();
                // This runs only once the warning is confirmed, when the screen may be gone.
                // Filling again also takes new pictures and numbers the rows from 0.
                if (screen.IsPresent())
                {
                    Fill(screen, pen);
                    screen.UpdateElementsAndButtons();
                }
            }));
        }
    }
}
