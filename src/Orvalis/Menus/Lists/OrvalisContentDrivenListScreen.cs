namespace Orvalis.Menus;

/// <summary>The usual list screen: all of a phone's screen, and on a tablet a window sized by its rows.</summary>
public class OrvalisContentDrivenListScreen : ContentDrivenListScreen
{
    public override void DetermineWindowSize()
    {
        if (UniversalAppMaster.IsIPad())
        {
            Float(WantedHeight);
        }
        else
        {
            FillScreen();
        }
    }

    private float WantedHeight()
    {
        if (m_maximumElements <= 0 || elements.Count == 0)
        {
            return parentScreen is null ? float.PositiveInfinity : 0;
        }

        // The list asks for no height of its own.
        float frame = windowObj.Rect.PreferredSize(Axis.Vertical);
        return frame + Math.Max(minimumScrollHeight, m_maximumElements * Sizes.RowHeight);
    }
}
