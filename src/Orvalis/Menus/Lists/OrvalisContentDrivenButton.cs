namespace Orvalis.Menus;

/// <summary>A list's button that grows by the unsafe strip at the bottom of a phone.</summary>
public sealed class OrvalisContentDrivenButton : ContentDrivenButton
{
    public override void UpdateButton()
    {
        Owner.Sized(height: Sizes.PopupButtonHeight + (UniversalAppMaster.IsIPhone() ? SetCanvasBounds.instance.Bottom() : 0));
        base.UpdateButton();
    }
}
