using Orvalis.Accounts;

namespace Orvalis.Menus;

/// <summary>A saved view that can be picked as a stop of a new tour. Its badge tells its place in the tour.</summary>
public sealed class TourCreationContentElement : AssetContainerContentElement
{
    public Text tourIndex { get; set; } = null!;

    /// <summary>From 0; -1 while it is not in the tour.</summary>
    public int tourVal { get; private set; } = -1;

    public ShareableContent? shareableContent { get; set; }

    public void SetTourIndex(int position)
    {
        tourVal = Math.Max(position, -1);
        tourIndex.Value = Numbers.Format(position + 1);
        tourIndex.Owner.Parent!.SetActive(position >= 0);
    }

    public override void ActivateEditButton(bool shown) => base.ActivateEditButton(false);
}
