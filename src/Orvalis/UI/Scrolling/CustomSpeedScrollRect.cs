namespace Orvalis.UI;

/// <summary>An elastic scroll view. As a sideways strip it follows the finger one to one, also past its ends.</summary>
public class CustomSpeedScrollRect : ScrollView
{
    protected override void OnFirstFrame()
    {
        Movement = ScrollMovement.Elastic;
        base.OnFirstFrame();
    }

    protected override void DragContent(Vector2 step)
    {
        if (Horizontal && !Vertical)
        {
            Content.AnchoredPosition += step with { Y = 0 };
        }
        else
        {
            base.DragContent(step);
        }
    }
}
