namespace Orvalis.InfoPanel;

/// <summary>
/// What a feature has to say about the room that is left to the body. Its set-up adds one and fills in what concerns it; each answer
/// is asked for anew in every frame.
/// </summary>
public sealed class RoomClaim
{
    private static readonly List<RoomClaim> All = [];

    static RoomClaim() => World.Cleared += All.Clear;

    /// <summary>What an open panel takes at the window's left edge, in canvas units.</summary>
    public Func<float> LeftPanel { get; init; } = () => 0;

    /// <summary>The handle by which that panel is pulled out, in pixels. It lies over the scene.</summary>
    public Func<Rect?> LeftHandle { get; init; } = () => null;

    /// <summary>Another button that lies over the scene.</summary>
    public Func<Rect?> Button { get; init; } = () => null;

    /// <summary>A card that lies over the scene, in pixels.</summary>
    public Func<Rect?> Card { get; init; } = () => null;

    /// <summary>The height in canvas units of what waits folded at the lower edge of an upright phone, where a long text must not cover it.</summary>
    public Func<float> FoldedCard { get; init; } = () => 0;

    /// <summary>The one thing that the view shows, which must not stand with a corner behind the info box.</summary>
    public Func<SceneObject?> Exhibit { get; init; } = () => null;

    /// <summary>The scene is still moving to where it will stand.</summary>
    public Func<bool> IsArranging { get; init; } = () => false;

    /// <summary>The height in canvas units that the info box is going to need: the body keeps clear of it from the start.</summary>
    public Func<float> ComingBoxHeight { get; init; } = () => 0;

    /// <summary>The info box holds the tools that are in use, so that all of its height counts.</summary>
    public Func<bool> HasToolsInBox { get; init; } = () => false;

    /// <summary>What the user is asked to find. For each task the view is framed anew.</summary>
    public Func<object?> Task { get; init; } = () => null;

    /// <summary>What is selected without being a structure.</summary>
    public Func<object?> Spot { get; init; } = () => null;

    /// <summary>Around that, in the world, for whoever has not tapped it. It is asked for only when something changes.</summary>
    public Func<Bounds?> SpotBounds { get; init; } = () => null;

    /// <summary>A picture is being taken, which is cut from the middle of the window.</summary>
    public Func<bool> NeedsMiddle { get; init; } = () => false;

    public static void Add(RoomClaim claim) => All.Add(claim);

    internal static float Most(Func<RoomClaim, Func<float>> part) => All.Count == 0 ? 0 : All.Max(claim => part(claim)());

    internal static bool Any(Func<RoomClaim, Func<bool>> part) => All.Exists(claim => part(claim)());

    internal static IEnumerable<Rect> Each(Func<RoomClaim, Func<Rect?>> part) => All.Select(claim => part(claim)()).OfType<Rect>();

    /// <summary>The first that is not absent.</summary>
    internal static T? First<T>(Func<RoomClaim, Func<T?>> part) => All.Select(claim => part(claim)()).FirstOrDefault(said => said is not null);
}
