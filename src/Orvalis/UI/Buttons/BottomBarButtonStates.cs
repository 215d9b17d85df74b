/*
 * Each state paints the button on entry from the values that its constructor passes to the shared
 * base. BeginEnter refills the button's one clip with colour and size changes and plays it, while
 * ForceEnter does the same and then finishes the clip at once. Input is not handled here: the
 * button decides which state comes next.
 */
namespace Orvalis.UI;

/// <summary>One look of a <see cref="BottomBarButton"/>.</summary>
public abstract class BottomBarButtonState(BottomBarButton button, bool isOn, bool isPressed, float opacity = 1) : State
{
    private const float PressedScale = 0.8f;

    public override void BeginEnter()
    {
        ClipPlayer clip = button.animation;
        // A press previews the opposite colours: on and pressed gives true != true, hence the up
        // set, while off and pressed gives the down set. The toggle below receives isOn instead,
        // so it does not switch until the release.
        bool isLit = isOn != isPressed;
        clip.Clear();
        Ease(button.background, isLit ? button.bgDownID : button.bgUpID);
        Ease(button.image, isLit ? button.imageDownID : button.imageUpID);
        Ease(button.text, isLit ? button.textDownID : button.textUpID);
        if (button is { usesSizeChanging: true, image: { } icon })
        {
            clip.EaseTo(icon.Owner, Placement.ScaleX, isPressed ? PressedScale : 1, button.sizeChangeAnimationSpeed);
            clip.EaseTo(icon.Owner, Placement.ScaleY, isPressed ? PressedScale : 1, button.sizeChangeAnimationSpeed);
        }

        button.imageToggle?.setState(isOn);
        clip.Play();
    }

    public override void ForceEnter()
    {
        BeginEnter();
        button.animation.Finish();
    }

    private void Ease(Graphic? element, string colorID)
    {
        if (element is not null)
        {
            Color color = ColorManager.instance.GetColor(colorID);
            // Opacity scales the alpha from the colour table instead of replacing it: at 0.25, an
            // alpha of 0.8 becomes 0.2.
            button.animation.EaseColorTo(element, color.WithAlpha(color.A * opacity), button.animationSpeed);
        }
    }
}

public sealed class BottomBarUpNormalState(BottomBarButton button) : BottomBarButtonState(button, isOn: false, isPressed: false);

public sealed class BottomBarUpPressedState(BottomBarButton button) : BottomBarButtonState(button, isOn: false, isPressed: true);

public sealed class BottomBarDownNormalState(BottomBarButton button) : BottomBarButtonState(button, isOn: true, isPressed: false);

public sealed class BottomBarDownPressedState(BottomBarButton button) : BottomBarButtonState(button, isOn: true, isPressed: true);

public sealed class BottomBarDisabledState(BottomBarButton button)
    : BottomBarButtonState(button, isOn: false, isPressed: false, opacity: 0.25f);
