/*
 * Shows where the middle of the screen meets a found surface. Build makes two guide squares under
 * the given parent, both hidden at first. Aim then casts a ray from the screen's centre at the
 * given plane, sets SquareState and shows at most one of the squares. Callers read the state and
 * the found square's position from that last Aim.
 */
namespace Orvalis.AR;

/// <summary>
/// The square in the middle of the screen: closed where it lies on a surface, mere corners while it finds none.
/// </summary>
public sealed class KestruneARFocusSquare : Component
{
    private const float maxRayDistance = 30, findingSquareDist = 0.5f, FoundSide = 0.8f, FindingSide = 0.07f;

    public enum FocusState
    {
        Initializing,
        Finding,
        Found,
    }

    public static Vector2 ScreenCentre => new(Screen.Width / 2, Screen.Height / 2);

    public required SceneObject findingSquare { get; init; }

    public required SceneObject foundSquare { get; init; }

    /// <summary>
    /// Stays Initializing until the first Aim, which sets Finding or Found.
    /// </summary>
    public FocusState SquareState { get; private set; }

    public static KestruneARFocusSquare Build(SceneObject parent)
    {
        var square = new KestruneARFocusSquare
        {
            findingSquare = parent.AddGuide("Finding Square", Frame(FindingSide, arm: 0.28f), GuideShapes.Accent).Owner,
            foundSquare = parent.AddGuide("Found Square", Frame(FoundSide, arm: 0.5f), GuideShapes.Accent).Owner,
        };
        var inside = new Rect(-FoundSide / 2, -FoundSide / 2, FoundSide, FoundSide);
        square.foundSquare.AddGuide("Inside", GuideShapes.Tiles([inside]), GuideShapes.Accent.WithAlpha(0.45f));
        square.ActivateScanning(false);
        return parent.Add(square);
    }

    public bool IsTargetingFoundPlane() => SquareState == FocusState.Found;

    /// <summary>
    /// This is the last point that was hit. It keeps its value while later aims miss, so check
    /// IsTargetingFoundPlane first.
    /// </summary>
    public Vector3 GetFocusSquarePosition() => foundSquare.Position;

    /// <summary>While it is on, <see cref="Aim"/> shows the square that fits.</summary>
    public void ActivateScanning(bool newValue)
    {
        // Either value can only hide a square here, since true merely keeps what is already
        // active. Showing one is left to Aim, which knows which of them fits.
        findingSquare.SetActive(newValue && findingSquare.IsActive);
        foundSquare.SetActive(newValue && foundSquare.IsActive);
    }

    public void Aim(Camera camera, KestruneTrackedPlaneVisualizer? plane)
    {
        // Without a plane there is no hit, so the state becomes Finding.
        Vector3? hit = plane?.Hit(camera.ScreenPointToRay(ScreenCentre), maxRayDistance);
        SquareState = hit is null ? FocusState.Finding : FocusState.Found;
        foundSquare.SetActive(hit is not null);
        // With the camera level or pointing upwards neither square is shown unless the ray hits.
        findingSquare.SetActive(hit is null && camera.Owner.Forward.Y < 0);
        if (hit is { } point)
        {
            foundSquare.Position = point;
        }
        else if (findingSquare.IsActive)
        {
            findingSquare.Position = camera.ScreenToWorldPoint(new Vector3(ScreenCentre, findingSquareDist));
            // Only the camera's turn about the vertical axis is taken over, so the square stays
            // level however the camera is tilted.
            findingSquare.Rotation = Rotations.FromEuler(0, camera.Owner.EulerAngles.Y, 0);
        }
    }

    /// <param name="arm">The share of a side that each corner draws.</param>
    private static Mesh Frame(float side, float arm)
    {
        // Each corner gets two thin tiles, one along each side. With side 0.8 and arm 0.5, the
        // corner (1, 1) starts at 0.4 and its long tile ends at 0, where it meets the neighbour's:
        // a closed frame. With arm 0.28 the middle 44 percent of each side stays open.
        Vector2[] corners = [new(-1, -1), new(1, -1), new(1, 1), new(-1, 1)], arms = [new(arm, 0.07f), new(0.07f, arm)];
        return GuideShapes.Tiles(
        [
            .. from corner in corners
               from size in arms
               let outer = corner * side / 2
               let inner = outer - corner * size * side
               select Rect.Between(Vector2.Min(outer, inner), Vector2.Max(outer, inner)),
        ]);
    }
}
