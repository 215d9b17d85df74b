/*
 * Moves a round hint showing the sheet icon along a circle of radius 100 about the middle of the
 * screen, one turn every two seconds. Open hands Template to the AR button, which puts the hint on
 * its canvas, unless an instance already exists.
 */
namespace Orvalis.AR;

/// <summary>A picture of the sheet that circles the middle of the screen while no surface has been found.</summary>
public sealed class ARScanningImage : ComponentSingleton<ARScanningImage>
{
    private const float targetDistance = 100, totalTime = 2;

    private float currentTime;

    public static void Open()
    {
        if (instance is null)
        {
            ARButton.instance.AddBehind(Template);
        }
    }

    protected override void OnUpdate()
    {
        // The angle follows from summed frame times: at 0 s the offset is (0, 100), where Template
        // places the hint, and at 0.5 s it is (100, 0), so it runs clockwise.
        currentTime += Clock.FrameTime;
        (float sine, float cosine) = float.SinCosPi(2 * currentTime / totalTime);
        Owner.Rect.AnchoredPosition = targetDistance * new Vector2(sine, cosine);
    }

    private static SceneObject Template()
    {
        float side = UniversalAppMaster.IsIPad() ? 180 : 140;
        SceneObject hint = LayoutBlocks.Row(null, "Scanning Hint", alignment: Alignment.MiddleCenter);
        hint.Rect.Place(new Vector2(0.5f), new Vector2(0, targetDistance), new Vector2(side));
        hint.Fill("popup_fade_bg", side / 2);
        hint.Icon("ar_sheet", 0.62f * side, "white");
        hint.Add(new CanvasGroup { BlocksPointer = false });
        return hint.Add<ARScanningImage>().Owner;
    }
}
