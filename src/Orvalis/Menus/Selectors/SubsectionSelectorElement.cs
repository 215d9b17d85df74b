/*
 * Builds a rounded, one-line text button for a subsection and supplies the analytics event that
 * names its parent menu.
 */
namespace Orvalis.Menus;

/// <summary>A chip in the strip of subsections.</summary>
public sealed class SubsectionSelectorElement : ButtonSelectorElement
{
    public const float Height = 78;

    public static SceneObject Template()
    {
        var style = new TextStyle(UniversalAppMaster.IsIPad() ? 32 : 30) { Wraps = false, Alignment = Alignment.MiddleCenter };
        AnimatedButton chip = ButtonBlocks.TextButton(null, "Subsection", "", style: style).Rounded(CornerRadii.Full);
        chip.Sized(height: Height);
        return chip.Owner.Add(new SubsectionSelectorElement { m_animatedButton = chip, m_text = chip.text! }).Owner;
    }

    /// <summary>
    /// "Unknown" is used only when there is no parent. A parent whose TitleKey is "lab" reports
    /// "lab Menu", and a null Name is sent as empty text.
    /// </summary>
    protected override void SendAnalytics() =>
        KestruneAnalyticsWrapper.doEventHit((m_mNode.Parent?.TitleKey ?? "Unknown") + " Menu", m_mNode.Name ?? "");
}
