/*
 * Builds and runs one cell of a subview grid: a round chip with an icon, and a name below it. A
 * section makes the cell with Template, calls Initialize once, and then calls FitName and Fit each
 * time it lays out the grid. FitName has to come first, since Fit can only lower the size that it
 * left. A press is announced through the event and then launches the subview. ShowPicture chooses
 * the sprites and SetDown shows the one for the current state, so the second follows the first,
 * also when the gender changes.
 */
using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>The button of one subview: its picture over its name. It is lit while that subview is showing.</summary>
public sealed class SubviewButtonWithIcon : Component
{
    private const float Padding = Space.Tight;

    /// <summary>No layer's name takes more, but that of a stranger's may.</summary>
    private const int MostNameLines = 4;

    /// <summary>Around the icon, as a share of the chip.</summary>
    private const float ChipMargin = 0.17f;

    /// <summary>
    /// The parent whose subviews are offered, not the subview of this button, which is the next
    /// field.
    /// </summary>
    private QuickviewJSON activeQuickview = null!;
    private QuickviewJSON subview = null!;
    private int m_subviewIndex;

    /// <summary>
    /// Raised before the launch with the index of this button, so the section can light it and put
    /// out its neighbours.
    /// </summary>
    public event Action<int>? onSubviewButtonPress;

    public required AnimatedButton animatedButton { get; init; }

    public required Text text { get; init; }

    public required ToggleCS iconToggle { get; init; }

    /// <summary>Behind a drawn icon, whose own colour may be too light for the panel. Photographs need none.</summary>
    public required Image Chip { get; init; }

    public static SceneObject Template(float pictureSize)
    {
        SceneObject cell = LayoutBlocks.Box(null, "Subview Button");
        cell.Add(new ColumnLayout
        {
            Padding = new Edges(Space.Hair, Padding),
            Spacing = Space.Hair,
            ChildAlignment = Alignment.MiddleCenter,
        });
        Image chip = cell.Box("Chip").Sized(pictureSize, pictureSize).Fill("info_box_dark_grey", CornerRadii.Full);
        Image picture = chip.Owner.Box("Icon").Rect.Stretch().Owner.Add(new Image { PreservesAspect = true });
        Text name = cell.Text<Text>("Text", TextStyle.Caption with { Wraps = true }, null);
        (name.RichText, name.Overflow) = (false, TextOverflow.Ellipsis);
        AnimatedButton button = cell.MakeButton(label: name).AsSwitch();
        button.onceOnStaysOn = true;
        SubviewButtonWithIcon control = cell.Add(new SubviewButtonWithIcon
        {
            animatedButton = button,
            text = name,
            iconToggle = picture.Owner.Add(
                new ToggleCS { changeColorAndSprite = true, upColorID = "white", downColorID = "white" }),
            Chip = chip,
        });
        button.OnClick(control.UI_ButtonPress);
        return cell;
    }

    /// <summary>
    /// The index counts through all of the parent's subviews, across batches added by scrolling,
    /// because a press launches by it.
    /// </summary>
    public void Initialize(int index, QuickviewJSON parent, QuickviewJSON shown)
    {
        (m_subviewIndex, activeQuickview, subview) = (index, parent, shown);
        // SetDown below reads the sprites, so they have to be loaded by then.
        ShowPicture();
        if (iconToggle.upSprite is null || iconToggle.downSprite is null)
        {
            Log.Error("SubviewBigIconButton - Initialize: Missing thumbnail for " + shown.GetName(localized: false));
        }

        SetDown(index == parent.currentSubviewIndex, force: true);
    }

    public void UI_ButtonPress()
    {
        // The buttons of a view that has been left stay while the next one loads, and while their section closes.
        if (activeQuickview.currentSubviewIndex != m_subviewIndex && IsOnCurrentPath())
        {
            onSubviewButtonPress?.Invoke(m_subviewIndex);
            ViewManager.instance.LaunchSubview(activeQuickview, m_subviewIndex);
        }
    }

    internal void SetDown(bool isDown, bool force = false)
    {
        iconToggle.setState(isDown);
        // A state without a sprite hides the image, and the name remains.
        iconToggle.Owner.Require<Image>().Enabled = (isDown ? iconToggle.downSprite : iconToggle.upSprite) is not null;
        // Only an unlit vector icon gets the chip; a lit button does without it.
        Chip.Enabled = !isDown && iconToggle.upSprite is { IsVector: true };
        animatedButton.ShowState(isDown, force);
    }

