/*
 * Runs a sliding screen whose list is made of expandable containers. BuildList must come first,
 * since it creates the scroll view and the bar that the other methods use. SetWithContents then
 * fills the list, and each scroll event passes the visible stretch to the containers, moves the
 * back-to-top bar in or out and records the state. That state, rememberedState, holds the open
 * flags by position and the scroll position as a share where 1 is the top. It outlives the
 * elements, so a refilled list can return to its former look.
 */
namespace Orvalis.Menus;

/// <summary>A screen that slides in from above with a scrolling list of containers. It is switched off while closed.</summary>
public class AssetViewScreen : ViewScreen
{
    private const float BackToTopSeconds = 1;

    private bool isGoingToTop;

    public ScrollView scrollRect { get; private set; } = null!;

    public SceneObject scrollContent => scrollRect.Content.Owner;

    public BackToTopBarManager backToTop { get; private set; } = null!;

    public List<AssetContainerElement> elements { get; } = [];

    public float totalHeight { get; private set; }

    public RememberedAssetViewScreenState rememberedState { get; set; } = new();

    /// <summary>A lone container, and one that was open last time, starts open. The content search says no.</summary>
    protected virtual bool OpensContainers => true;

    /// <summary>For the template: adds the list and its back-to-top bar. Place or size the object that this answers.</summary>
    public SceneObject BuildList(SceneObject parent)
    {
        scrollRect = parent.ScrollList("List");
        scrollContent.Require<ColumnLayout>().ControlsHeight = false;
        scrollRect.ValueChanged += OnScrollValueChanged;
        backToTop = BackToTopBarManager.AddTo(scrollRect.Owner, BackToTopButton);
        return scrollRect.Owner.Sized(height: 0).Grow(1, 1);
    }

    /// <summary>Replaces the list, and scrolls it to the remembered place. Nothing clears it.</summary>
    public void SetWithContents(IReadOnlyList<AssetContainer>? containers, bool animate)
    {
        elements.ForEach(element => element.Owner.Destroy());
        elements.Clear();
        scrollRect.Content.LayOutNow();
        List<bool> wasOpen = rememberedState.openContainers;
        totalHeight = 0;
        foreach ((int index, AssetContainer container) in (containers ?? []).Index())
        {
            // The index rises by one each time, so one added flag is enough to keep wasOpen[index]
            // valid. With one remembered flag and three containers, flags are added at indexes 1
            // and 2.
            if (index == wasOpen.Count)
            {
                wasOpen.Add(false);
            }

            bool isAlone = containers!.Count == 1, startsOpen = OpensContainers && (isAlone || wasOpen[index]);
            AddElement(container, animate, 0, scrollRect.Viewport.Height, totalHeight, startsOpen, index % 2 == 1, isAlone);
            // Summed anew after each container, because one that starts open is taller than its
            // header. The next container gets this sum as its starting position.
            totalHeight = elements.Sum(element => element.GetSize());
        }

        backToTop.ForceOut();
        scrollRect.NormalizedPosition = new Vector2(0, rememberedState.lastScrollPos);
        UpdateDisplay(animate);
    }

    /// <summary>An override chooses the template.</summary>
    public virtual float AddElement(AssetContainer container, bool animate, float topPos, float bottomPos, float currPos,
        bool startOpen, bool isLight, bool forceExpand) =>
        AddElement(container, animate, topPos, bottomPos, currPos, startOpen, isLight, ContainerTemplates.GridName, forceExpand);

    /// <returns>The height of its title bar and button.</returns>
    public float AddElement(AssetContainer container, bool animate, float topPos, float bottomPos, float currPos,
        bool startOpen, bool isLight, string templateName, bool forceExpand)
    {
        // Without a template nothing joins the list and the height is 0.
        if (ContainerTemplates.Make<AssetContainerElement>(templateName, scrollContent) is not { } element)
        {
            return 0;
        }

        (element.container, element.screen) = (container, this);
        element.Initialize(null, animate, topPos, bottomPos, currPos, isLight);
        if (startOpen)
        {
            (forceExpand ? (Action)element.ForceExpand : element.StartExpanded)();
        }

        // Joins the list after expanding, so a pass over elements does not meet it half set up.
        elements.Add(element);
        return element.HeaderHeight;
    }

    /// <summary>Measures every container anew. A new window keeps the list at the same share of its length.</summary>
    public virtual void UpdateSize(bool animate, bool fromRotation = false)
    {
        // Read before the layout, since a scroll event raised during it would overwrite
        // lastScrollPos through OnScrollValueChanged.
        float position = rememberedState.lastScrollPos;
        scrollRect.Content.LayOutNow();
        elements.ForEach(element => element.UpdateSize(init: false, fromRotation));
        totalHeight = elements.Sum(element => element.GetSize());
        if (fromRotation)
        {
            scrollRect.VerticalNormalizedPosition = position;
        }

        UpdateDisplay(animate);
    }

