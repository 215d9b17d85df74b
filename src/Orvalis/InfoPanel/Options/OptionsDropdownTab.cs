using Orvalis.Anatomy;
using Orvalis.Drawing;

namespace Orvalis.InfoPanel;

/// <summary>The tab that opens the options for selecting the others.</summary>
public sealed class OptionsDropdownTab : InfoBoxSection<OptionsDropdownTab>
{
    private const float Height = Sizes.Pressable + Sizes.Line;

    public required AnimatedButton button { get; init; }

    public required SceneObject Row { get; init; }

    /// <summary>Whether it holds the options open.</summary>
    public bool isPressed { get; private set; }

    public override HeightRank Rank => HeightRank.Options;

    /// <summary>The options must be able to open.</summary>
    public override float LeastHeight => IsOn() ? Height + SectionBlocks.SlimHeight : 0;

    protected override bool FollowsLanguage => true;

    public static SceneObject Template()
    {
        SceneObject section = SectionBlocks.Section(Height);
        SceneObject row = section.CellRow(Height);
        AnimatedButton button = row.Cell("Options Tab", "label_selection_options", "caret_down").AsSwitch()
            .Looks(ButtonLook.Special with { OnFill = Tone.Header, OnInk = Tone.Ink });
        button.OnClick(section.Add(new OptionsDropdownTab { button = button, Row = row }).ButtonPressed);
        return section;
    }

    /// <summary>The options hold while the tab shows, and also while it has only made way for lack of room.</summary>
    public bool IsActive() => Owner.Rect.Height > 0 || IsOffered();

    public override void DetermineActiveState(bool force = false)
    {
        if (!IsOffered())
        {
            SetToClose(force);
            OptionsDropdownControl.instance?.Close(force);
        }

        SetOn(IsOffered(), force);
        NameLimits();
    }

    public void ButtonPressed()
    {
        KestruneAnalyticsWrapper.doEventHit("Content Box", "Selection options");
        SetPressed(!isPressed);
        if (isPressed)
        {
            OptionsDropdownControl.instance?.Open();
            InfoBoxPositioner.instance?.BringBack();
        }
        else
        {
            OptionsDropdownControl.instance?.CloseFromButton();
        }
    }

    public void SetToClose(bool force = false)
    {
        button.TurnOff(force);
        SetPressed(false);
    }

    private static bool IsOffered() =>
        SelectionFunctions.instance is { LastSelectedObject: not null, SelectedObjects.Count: > 0 }
        && ViewSettings.IsFeatureOn(ViewSettings.SELECT_OTHERS_OPTION_TAB) && DrawManager.Instance.IsOff();

    private void SetPressed(bool pressed)
    {
        isPressed = pressed;
        button.image!.Owner.LocalRotation = Rotations.FromEuler(0, 0, pressed ? 180 : 0);
        NameLimits();
    }

    // They hold while the options are folded too, and nothing else would tell why "select others" leaves some out.
    private void NameLimits()
    {
        IEnumerable<string> limits = isPressed ? [] : OptionsDropdownControl.instance?.LimitsInForce ?? [];
        button.text!.Value = string.Join(" · ", limits.DefaultIfEmpty("label_selection_options").Select(LocalizationManager.Text));
    }
}
