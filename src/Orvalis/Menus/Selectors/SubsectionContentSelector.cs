/*
 * Lays out a horizontal row of chips, pads them to suit the room there is, and scrolls the strip
 * to the chosen one. Initialising marks the strip as not yet placed; the first display update then
 * sizes the chips and jumps to the choice. From then on, each change of choice or of the enabled
 * state starts a timed scroll, which replaces the one under way.
 */
namespace Orvalis.Menus;

/// <summary>A strip of chips. Where they do not all fit it scrolls sideways, and brings the chosen one to the middle.</summary>
public sealed class SubsectionContentSelector : ContentSelector
{
    private const float ScrollSeconds = 0.5f;
    private const float subsectionPaddingMin = 25;
    private const float subsectionPaddingMaxPerSubsection = 6;

    private Routine? animationCoroutine;
    /// <summary>
    /// False from initialising until the first UpdateDisplay. Until then the chips have not been
    /// sized for this node, so a scroll target would be wrong.
    /// </summary>
    private bool isPlaced;

    public required ScrollView Strip { get; init; }

    public static SceneObject Template()
    {
        float below = UniversalAppMaster.IsIPad() ? 12 : 6;
        ScrollView strip = LayoutBlocks.ScrollList(null, "Subsections", Space.Tight, axis: Axis.Horizontal);
        strip.Sized(height: Space.Large + SubsectionSelectorElement.Height + below);
        strip.Owner.FindChild("Scrollbar")!.SetActive(false);
        RowLayout row = strip.Content.Owner.Require<RowLayout>();
        (row.ChildAlignment, row.Padding) = (Alignment.MiddleCenter, new Edges(0, Space.Large, 0, below));
        return strip.Owner.Add(new SubsectionContentSelector
        {
            Strip = strip,
            instantiationArea = strip.Content.Owner,
            elementPrefab = SubsectionSelectorElement.Template,
            m_inOutAnimation = LevelFade.AddTo(strip.Owner),
        }).Owner;
    }

    public override void InitializeSelector(MenuNode node, bool waitAnimation)
    {
        // Must precede the base call, which sets the active child and so reaches
        // UpdateChildrenDisplayState.
        isPlaced = false;
        base.InitializeSelector(node, waitAnimation);
    }

    public override void UpdateChildrenDisplayState()
    {
        base.UpdateChildrenDisplayState();
        if (isPlaced)
        {
            StartAnimateToChild(ActiveChildElement, force: false);
        }
    }

    public override void UpdateDisplay(bool animate, bool fromRotation)
    {
        RowLayout row = instantiationArea.Require<RowLayout>();
        float side = MathF.Floor(SetCanvasBounds.instance.Left()) + Space.Medium;
        row.Padding = row.Padding with { Left = side, Right = side };
        Owner.Rect.LayOutNow();
        // Makes the content at least as wide as the strip, so that a few chips stand centred in it
        // instead of at its left.
        instantiationArea.GetOrAdd<LayoutElement>().MinWidth = Owner.Rect.Width;
        SpreadChips(Owner.Rect.Width - 2 * side, row.Spacing);
        if (!isPlaced || fromRotation)
        {
            isPlaced = true;
            StartAnimateToChild(ActiveChildElement, force: true);
        }
    }

    public void StartAnimateToChild(SelectorElement? element, bool force)
    {
        animationCoroutine?.Stop();
        // Chip positions are read next, and the padding may just have changed.
        Strip.Content.LayOutNow();
        float middle = element is null ? 0 : element.Rect.PositionInParent.X - Strip.Content.LocalRect.X;
        // In a strip 400 wide with a scroll range of 500, a chip at 600 gives 400, one at 100
        // gives 0 and one at 800 gives 500. With no chosen chip the strip goes to its start.
        float target = Maths.Clamp(middle - Owner.Rect.Width / 2, 0, Strip.Range.X);
        float seconds = force || target == Strip.Offset.X ? 0 : ScrollSeconds;
        animationCoroutine =
            StartRoutine(Easing.Move(Strip.Offset.X, target, seconds, Easing.InOut, x => Strip.Offset = new Vector2(x, 0)));
    }

    private void SpreadChips(float room, float spacing)
    {
        List<ButtonSelectorElement> chips = [.. ElementsInUse.Cast<ButtonSelectorElement>()];
        // Slack is what remains after texts and gaps, and share is its part for each side of a
        // chip. Five chips with texts of 80, gaps of 10 and a room of 1000 leave 550, so a share
        // of 55; the cap of 5 × 6 makes the padding 30.
        float slack = room - chips.Sum(chip => chip.m_text.PreferredWidth + spacing);
        float share = MathF.Floor(slack / Math.Max(1, 2 * chips.Count));
        // The minimum wins over both limits: up to four chips always get 25, as their cap is at
        // most 24. When slack is short or negative they also keep 25, and the strip scrolls if
        // they overflow.
        float padding = Math.Max(subsectionPaddingMin, Math.Min(chips.Count * subsectionPaddingMaxPerSubsection, share - 1));
        chips.ForEach(chip => chip.Owner.Require<RowLayout>().Padding = new Edges(padding, 0));
    }
}
