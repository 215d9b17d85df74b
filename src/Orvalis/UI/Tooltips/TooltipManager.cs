namespace Orvalis.UI;

/// <summary>Places the bubble beside the registered control that the pointer rests on. Its measures are pixels and seconds.</summary>
public sealed class TooltipManager : ComponentSingleton<TooltipManager>
{
    public const string TemplatePath = "universal_assets/prefabs/CanvasPrefabs/Shared/Tooltips";

    /// <summary>A control this near to an edge has its tooltip on the other side.</summary>
    public const float leftBound = 150, rightBound = 150, topBound = 150, bottomBound = 150;

    public required Tooltip tooltip { get; init; }

    public float verticalPadding { get; set; } = 8;

    public float horizontalPadding { get; set; } = 8;

    public float showDelay { get; set; } = 0.6f;

    public float animationDuration { get; set; } = 0.2f;

    public float translationDistance { get; set; } = 6;

    public TooltipButton? currentHovered { get; private set; }

    [Promised]
    public bool tooltipsActive
    {
        get;
        set
        {
            tooltip.Owner.SetActive(field = value);
            if (currentHovered is { } button)
            {
                tooltip.hidden = button.isHovering;
                button.isHovering &= value;
                currentHovered = value ? button : null;
            }
        }
    }

    public static SceneObject Template()
    {
        SceneObject layer = LayoutBlocks.Box(null, "Tooltips").Rect.Stretch().Owner;
        return layer.Add(new TooltipManager { tooltip = Tooltip.AddTo(layer) }).Owner;
    }

    public static Vector2 DirectionOf(TooltipAlignment alignment) => alignment switch
    {
        TooltipAlignment.Above => Vector2.UnitY,
        TooltipAlignment.Below => -Vector2.UnitY,
        TooltipAlignment.Left => -Vector2.UnitX,
        TooltipAlignment.Right => Vector2.UnitX,
        _ => Vector2.Zero,
    };

    public void Register(TooltipButton button) => button.onHover += HandleHoverState;

    public TooltipAlignment CheckAlignment(TooltipButton button) => button.rect.ScreenPosition switch
    {
        _ when button.useAlignmentOverride => button.alignmentOverride,
        var at when Screen.Height - at.Y <= topBound => TooltipAlignment.Below,
        { Y: <= bottomBound } => TooltipAlignment.Above,
        { X: <= leftBound } => TooltipAlignment.Right,
        var at when Screen.Width - at.X <= rightBound => TooltipAlignment.Left,
        _ => TooltipAlignment.Above,
    };

    public void HandleHoverState(TooltipButton button, bool over, string text)
    {
        currentHovered = over ? button : null;
        if (over)
        {
            tooltip.AdjustSize(text);
            tooltip.alignment = CheckAlignment(button);
            Vector2 place = PlaceBeside(button.rect.ScreenRect, tooltip.rect.ScreenRect.Size, DirectionOf(tooltip.alignment));
            tooltip.SetPosition(place.X, place.Y);
        }

        tooltip.Animate(over);
    }

    private Vector2 PlaceBeside(Rect control, Vector2 bubble, Vector2 direction)
    {
        Vector2 place = control.Center + direction * ((control.Size + bubble) / 2 + new Vector2(horizontalPadding, verticalPadding));

        // Above or below a control near the side, the bubble lines up with its outer edge.
        int inwards = direction.Y == 0 ? 0 : place.X < bubble.X / 2 ? 1 : place.X + bubble.X / 2 > Screen.Width ? -1 : 0;
        return place with { X = place.X + inwards * (bubble.X - control.Size.X) / 2 };
    }
}
