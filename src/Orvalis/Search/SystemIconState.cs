namespace Orvalis.Search;

/// <summary>One look of a <see cref="SystemIconButton"/>.</summary>
/// <param name="isLit">A pressed button shows what the click will make of it.</param>
public abstract class SystemIconState(SystemIconButton owner, bool isLit, bool isPressed) : State
{
    protected const float Seconds = 0.25f;

    private const float PressedScale = 0.8f, LitPlate = 0.625f, DimPlate = 0.25f;

    /// <summary>Below 1 the button cannot be pressed.</summary>
    protected virtual float Opacity => 1;

    protected virtual float LabelOpacity => Opacity == 1 ? 1 : 0.45f;

    /// <summary>What it becomes when a finger comes down on it.</summary>
    public virtual SystemIconState Pressed() => this;

    /// <summary>What it becomes when the finger leaves without a click.</summary>
    public virtual SystemIconState Released() => this;

    public override void BeginEnter()
    {
        Prepare();
        owner.animation.Play();
    }

    public override void ForceEnter()
    {
        Prepare();
        owner.animation.Finish();
    }

    protected virtual void AddCurves(ClipPlayer clip) { }

    protected void EaseScale(ClipPlayer clip, Image image)
    {
        clip.EaseTo(image.Owner, Placement.ScaleX, isPressed ? PressedScale : 1, Seconds);
        clip.EaseTo(image.Owner, Placement.ScaleY, isPressed ? PressedScale : 1, Seconds);
    }

    private void Prepare()
    {
        owner.button.Interactable = Opacity == 1;
        owner.label?.Tint = Color.White.WithAlpha(LabelOpacity);
        ClipPlayer clip = owner.animation;
        clip.Clear();
        Color ink = ColorManager.instance.GetColor(isLit ? SystemIconButton.onColorID : owner.offColorID);
        clip.EaseColorTo(owner.mainImage, ink.WithAlpha(ink.A * Opacity), Seconds);
        clip.EaseTo(owner.overlayImage, CanvasProperties.Alpha, isLit ? LitPlate : Math.Min(DimPlate, Opacity), Seconds);
        EaseScale(clip, owner.mainImage);
        EaseScale(clip, owner.overlayImage);
        AddCurves(clip);
    }
}
