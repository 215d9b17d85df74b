namespace Orvalis.UI;

/// <summary>Marks the one container for pieces of interface that come and go.</summary>
public sealed class TemporaryUIParent : Component
{
    public static TemporaryUIParent? instance
    {
        get => field.OrNull();
        private set;
    }

    protected override void OnCreate() => instance = this;
}
