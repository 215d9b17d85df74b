namespace Orvalis.Menus;

/// <summary>
/// Fetches a cell's picture, and lets go of it while the cell is scrolled far away or its screen stays closed:
/// a long list would otherwise come to hold hundreds of megabytes.
/// </summary>
internal sealed class CellPicture(AssetContainerContentElement cell) : Component
{
    /// <summary>In windows from the window's edge. A menu that slides out goes no further than one.</summary>
    private const float FarAway = 1.25f;

    private const float ComingNear = 0.75f;
    private const int FramesBetweenLooks = 4;

    private Action<Action?, Action<Sprite>?>? getThumbnail;
    private int requests;
    private bool isDropped;

    /// <summary>Only the answer to the latest request counts, and none once the cell has gone.</summary>
    public void Load(Action<Action?, Action<Sprite>?> source)
    {
        (getThumbnail, isDropped) = (source, false);
        int request = ++requests;
        AssetContainerContentElement? Asker() => IsDestroyed || request != requests ? null : cell;
        source(() => Asker()?.loadingSpinner?.SetActive(true), picture => Asker()?.SetPicture(picture));
    }

    protected override void OnUpdate()
    {
        if (getThumbnail is null || Clock.FrameCount % FramesBetweenLooks != 0)
        {
            return;
        }

        Vector2 beyond = Vector2.Abs(Owner.Rect.ScreenRect.Center / Screen.Size - new Vector2(0.5f)) - new Vector2(0.5f);
        float distance = MathF.Max(beyond.X, beyond.Y);
        if (isDropped && distance < ComingNear)
        {
            Load(getThumbnail);
        }
        else if (!isDropped && distance > FarAway)
        {
            Drop();
        }
    }

    protected override void OnCreate() => Housekeeping.Tidying += DropIfClosed;

    protected override void OnDestroy() => Housekeeping.Tidying -= DropIfClosed;

    private void DropIfClosed()
    {
        if (!IsRunning)
        {
            Drop();
        }
    }

    private void Drop()
    {
        (isDropped, requests) = (true, requests + 1);
        cell.SetPicture(null);
    }
}