    /// <summary>Sets its name in the current language, and tells the largest type up to the user's in which it fits.</summary>
    internal float FitName(float width)
    {
        string? key = subview.fields.nameLink;
        text.Value = LocalizationManager.HasText(key) ? LocalizationManager.Text(key!) : subview.fields.name;
        int size = TextStyle.Caption.Size;
        // Starts from the user's scaled caption size and may go two below the plain caption size
        // to keep to two lines.
        text.FitFontSize(UniversalAppMaster.GetAppSettingScaledFontSize(size), size - 2, width - 2 * Space.Hair, lines: 2);
        return text.FontSize;
    }

    /// <summary>Tells the height that it needs at that width.</summary>
    internal float Fit(float width, float mostNameSize, bool showsPicture)
    {
        float room = width - 2 * Space.Hair;
        // The section passes the smallest size that any name needed, but no less than the caption
        // size. A name that had to go below that keeps its own smaller size.
        text.FontSize = Math.Min(text.FontSize, mostNameSize);
        // A name that still needs more than four lines is cut to that height and ends in an
        // ellipsis.
        float mostHeight = MostNameLines * text.FontSize * Font.LineHeight * text.LineSpacing;
        text.Sized(room, MathF.Ceiling(Math.Min(text.HeightAt(room), mostHeight)));
        Chip.Owner.SetActive(showsPicture);
        // Without its picture, as in a low box, the cell gives up the picture's height and the gap
        // below it.
        float picture = showsPicture ? Chip.Owner.Rect.Height + Space.Hair : 0;
        return Math.Max(Sizes.Pressable, picture + text.Rect.Height + 2 * Padding);
    }

    protected override void OnCreate() => GenderController.instance.genderChangeEvent += ShowPictureOfBody;

    protected override void OnDestroy() => GenderController.instance?.genderChangeEvent -= ShowPictureOfBody;

    private void ShowPictureOfBody(string gender)
    {
        // The subscription starts in OnCreate, before Initialize has set the subview, so an early
        // gender change finds nothing to show.
        if (subview is not null && iconToggle.IsPresent())
        {
            ShowPicture();
            // The sprites may have changed, so the same state is applied again.
            SetDown(iconToggle.getState(), force: true);
        }
    }

    private void ShowPicture()
    {
        (string? up, string? down) = (Setting(ViewSettings.THUMB_UP_STATE_ICON), Setting(ViewSettings.THUMB_DOWN_STATE_ICON));
        // With exactly one thumbnail, or no icon set for either state, both states share the
        // picture that the subview chooses.
        if (subview.GetThumbnailPaths() is [_] || (up ?? down) is null)
        {
            up = down = subview.ChooseThumbnail();
        }

        iconToggle.upSprite = Sprite.Load(ContentPaths.StructureThumb(up));
        iconToggle.downSprite = Sprite.Load(ContentPaths.StructureThumb(down));
        iconToggle.downColorID = Setting(ViewSettings.THUMB_DOWN_STATE_COLOR) ?? "white";
        bool isDrawn = iconToggle.upSprite is { IsVector: true };
        iconToggle.upColorID = Setting(ViewSettings.THUMB_UP_STATE_COLOR) ?? (isDrawn ? "infobox_icons" : "white");
        // A drawn icon is inset to fit the round chip: at 72 units the margin is 12.24 on each
        // side, leaving 47.52. A photograph fills the chip.
        float margin = isDrawn ? ChipMargin * Chip.Owner.Rect.Height : 0;
        iconToggle.Owner.Rect.Stretch(margin, margin, margin, margin);
    }

    /// <summary>
    /// Walks the layers from 0 outwards and stops at the first empty one, which is what ends the
    /// infinite sequence.
    /// </summary>
    private bool IsOnCurrentPath() =>
        Enumerable.InfiniteSequence(0, 1).Select(ViewManager.instance.GetSubviewAtLayer).TakeWhile(view => view is not null)
            .Contains(activeQuickview);

    /// <summary>
    /// Null for an absent key, so that callers can fall back with ??.
    /// </summary>
    private string? Setting(string key) => subview.ContainsSettingField(key) ? subview.GetStringValue(key) : null;
}
