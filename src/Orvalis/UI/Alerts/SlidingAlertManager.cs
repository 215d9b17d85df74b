namespace Orvalis.UI;

/// <summary>Slides short messages in and out.</summary>
[Placeholder]
public sealed class SlidingAlertManager : ComponentSingleton<SlidingAlertManager>
{
    public IEnumerator GenericAlertFromBottomRight(
        string textID, string colorID, string icon, float duration, bool canExistAboveMenus, bool preventTapFromHiding, bool forceToBottom)
    {
        yield break;
    }
}
