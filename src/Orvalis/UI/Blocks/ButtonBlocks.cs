namespace Orvalis.UI;

/// <summary>The building blocks that can be pressed. Each gives a push button; <see cref="AsSwitch"/> makes it stay on.</summary>
public static class ButtonBlocks
{
    /// <summary>An icon over its label, as in the tool bar. It grows for a long label where there is room.</summary>
    public static AnimatedButton ToolButton(this SceneObject? parent, string name, string icon, string textID,
        ButtonLook? look = null)
    {
        SceneObject button = parent.Box(name);
        button.Add(new ColumnLayout
        {
            Spacing = Space.Hair,
            Padding = new Edges(Space.Hair),
            ChildAlignment = Alignment.MiddleCenter,
        });
        Image picture = button.Icon<Image>(icon, Sizes.Icon);
        Text label = button.Text<Text>("Text", TextStyle.Caption, textID);
        label.Owner.GetOrAdd<LayoutElement>().MinHeight = TextStyle.Caption.Size * Font.LineHeight;
        return button.MakeButton(look, picture, label);
    }

    /// <summary>An icon alone, in a square large enough for a finger.</summary>
    public static AnimatedButton IconButton(this SceneObject? parent, string name, string icon, float iconSize = Sizes.Icon,
        ButtonLook? look = null)
    {
        float side = Math.Max(Sizes.Pressable, iconSize + Space.Large);
        SceneObject button = parent.Row(name, alignment: Alignment.MiddleCenter).Sized(side, side);
        return button.MakeButton(look, button.Icon<Image>(icon, iconSize));
    }

    /// <summary>A label, with an icon before it if one is named. Without a key the code sets the words.</summary>
    public static AnimatedButton TextButton(this SceneObject? parent, string name, string? textID, string? icon = null,
        ButtonLook? look = null, TextStyle? style = null, Alignment alignment = Alignment.MiddleCenter)
    {
        SceneObject button = parent.Row(name, Space.Small, new Edges(Space.Medium, Space.Tight), alignment);
        Image? picture = icon is null ? null : button.Icon<Image>(icon, Sizes.SmallIcon);
        return button.MakeButton(look, picture, button.Text<Text>("Text", style ?? TextStyle.Row.OneLine, textID));
    }

    /// <summary>
    /// Makes any object a button, with a background of its own. Icon and label must be plain ones, without a tone.
    /// </summary>
    public static AnimatedButton MakeButton(this SceneObject target, ButtonLook? look = null, Image? icon = null,
        Text? label = null) =>
        target.MakeButton<AnimatedButton>(look, icon, label);

    /// <inheritdoc cref="MakeButton"/>
    public static T MakeButton<T>(this SceneObject target, ButtonLook? look = null, Image? icon = null, Text? label = null)
        where T : AnimatedButton, new()
    {
        LayoutElement element = target.GetOrAdd<LayoutElement>();
        element.MinHeight = Math.Max(element.MinHeight, Sizes.Pressable);
        Image background = target.Add(new Image { Radii = Sizes.ButtonRadius });
        target.GetOrAdd<Button>().Colors = ColorBlock.Untinted;
        target.Add<HoverTint>();
        target.Add<FocusRing>();
        return target.Add(
            new T { background = background, image = icon, text = label, usesDownState = false },
            button => button.Looks(look ?? ButtonLook.Plain));
    }

    /// <summary>Gives a button a look, in place of the one it had.</summary>
    public static T Looks<T>(this T button, ButtonLook look)
        where T : AnimatedButton
    {
        Themed.Follow(button, theme => look.Dress(button, theme));
        return button;
    }

    /// <summary>A click turns it on and the next one off.</summary>
    public static T AsSwitch<T>(this T button)
        where T : AnimatedButton
    {
        button.usesDownState = true;
        return button;
    }

    /// <summary>0 for a button that fills a cell or a row: only while it is on, its corners are round as those of all others.</summary>
    public static T Rounded<T>(this T button, CornerRadii radii)
        where T : AnimatedButton
    {
        button.background?.Radii = radii;
        button.RadiiWhileOn = radii == default ? Sizes.ButtonRadius : null;
        return button;
    }

    /// <summary>Disables it or enables it. One that can be used already stays as it is: on, off or under a finger.</summary>
    public static void Offer(this AnimatedButton button, bool isAvailable, bool force = false)
    {
        if (!isAvailable)
        {
            button.Disable(force);
        }
        else if (!button.IsActive())
        {
            button.TurnOff(force);
        }
    }

    /// <summary>Leaves alone a switch that is disabled, or right already and perhaps under a finger.</summary>
    public static void ShowState(this AnimatedButton toggle, bool isOn, bool force = false)
    {
        if (!toggle.IsActive() || toggle.IsOn() == isOn)
        {
            return;
        }

        if (isOn)
        {
            toggle.TurnOn(force);
        }
        else
        {
            toggle.TurnOff(force);
        }
    }

    public static T OnClick<T>(this T button, Action listener)
        where T : AnimatedButton
    {
        button.button.Clicked += listener;
        return button;
    }
}
