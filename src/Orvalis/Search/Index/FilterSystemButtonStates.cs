namespace Orvalis.Search;

/// <summary>One look of a filter button.</summary>
public abstract class FilterSystemButtonState(FilterSystemButton owner, bool isLit, bool isPressed = false)
    : SystemIconState(owner, isLit, isPressed)
{
    protected FilterSystemButton button { get; } = owner;
}

/// <summary>Filtering is off. Its name stays easy to read, since a click on it switches the filter on.</summary>
public sealed class FilterSystemButtonUnavailableState(FilterSystemButton owner) : FilterSystemButtonState(owner, isLit: false)
{
    protected override float Opacity => 0.15f;

    protected override float LabelOpacity => 0.75f;
}

/// <summary>The search has found nothing of the system.</summary>
public sealed class FilterSystemButtonDisabledState(FilterSystemButton owner) : FilterSystemButtonState(owner, isLit: false)
{
    protected override float Opacity => 0.25f;
}

public sealed class FilterSystemButtonOffNormalState(FilterSystemButton owner) : FilterSystemButtonState(owner, isLit: false)
{
    public override SystemIconState Pressed() => new FilterSystemButtonOffPressedState(button);
}

public sealed class FilterSystemButtonOffPressedState(FilterSystemButton owner)
    : FilterSystemButtonState(owner, isLit: true, isPressed: true)
{
    public override SystemIconState Released() => new FilterSystemButtonOffNormalState(button);
}

public sealed class FilterSystemButtonOnNormalState(FilterSystemButton owner) : FilterSystemButtonState(owner, isLit: true)
{
    public override SystemIconState Pressed() => new FilterSystemButtonOnPressedState(button);
}

public sealed class FilterSystemButtonOnPressedState(FilterSystemButton owner)
    : FilterSystemButtonState(owner, isLit: false, isPressed: true)
{
    public override SystemIconState Released() => new FilterSystemButtonOnNormalState(button);
}
