using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

// Asks the panels what they take, or are about to take.
public readonly partial record struct FreeArea
{
    /// <summary>Of the box beside an exhibit while a piece is selected, in canvas units.</summary>
    public const float UsualBoxHeight = 540;

    /// <summary>Of the window. A narrower strip beside a card would not hold the body.</summary>
    private const float LeastShareBesideCard = 0.2f;

    /// <summary>What a card in the upper half of an upright phone takes, with a label under it.</summary>
    private const float CardAndLabelHeight = 760;

    private static float RestingHeight => InfoBox.instance?.RestingHeight ?? 0;

    private static Rect? Card => RoomClaim.First(claim => claim.Card);

    /// <summary>As it will be when all slides are over. Hidden bars count on, so that the body stands still while they go and come.</summary>
    public static FreeArea Measure(InfoBoxPositioner box)
    {
        Rect viewport = ObjectInspectionCamera.instance.mainCamera.Viewport;
        float scale = ScalingManager.ScaleFactor;
        float left = RoomClaim.Most(claim => claim.LeftPanel);
        float splitPanel = viewport.X * Screen.Width;
        var between = Rect.Between(
            new Vector2(MathF.Max(left * scale, splitPanel), InfoBoxMargins.Bottom * scale),
            Screen.Size - new Vector2(InfoBoxMargins.Right, InfoBoxMargins.Top) * scale);

        // Beside a panel that splits the window, the strip that the box leaves would be too narrow.
        bool isOpen = box.currentState is InfoBoxPositionerOpenedState, isBoxInTheWay = isOpen && splitPanel == 0;
        float height = MathF.Max(RoomClaim.Most(claim => claim.ComingBoxHeight), RestingHeight);
        Vector2 reach = new Vector2(InfoBox.Width - box.RestingX, InfoBoxMargins.Top + height) * scale;
        bool hasCorner = isOpen && (splitPanel > 0 || InfoBox.LiesOverBody) && RoomClaim.First(claim => claim.Exhibit) is not null;
        var area = new FreeArea(between, isBoxInTheWay ? Rect.Between(Screen.Size - reach, Screen.Size) : null)
        {
            IsOnPhone = UniversalAppMaster.IsIPhone(),
            Corner = hasCorner ? new Vector2(InfoBox.Width, BoxHeightAtExhibit()) * scale : null,
            Navigation = NavigationAtFullWidth,
            Buttons = ButtonsIn(between),
        };
        return area with { BesideCard = RoomBesideCard(area) };
    }

    public static float EndOfLeftHandle => RoomClaim.First(claim => claim.LeftHandle)?.Max.X ?? 0;

    private static Rect? NavigationAtFullWidth => InfoBoxPositioner.PhoneNavigation?.Owner.Rect.ScreenRect is { } bar
        ? bar with { Width = PhoneViewNavigationController.m_largeWidth * ScalingManager.ScaleFactor }
        : null;

    // The handle slides in and out with the tray.
    private static Rect[] ButtonsIn(Rect between) =>
    [
        .. NavigationAtFullWidth is { } bar ? [bar] : Array.Empty<Rect>(),
        .. RoomClaim.Each(claim => claim.LeftHandle).Select(handle => handle with { X = between.X }),
        .. RoomClaim.Each(claim => claim.Button),
    ];

    // As it is with a selection, so that the exhibit does not move at every click; tools make it taller still.
    private static float BoxHeightAtExhibit() =>
        InfoBox.LiesOverBody && Card?.Center.Y > Screen.Height / 2f ? CardAndLabelHeight
        : RoomClaim.Any(claim => claim.HasToolsInBox) ? MathF.Max(UsualBoxHeight, RestingHeight)
        : UsualBoxHeight;

    // The larger of the strips that a card leaves: at its left or right, on an upright phone below or above it.
    private static Rect? RoomBesideCard(FreeArea area)
    {
        if (!area.IsOnPhone || Card is not { } card)
        {
            return null;
        }

        int side = InfoBox.LiesOverBody ? 1 : 0;
        (Rect all, Rect room) = (area.Between, area.Rect);
        float start = side == 0 ? MathF.Max(room.X, EndOfLeftHandle) : room.Y;
        float before = card.Min[side] - start, after = room.Max[side] - card.Max[side];
        return MathF.Max(before, after) < LeastShareBesideCard * all.Size[side] ? null
            : before >= after ? Rect.Between(all.Min.WithElement(side, start), all.Max.WithElement(side, card.Min[side]))
            : Rect.Between(all.Min.WithElement(side, card.Max[side]), all.Max);
    }
}
