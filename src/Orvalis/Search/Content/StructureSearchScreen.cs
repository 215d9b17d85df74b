using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>Shows one group of the content search's structures in full. It slides over the search from the right.</summary>
public sealed class StructureSearchScreen : SearchScreenBase
{
    public static StructureSearchScreen? instance
    {
        get => field.OrNull();
        private set;
    }

    public required Text searchText { get; init; }

    protected override bool IsInFront => IsOpen();

    /// <summary>Not while the search is on its way out, for the whole group would stay in front of the body.</summary>
    public void Open(AssetContainer container, string query)
    {
        if (SearchScreen.instance is { IsLeaving: true })
        {
            return;
        }

        // The button that led here must not take the keys from behind.
        Focus.Clear();
        AnimateIn();
        searchText.Value = query;
        rememberedState.lastScrollPos = 1;
        SetWithContents([container], animate: false);
    }

    public void BackButton()
    {
        KestruneAnalyticsWrapper.doEventHit(Category, "Back to main search");
        AnimateOut();
    }

    public override void AnimateIn()
    {
        Owner.SetActive(true);
        UpdateFromRotation();
        SlideSideways(ScalingManager.ScaledScreenWidth, 0, null);
    }

    public override void AnimateOut()
    {
        if (IsOpen())
        {
            SlideSideways(Owner.Rect.AnchoredPosition.X, ScalingManager.ScaledScreenWidth, MoveScreenOut);
        }
    }

    protected override void OnAttached() => instance = this;

    protected override void MoveScreenOut()
    {
        SetWithContents(null, animate: false);
        base.MoveScreenOut();
    }

    private void SlideSideways(float from, float to, Action? finish)
    {
        CancelSlide();
        animation.SetCurve(Owner.Rect, CanvasProperties.AnchoredX, GenerateAnimationCurve(from, to, SlideSeconds));
        PlaySlide(finish);
    }
}
