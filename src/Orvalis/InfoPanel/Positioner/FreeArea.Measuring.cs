using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

// Asks the panels what they take, or are about to take.
public readonly partial record struct FreeArea
{
    /// <summary>Of the box beside an exhibit while a piece is selected, in canvas units.</summary>
    public const float UsualBoxHeight = 540;

    /// <summary>What a card in the upper half of an upright phone takes, with a label under it.</summary>
    private const float CardAndLabelHeight = 760;

    private static float RestingHeight => InfoBox.instance?.RestingHeight ?? 0;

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
        bool isOnPhone = UniversalAppMaster.IsIPhone();
        Rect? anyCard = RoomClaim.First(claim => claim.Card), card = isOnPhone ? anyCard : null;
        Vector2 corner = new Vector2(InfoBox.Width, BoxHeightAtExhibit(card)) * scale;

        // Above a scan there is no height to spare for a box that may grow.
        bool isAboveScan = card is { } taken && taken.Center.Y < Screen.Height / 2f && taken.Max.Y > Screen.Height - corner.Y;
        return new FreeArea(between, isBoxInTheWay ? Rect.Between(Screen.Size - reach, Screen.Size) : null, card)
        {
            IsOnPhone = isOnPhone,
            Note = isOnPhone ? null : anyCard,
            Corner = hasCorner && !isAboveScan ? corner : null,
            Navigation = NavigationAtFullWidth,
            Buttons = ButtonsIn(between),
        };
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

    // As it is with a selection, so that the exhibit does not move at every click; tools and an open text make it taller still.
    private static float BoxHeightAtExhibit(Rect? card) =>
        InfoBox.LiesOverBody && card?.Center.Y > Screen.Height / 2f ? CardAndLabelHeight
        : RoomClaim.Any(claim => claim.HasToolsInBox) || MainButtonsControl.instance?.IsTextOpen == true ? MathF.Max(UsualBoxHeight, RestingHeight)
        : UsualBoxHeight;
}
