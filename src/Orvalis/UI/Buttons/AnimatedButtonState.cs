namespace Orvalis.UI;

/// <summary>One look of an <see cref="AnimatedButton"/>: it eases the button's elements there, or sets them at once.</summary>
public abstract class AnimatedButtonState : State
{
    protected AnimatedButtonState(AnimatedButton button)
    {
        this.button = button;
        defaultAnimationSpeed = button.animationSpeed;
    }

    protected AnimatedButton button { get; }

    protected abstract (string Background, string Image, string Text) ColorIDs { get; }

    /// <summary>The icon's scale in this look.</summary>
    protected virtual float IconScale => 1;

    /// <summary>Whether an animated entry moves the icon's scale. A forced one always sets it.</summary>
    protected virtual bool AnimatesIconScale => button.usesAnySizeChanging;

    protected virtual bool IsDown => false;

    protected virtual bool AnimatedEntrySetsToggle => true;

    protected IEnumerable<Graphic> Backgrounds => Present(button.background, button.extraBackgrounds);

    public override void BeginEnter()
    {
        ClipPlayer clip = button.animation;
        clip.Stop();
        clip.Clear();
        foreach ((Graphic element, Color color) in TargetColors())
        {
            clip.EaseColorTo(element, color, defaultAnimationSpeed);
        }

        if (button.image.IsPresent() && AnimatesIconScale)
        {
            clip.EaseTo(button.image.Owner, Placement.ScaleX, IconScale, button.sizeChangeAnimationSpeed);
            clip.EaseTo(button.image.Owner, Placement.ScaleY, IconScale, button.sizeChangeAnimationSpeed);
        }

        if (AnimatedEntrySetsToggle)
        {
            button.imageToggle.OrNull()?.setState(IsDown);
        }

        ShapeBackground();
        clip.Play();
        base.BeginEnter();
        button.StartRoutine(WaitForAnimation());
    }

    public override void ForceEnter()
    {
        // A clip that is still on its way to the last look would paint over this one.
        button.Owner.Get<ClipPlayer>()?.Stop();
        button.imageToggle.OrNull()?.setState(IsDown);
        ShapeBackground();
        Arrive();
    }

    /// <summary>Puts colours and icon scale where an entry ends.</summary>
    internal void Arrive()
    {
        foreach ((Graphic element, Color color) in TargetColors())
        {
            element.Color = color;
        }

        if (button.image.IsPresent())
        {
            button.image.Owner.LocalScale = new Vector3(IconScale, IconScale, 1);
        }

        FinishEnter();
    }

    /// <summary>The colour of a group of elements, from its ID in this look and its ID at rest.</summary>
    protected virtual Color Resolve(string id, string upNormalID) => ColorManager.instance.GetColor(id);

    private static IEnumerable<Graphic> Present(Graphic? main, IEnumerable<Graphic> extras) =>
        extras.Prepend(main).OfType<Graphic>().Where(element => element.IsPresent());

    private void ShapeBackground()
    {
        if (button is { RadiiWhileOn: { } radii, background: { } background })
        {
            background.Radii = IsDown ? radii : default;
        }
    }

    private IEnumerator WaitForAnimation()
    {
        yield return Wait.While(() => button.animation.IsPlaying && button.currentState == this);
        FinishEnter();
    }

    private IEnumerable<(Graphic Element, Color Color)> TargetColors()
    {
        (string background, string image, string text) = ColorIDs;
        return Paint(Backgrounds, background, button.bgUpNormalID)
            .Concat(Paint(Present(button.image, button.extraImages), image, button.imageUpNormalID))
            .Concat(Paint(Present(button.text, button.extraTexts), text, button.textUpNormalID));
    }

    private IEnumerable<(Graphic, Color)> Paint(IEnumerable<Graphic> group, string id, string upNormalID) =>
        group.Select(element => (element, Resolve(id, upNormalID)));
}
