namespace Orvalis.Accounts;

/// <summary>The views, drawings and notes that the user has saved.</summary>
[Placeholder]
public sealed class ShareableContentManager
{
    public static ShareableContentManager instance { get; } = new();

    public event Action? onBeginScreenshot { add { } remove { } }

    public event Action? onEndScreenshot { add { } remove { } }
}
