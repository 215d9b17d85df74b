using Orvalis.AR;
using Orvalis.Input;

namespace Orvalis.Overlays;

/// <summary>
/// The table of the lab. To turn the body over it sinks away, circles the body along with the camera, and rises again.
/// </summary>
public sealed class TableObject : ComponentSingleton<TableObject>
{
    /// <summary>How far the table sinks.</summary>
    public const float distance = 0.6f;

    private const float TravelSeconds = 0.5f, TurnSeconds = 1;

    /// <summary>Half way from the back to the tips of the toes, and how far either is from there.</summary>
    private const float Middle = 0.02f, HalfThickness = 0.7f;

    private Routine? rigTurn;

    public SceneObject table { get; private set; } = null!;

    public bool isFlipping { get; private set; }

    public static Vector3 upEuler => Vector3.Zero;

    public static Vector3 downEuler => new(0, 0, 180);

    /// <summary>Its y points up from the supine body, and its z to the head.</summary>
    public static SceneObject Template() => SceneObject.Build(() =>
    {
        Quaternion rig = Rotations.FromEuler(GrossAnatomyLabManager.OrientationOf(isFaceUp: true));
        var owner = new SceneObject("Lab Table")
        {
            Rotation = Rotations.Looking(rig.Turn(-Vector3.UnitX), rig.Turn(Vector3.UnitY)),
            Position = rig.Turn(Vector3.UnitY) * Middle,
        };
        var table = new SceneObject("Table", owner);
        TableModel.Build(table).LocalPosition = -Vector3.UnitY * (HalfThickness + distance);
        table.SetActive(false);
        owner.Add(new TableObject { table = table });
        return owner;
    });

    public bool IsFlipping() => isFlipping;

    public void UpdateVisibility() => table.SetActive(
        GrossAnatomyLabManager.instance is { inGrossAnatomyLabMode: true }
            && ARModeController.instance is not { arModeOn: true });

    /// <summary>For a picture, whatever the mode. None takes the table away.</summary>
    public void Show(bool? isFlippedUp)
    {
        table.SetActive(isFlippedUp is not null);
        Flip(Vector3.Zero, isFlippedUp ?? true);
    }

    /// <summary>At once. Any orientation but zero is given to the camera's rig.</summary>
    public void Flip(Vector3 overrideVector, bool isFlippedUp)
    {
        table.LocalPosition = RestingPlace(isFlippedUp);
        table.LocalEulerAngles = isFlippedUp ? upEuler : downEuler;
        if (overrideVector != Vector3.Zero)
        {
            ObjectInspectionCamera.instance.SetParentRotation(overrideVector);
        }
    }

    public IEnumerator TurnOver(Vector3 targetEuler, bool isFlippedUp)
    {
        isFlipping = true;
        yield return Travel(Vector3.Zero);
        rigTurn = ObjectInspectionCamera.instance.AnimateParentRotation(targetEuler);
        (Vector3 from, Vector3 to) = isFlippedUp ? (downEuler, upEuler) : (upEuler, downEuler);
        yield return Over(TurnSeconds, share => table.LocalEulerAngles = Vector3.Lerp(from, to, share));
        yield return Travel(RestingPlace(isFlippedUp));
        (isFlipping, rigTurn) = (false, null);
        StructureTagManager.instance?.UpdateAllTags();
        StructureTagManager.instance?.DetermineObscuredStructuresWithTags();
    }

    public void AbandonTurn()
    {
        if (rigTurn is not null)
        {
            rigTurn.Stop();
            ARModeController.instance?.StopFlippingBody();
        }

        (isFlipping, rigTurn) = (false, null);
    }

    private static Vector3 RestingPlace(bool isFlippedUp) => Vector3.UnitY * (isFlippedUp ? distance : -distance);

    private static IEnumerator Over(float seconds, Action<float> show)
    {
        for (float time = 0; time < seconds; time += Clock.FrameTime)
        {
            show(time / seconds);
            yield return null;
        }

        show(1);
    }

    private IEnumerator Travel(Vector3 to)
    {
        Vector3 from = table.LocalPosition;
        return Over(TravelSeconds, share => table.LocalPosition = Vector3.Lerp(from, to, share));
    }
}
