namespace Orvalis.UI;

/// <summary>Keeps a thin element at least one pixel wide and high, so that it does not vanish in a small window.</summary>
[Promised]
public sealed class SinglePixelScaler : Component
{
    public void UpdateFromRotation(bool isLandscape)
    {
        CanvasRect rect = Owner.Rect;
        rect.Size = Vector2.Max(rect.Size, new Vector2(1 / (rect.Canvas?.ScaleFactor ?? 1)));
    }

    protected override void OnFirstFrame()
    {
        if (Owner.Get<CanvasRect>()?.Canvas is null)
        {
            Log.Error($"SinglePixelScaler on {Owner.Name} must sit on an object with a rectangle under a canvas.");
            Destroy();
            return;
        }

        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        UpdateFromRotation(OrientationManager.IsLandscape);
    }

    protected override void OnDestroy() => OrientationManager.Instance?.onOrientationChange -= UpdateFromRotation;
}
