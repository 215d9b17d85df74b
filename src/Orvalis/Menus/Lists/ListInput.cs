namespace Orvalis.Menus;

/// <summary>Gives keys and presses to the list screen in front, once it has arrived, and to no other.</summary>
public sealed class ListInput(ContentDrivenListScreen screen) : Component
{
    protected override void OnCreate()
    {
        // A control behind the veil that kept the focus would go on taking Space and typed text.
        Focus.Clear();
        Owner.Add(new ListKeys(
            [screen.windowObj], screen.scrollView, () => screen.manager?.FrontScreen == screen && !screen.IsSliding));
    }

    // While a screen slides in, the second half of a double click on whatever opened it could hit a row or the veil.
    protected override void OnAfterUpdate()
    {
        ContentDrivenListScreen? front = screen.manager?.FrontScreen;
        Owner.GetOrAdd<CanvasGroup>().Interactable = !screen.IsClosing && front is { IsSliding: false };
        screen.windowObj.GetOrAdd<CanvasGroup>().Interactable = front == screen;
    }
}
