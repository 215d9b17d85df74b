/*
 * Builds one row of the session list: an address that scrolls sideways, a join button and a spacer
 * at the right edge. Build puts the parts together and wires the button; Initialize must follow,
 * as it gives the row its address and background. UpdateDisplay can be repeated whenever the
 * screen turns, since it works everything out afresh from the stored address and the safe area.
 */
namespace Orvalis.AR;

/// <summary>One session in the list. An address that is too long for the row can be pushed sideways.</summary>
public sealed class ARSharedSessionElement : Component
{
    private const float Indent = 25, JoinWidth = 240;

    private string searchResult = "";

    public required Text objectName { get; init; }

    public required ScrollView scrollRect { get; init; }

    public required SceneObject rightSpacing { get; init; }

    public bool IsShaded { get; private set; }

    public static ARSharedSessionElement Build(ScrollView list)
    {
        SceneObject row = list.Content.Owner.FilledRow("Session").Sized(height: Sizes.RowHeight);
        ScrollView address = row.ScrollList("Address", axis: Axis.Horizontal).Sized(width: 0).Grow();
        address.Outer = list;
        KestruneTextCS name = address.Content.Owner.Words("Name", TextStyle.Row.OneLine);
        // The address is shown letter for letter, so that a tag in it is not taken for formatting.
        name.RichText = false;
        AnimatedButton join = row.TextButton("Join", "ar_join", "caret_right").Sized(width: JoinWidth);
        ARSharedSessionElement element = row.Add(
            new ARSharedSessionElement { objectName = name, scrollRect = address, rightSpacing = row.Box("Right Spacing") });
        join.OnClick(element.ButtonPressed);
        return element;
    }

    public void Initialize(string address, bool isShaded)
    {
        (searchResult, IsShaded) = (address, isShaded);
        Owner.Fill(isShaded ? Tone.PanelSpecial : Tone.Panel);
        UpdateDisplay();
    }

    [Promised]
    public string getAddress() => searchResult;

    public void UpdateDisplay()
    {
        SetCanvasBounds safe = SetCanvasBounds.instance;
        bool isOnItsSide = UniversalAppMaster.IsIPhone() && OrientationManager.IsLandscape;
        objectName.Value = searchResult;
        // Only an iPhone on its side makes room for the safe area: with an inset of 44 the padding
        // is 25 + 44 = 69, and otherwise it stays 25.
        scrollRect.Content.Owner.Require<RowLayout>().Padding = new Edges(Indent + (isOnItsSide ? safe.Left() : 0), 0, 0, 0);
        rightSpacing.Sized(width: Space.Small + (isOnItsSide ? safe.Right() : 0));
    }

    /// <summary>There is no session to join.</summary>
    public void ButtonPressed() { }

    /// <summary>
    /// Decided again after each update, because the range changes with the text and with the width
    /// left for it.
    /// </summary>
    protected override void OnAfterUpdate() =>
        scrollRect.Movement = scrollRect.Range.X > 0 ? ScrollMovement.Elastic : ScrollMovement.Clamped;
}
