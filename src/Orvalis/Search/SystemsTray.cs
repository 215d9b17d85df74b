namespace Orvalis.Search;

/// <summary>The tray that switches body systems on and off.</summary>
[Placeholder]
public sealed class SystemsTray
{
    public static SystemsTray instance { get; } = new();

    public float GetSystemTrayCurrentRightEdgePosition() => 0;

    public float GetSystemTrayRightmostEdgePosition() => 0;

    public void Close() { }

    public void DetermineActiveState() { }

    public IEnumerator WaitForCameraToUpdateButtons()
    {
        yield break;
    }

    public void UpdateFromRotation(bool isLandscape) { }

    public void MoveOffScreen(bool showARButton) { }

    public void MoveOnScreen() { }
}
