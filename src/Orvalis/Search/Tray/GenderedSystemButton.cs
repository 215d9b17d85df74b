using Orvalis.Anatomy;

namespace Orvalis.Search;

/// <summary>A system button whose icon shows the sex of the body.</summary>
public sealed class GenderedSystemButton : SystemButton
{
    public void UpdateIconsForGender(string gender) =>
        mainImage.Sprite = partialImage.Sprite = SystemIcons.ForSystem(system, gender);

    public override void UpdateState()
    {
        UpdateIconsForGender(GenderController.instance.m_gender);
        base.UpdateState();
    }
}
