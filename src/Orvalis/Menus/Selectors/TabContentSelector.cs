/*
 * Lays the tabs in a row above a thin line and carries the chosen tab's underline out to the
 * screen's edges. Template builds the strip with two hidden underlines; UpdateChildrenDisplayState
 * decides which of them shows, and UpdateDisplay sizes them to the unsafe margins. The underline
 * inside a tab also comes from AddUnderline, but TabSelectorElement switches it.
 */
namespace Orvalis.Menus;

/// <summary>The strip of tabs along the top of the menu.</summary>
public sealed class TabContentSelector : ContentSelector
{
    public static float Height => UniversalAppMaster.IsIPad() ? 190 : 100;

    /// <summary>Carries the line under the first tab on through the unsafe strip beside it.</summary>
    public required SceneObject leftSafeAreaDisplay { get; init; }

    /// <summary>The same for the last tab.</summary>
    public required SceneObject rightSafeAreaDisplay { get; init; }

    public static SceneObject Template()
    {
        SceneObject strip = LayoutBlocks.Box(null, "Tabs").Sized(height: Height);
        strip.Add(new RowLayout { ExpandsHeight = true, ChildAlignment = Alignment.MiddleCenter });
        strip.Fill("white");
        strip.Box("Line").Free().Owner.AlongBottom(Sizes.Line).Fill(Tone.Line);
        return strip.Add(new TabContentSelector
        {
            instantiationArea = strip,
            elementPrefab = TabSelectorElement.Template,
            leftSafeAreaDisplay = AddUnderline(strip),
            rightSafeAreaDisplay = AddUnderline(strip),
        }).Owner;
    }

    /// <summary>
    /// Shared by the strip and its tabs, so that the lines look alike. It begins hidden, and
    /// ignores the pointer so as not to take a tap from what lies beneath.
    /// </summary>
    public static SceneObject AddUnderline(SceneObject parent)
    {
        SceneObject line = parent.Box("Underline").Free().Owner.AlongBottom(6);
        line.Fill("button_active", new CornerRadii(3, 3, 0, 0)).CatchesPointer = false;
        line.SetActive(false);
        return line;
    }

    public override void UpdateChildrenDisplayState()
    {
        base.UpdateChildrenDisplayState();

        // A tablet's tabs keep to the middle and never reach the strips.
        SelectorElement? chosen = ChildrenEnabled && UniversalAppMaster.IsIPhone() ? ActiveChildElement : null;
        // The null test comes first, so First is not asked of a strip that may be empty.
        leftSafeAreaDisplay.SetActive(chosen is not null && chosen == ElementsInUse.First());
        rightSafeAreaDisplay.SetActive(chosen is not null && chosen == ElementsInUse.Last() && !leftSafeAreaDisplay.IsActive);
    }

    public override void UpdateDisplay(bool animate, bool fromRotation)
    {
        (float left, float right) = (MathF.Floor(SetCanvasBounds.instance.Left()), MathF.Floor(SetCanvasBounds.instance.Right()));
        float height = leftSafeAreaDisplay.Rect.Height;
        // The same floored widths serve as padding and as line widths, so tabs and lines meet: a
        // margin of 47.6 counts as 47 in both.
        Owner.Require<RowLayout>().Padding = new Edges(left, 0, right, 0);
        leftSafeAreaDisplay.Rect.Place(Vector2.Zero, Vector2.Zero, new Vector2(left, height));
        rightSafeAreaDisplay.Rect.Place(Vector2.UnitX, Vector2.Zero, new Vector2(right, height));
    }
}
