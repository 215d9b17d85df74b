/*
 * Builds a tab whose look depends on the device and on whether it is chosen. Template fixes the
 * layout for tablet or phone, InitializeElement loads the node's two icons, and SetDisplayState
 * picks between them and switches the underline. The icons must be loaded before a state is shown,
 * or the fallback icon appears.
 */
namespace Orvalis.Menus;

/// <summary>A tab: an icon, on a tablet its title too, and a line under the chosen one.</summary>
public sealed class TabSelectorElement : ButtonSelectorElement
{
    private const float IconSize = 60;
    private const float LeastWidth = 182;

    /// <summary>Above the tab's middle, on a tablet.</summary>
    private const float IconRise = 20;

    private (Sprite? Up, Sprite? Down) icons;

    public required SceneObject Underline { get; init; }

    public static SceneObject Template()
    {
        bool isTablet = UniversalAppMaster.IsIPad();
        // Centres the icon in the strip, then lifts it on a tablet to leave room for the title:
        // (190 - 60) / 2 - 20 = 45 there, and (100 - 60) / 2 = 20 on a phone.
        float above = (TabContentSelector.Height - IconSize) / 2 - (isTablet ? IconRise : 0);
        SceneObject tab = LayoutBlocks.Box(null, "Tab");
        tab.Add(new ColumnLayout
        {
            Spacing = Space.Small,
            Padding = isTablet ? new Edges(Space.Large, above, Space.Large, 0) : new Edges(0, above, 0, 0),
            ChildAlignment = Alignment.UpperCenter,
        });
        Image icon = tab.Icon<Image>("ellipse", IconSize);
        Text label = tab.Text<Text>("Text", TextStyle.PanelTitle.Centred, "");
        label.Owner.SetActive(isTablet);
        AnimatedButton button = tab.MakeButton(ButtonLook.Bare with { OnInk = Tone.Emphasis }, icon, label).Rounded(0);
        (isTablet ? tab : tab.ShareWidth()).Require<LayoutElement>().MinWidth = isTablet ? LeastWidth : 0;
        return tab.Add(new TabSelectorElement
        {
            m_animatedButton = button,
            m_text = label,
            Underline = TabContentSelector.AddUnderline(tab),
        }).Owner;
    }

    public override void InitializeElement(MenuNode node, ContentSelector selector)
    {
        base.InitializeElement(node, selector);
        icons = (LoadIcon("upIcon", "Up-state"), LoadIcon("downIcon", "Down-state"));
    }

    public override void SetDisplayState(DisplayState state)
    {
        base.SetDisplayState(state);
        Underline.SetActive(state == DisplayState.On);
        // Either icon may be null after a failed load. The tab then shows "ellipse" in that state
        // alone, and the other state keeps its own icon.
        m_animatedButton.image!.Sprite = (state == DisplayState.On ? icons.Down : icons.Up) ?? Icons.Get("ellipse");
    }

    protected override void SendAnalytics() => KestruneAnalyticsWrapper.doEventHit("Main Menu", m_mNode.Name ?? "");

    /// <summary>
    /// A failed load is logged and answered with null, so a bad path does not stop the tab from
    /// being set up.
    /// </summary>
    private Sprite? LoadIcon(string field, string look)
    {
        string path = "Contentful/" + m_mNode.Fields.Member(field).Text();
        Sprite? icon = Sprite.Load(path);
        if (icon is null)
        {
            Log.Error($"{look} icon \"{path}\" for tab {m_mNode.TitleKey} not found");
        }

        return icon;
    }
}
