using Orvalis.AR;

namespace Orvalis.UI;

/// <summary>Fits its element to the content, but never beyond the screen's width less a margin, along either axis.</summary>
public sealed class KestruneContentSizeFitter : ContentFitter
{
    /// <summary>So much of the AR button's width is empty and may be overlapped.</summary>
    private const float ARButtonOverlap = 20;

    public float defaultSpaceFromEdgeOfScreen { get; set; } = 40;

    /// <summary>Worked out anew in every layout pass.</summary>
    public float spaceFromEdgeOfScreen { get; private set; } = 40;

    public void SetExtraSpaceFromEdgeOfScreen(float val)
    {
        if (ARButton.instance is { isActive: true } arButton)
        {
            val += arButton.GetARButtonCurrentRightEdgePosition() - ARButtonOverlap;
        }

        spaceFromEdgeOfScreen = val + defaultSpaceFromEdgeOfScreen;
    }

    public void UpdateFromRotation() => Rect.MarkForLayout();

    protected override float SizeFor(Axis axis, Fit fit)
    {
        bool hasBarAtSide = UniversalAppMaster.IsIPhone() && Screen.Width > Screen.Height;
        SetExtraSpaceFromEdgeOfScreen(hasBarAtSide ? BottomBarIPhone.Thickness : 0);
        return Math.Min(base.SizeFor(axis, fit), ScalingManager.ScaledScreenWidth - spaceFromEdgeOfScreen);
    }
}
