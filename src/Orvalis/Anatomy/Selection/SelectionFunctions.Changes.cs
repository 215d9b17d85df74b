using Orvalis.Overlays;

namespace Orvalis.Anatomy;

// The one door of the selection: whatever alters it does so within a change. When the outermost one ends, what hung on the old
// selection is tidied away, and all who show the selection hear of the new one, once.
public sealed partial class SelectionFunctions
{
    /// <summary>The same as the list: to look through that for each structure of a system would take seconds.</summary>
    private readonly HashSet<SceneObject> enlisted = [];

    private int openChanges;
    private bool hasChanged;

    /// <summary>Comes once for each change, with its mode: one of <see cref="ContentBoxMode"/>, or empty.</summary>
    public event Action<string>? onSelectionChange;

    /// <summary>
    /// Makes one change of all that is selected and deselected until the answer is disposed of. No frame may pass before that.
    /// </summary>
    /// <param name="mode">As for a single step. It holds for all of them.</param>
    public Change BeginChange(string mode = "")
    {
        openChanges++;
        return new Change(this, mode);
    }

    private static void ReleaseLandmark(bool updateInfoBox)
    {
        if (GenericLandmarkManager.instance is { } landmarks && landmarks.HasSelectedLandmark())
        {
            landmarks.ClearCurrentSelection(updateInfoBox);
        }
    }

    /// <summary>Once: it may be selected both by itself and with its group.</summary>
    private void Enlist(SceneObject structure)
    {
        if (enlisted.Add(structure))
        {
            SelectedObjects.Add(structure);
            hasChanged = true;
        }
    }

    /// <summary>Tells whether anything left the list.</summary>
    private bool Strike(Predicate<SceneObject> isMeant)
    {
        bool hasLeft = enlisted.RemoveWhere(isMeant) > 0;
        hasChanged |= hasLeft;
        if (hasLeft)
        {
            SelectedObjects.RemoveAll(isMeant);
        }

        return hasLeft;
    }

    private void EndChange(string mode)
    {
        openChanges--;
        if (openChanges == 0 && hasChanged)
        {
            hasChanged = false;
            TidyUp(mode);
            onSelectionChange?.Invoke(mode);
        }
    }

    // Beside a newly selected structure, a landmark or a pin would go on speaking of the one before.
    private void TidyUp(string mode)
    {
        if (LastSelectedObject is null)
        {
            return;
        }

        ReleaseLandmark(updateInfoBox: false);

        // A script, which alone selects without telling the info box, names the selected pin itself.
        if (mode != ContentBoxMode.DoNotUpdate && MusclePinsControl.instance?.HasSelectedPin() == true)
        {
            MusclePinsControl.instance.DeselectAllPins();
        }
    }

    public readonly struct Change : IDisposable
    {
        private readonly SelectionFunctions selection;
        private readonly string mode;

        internal Change(SelectionFunctions selection, string mode) => (this.selection, this.mode) = (selection, mode);

        public void Dispose() => selection.EndChange(mode);
    }
}
