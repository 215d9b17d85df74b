namespace Orvalis.Accounts;

/// <summary>The pulsing border round the window while items are synchronised or exported.</summary>
[Placeholder]
public sealed class BorderIndicator : ComponentSingleton<BorderIndicator>
{
    public bool IsShowing() => false;

    public void SetText(string text) { }

    public void ShowBorderIndicator() { }

    public void HideBorderIndicator() { }
}
