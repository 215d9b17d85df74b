namespace Orvalis.UI;

/// <summary>Names the scroll view that gets the drags and wheel turns across the direction of the one on this object.</summary>
[Promised]
public sealed class SecondScrollRect : Component
{
    public ScrollView? OtherScrollRect
    {
        get => Own.Outer;
        set
        {
            Own.Outer = value;
            CheckScrollRects();
        }
    }

    private ScrollView Own => Owner.Require<ScrollView>();

    /// <summary>Logs what does not fit together; it changes nothing.</summary>
    public void CheckScrollRects()
    {
        if (OtherScrollRect is not { } other)
        {
            return;
        }

        bool scrollOtherHorizontally = Own.Vertical;
        if (scrollOtherHorizontally && Own.Horizontal)
        {
            Log.Warning("You have added the SecondScrollRect to a scroll view that already has both directions selected");
        }

        if (scrollOtherHorizontally ? !other.Horizontal : !other.Vertical)
        {
            string direction = scrollOtherHorizontally ? "horizontally" : "vertically";
            Log.Warning($"The other scroll rect doesnt support scrolling {direction}");
        }
    }
}
