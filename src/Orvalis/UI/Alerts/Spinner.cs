namespace Orvalis.UI;

/// <summary>Shows or hides the busy sign that it sits on. It starts hidden.</summary>
public sealed class Spinner : ComponentSingleton<Spinner>
{
    public void SpinnerOn(bool isOn) => Owner.SetActive(isOn);

    protected override void OnFirstFrame() => SpinnerOn(false);
}