    /// <summary>Tells every container which stretch of the list is in sight.</summary>
    public virtual void UpdateDisplay(bool animate)
    {
        // Pulling the list past its top gives a negative offset, which counts as 0. With an offset
        // of 300 and a viewport of 800 the visible stretch is 300 to 1100; containers of 500 and
        // 900 are told that they start at 0 and 500.
        float top = Math.Max(0, scrollRect.Offset.Y), bottom = top + scrollRect.Viewport.Height, position = 0;
        foreach (AssetContainerElement element in elements)
        {
            element.UpdateDisplay(top, bottom, position, animate);
            position += element.GetSize();
        }

        doneLoading = true;
    }

    /// <summary>
    /// A closed screen waits one screen height up, and that height changes with rotation, so it is
    /// parked again before the list is measured.
    /// </summary>
    public virtual void UpdateFromRotation()
    {
        if (!IsOpen())
        {
            CanvasProperties.AnchoredY.Write(Owner.Rect, ScalingManager.ScaledScreenHeight);
        }

        UpdateSize(animate: false, fromRotation: true);
    }

    public virtual void OnScrollValueChanged(Vector2 position)
    {
        UpdateDisplay(animate: false);
        // The bar needs both a range and an offset beyond the first header: with a header of 60,
        // an offset of 61 brings it in and 60 sends it out. An empty list counts as a header of 0.
        float header = elements.FirstOrDefault()?.topArea?.Rect.Height ?? 0;
        if (!isGoingToTop && scrollRect.Range.Y > header && scrollRect.Offset.Y > header)
        {
            backToTop.AnimateIn();
        }
        else
        {
            backToTop.AnimateOut();
        }

        // An empty list has no state worth keeping and would overwrite the remembered position.
        if (elements.Count > 0)
        {
            UpdateRememberedState();
        }
    }

    public void UpdateRememberedState()
    {
        // The flags can outnumber the elements when an earlier list was longer; the surplus flags
        // stay as they were.
        for (int i = 0; i < Math.Min(elements.Count, rememberedState.openContainers.Count); i++)
        {
            rememberedState.openContainers[i] = elements[i].IsExpanded();
        }

        // A list pulled past its end reports a share outside 0 to 1.
        rememberedState.lastScrollPos = Maths.Clamp01(scrollRect.VerticalNormalizedPosition);
    }

    public void DisableScrolling()
    {
        scrollRect.StopMovement();
        scrollRect.Vertical = false;
    }

    public void EnableScrolling() => scrollRect.Vertical = true;

    public void BackToTopButton()
    {
        // A second press during the move is ignored, so two routines never drive the position at
        // once.
        if (!isGoingToTop)
        {
            backToTop.AnimateOut();
            StartRoutine(GoBackToTop());
        }
    }

    public override void AnimateIn()
    {
        // A screen caught in mid-slide turns round from where it is instead of jumping to the top.
        float start = IsAnimating() ? Owner.Rect.AnchoredPosition.Y : ScalingManager.ScaledScreenHeight;
        Owner.SetActive(true);
        Slide(start, 0, null);
    }

    public override void AnimateOut()
    {
        // Taken while the containers are still active and in place, before the slide ends by
        // switching the screen off.
        UpdateRememberedState();
        Slide(Owner.Rect.AnchoredPosition.Y, ScalingManager.ScaledScreenHeight, MoveScreenOut);
    }

    public override void UpdateColors(string theme) => Themed.Apply(Owner, theme);

    /// <summary>The last step of closing. It does not come if the screen is opened again on its way out.</summary>
    protected virtual void MoveScreenOut() => Owner.SetActive(false);

    private void Slide(float from, float to, Action? finish)
    {
        // Drops the running slide first, so that a pending MoveScreenOut cannot switch off a
        // screen that is opening again.
        CancelSlide();
        animation.SetCurve(Owner.Rect, CanvasProperties.AnchoredY, GenerateAnimationCurve(from, to, SlideSeconds));
        PlaySlide(finish);
    }

    private IEnumerator GoBackToTop()
    {
        // The flag keeps the bar out while the move itself raises scroll events, and locked
        // scrolling keeps a finger from competing with it. The finally block undoes both; a flag
        // left set would disable the button and hide the bar for good.
        isGoingToTop = true;
        DisableScrolling();
        try
        {
            yield return Easing.Move(scrollRect.VerticalNormalizedPosition, 1, BackToTopSeconds, Easing.In,
                position => scrollRect.VerticalNormalizedPosition = position);
        }
        finally
        {
            EnableScrolling();
            isGoingToTop = false;
        }
    }
}
