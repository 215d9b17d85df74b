namespace Orvalis.UI;

/// <summary>A scrollbar's handle is faint until the pointer comes to its track.</summary>
internal sealed class HandleTint : Component, IPointerEnterHandler, IPointerExitHandler
{
    private static readonly Color Faint = Color.White.WithAlpha(0.5f);

    private readonly Image handle;

    public HandleTint(Image handle) => (this.handle = handle).Tint = Faint;

    public void OnPointerEnter(PointerEvent pointer) => handle.Tint = Color.White;

    public void OnPointerExit(PointerEvent pointer) => handle.Tint = Faint;
}
