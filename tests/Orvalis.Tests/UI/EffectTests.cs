using Stage.Animation;

namespace Orvalis.Tests.UI;

public sealed class EffectTests : InterfaceTest
{
    [Theory]
    [InlineData(false, 0, -340)]
    [InlineData(true, -390, -50)]
    public void A_title_of_300_runs_through_a_frame_of_250_in_six_seconds_and_starts_again(bool movingRight, float from, float to)
    {
        WraparoundTextAnimator marquee = Marquee(textWidth: 300, frameWidth: 250);
        marquee.movingRight = movingRight;
        marquee.UpdateAfterTextChange();
        CanvasRect row = marquee.textParent.Rect;
        Frame.Run(0);
        Assert.Equal(from, row.AnchoredPosition.X, 0.5f);
        Assert.Equal(340, marquee.textParent.Children[1].Rect.AnchoredPosition.X, 0.5f);

        foreach (float share in (float[])[0.25f, 0.5f, 0.75f])
        {
            Pass(1.5f);
            Assert.Equal(float.Lerp(from, to, share), row.AnchoredPosition.X, 1f);
        }

        Pass(3);
        Assert.Equal(float.Lerp(from, to, 0.25f), row.AnchoredPosition.X, 1f);
    }

    [Fact]
    public void A_title_that_fits_stands_still_in_the_middle_and_loses_its_copy()
    {
        WraparoundTextAnimator marquee = Marquee(textWidth: 200, frameWidth: 250);
        marquee.Owner.Rect.Width = marquee.textComponent.PreferredWidth;
        marquee.UpdateAfterTextChange();
        Assert.Equal(2, marquee.textParent.Children.Count);

        marquee.Owner.Rect.Width = 250;
        marquee.UpdateAfterTextChange();
        Pass(1);
        Assert.Equal(25, marquee.textParent.Rect.AnchoredPosition.X, 0.5f);
        Assert.Single(marquee.textParent.Children);
    }

    [Fact]
    public void A_cover_goes_once_the_content_is_in_unless_it_was_called_back_on_the_way()
    {
        SceneObject area = Place("Area", 0, 0, 100, 100);
        Image cover = area.Box("Cover").Add<Image>();
        FadeOverlayAnimation fade = area.Add(new FadeOverlayAnimation
        {
            fadeBox = cover,
            inCurve = Curve.Linear(1, 0, 0.5f),
            outCurve = Curve.Linear(0, 1, 1),
        });

        fade.Animate(true);
        Pass(0.25f);
        Assert.Equal(0.5f, cover.Color.A, 0.05f);
        Pass(0.3f);
        Assert.False(cover.Owner.IsActive || fade.IsAnimating);

        fade.Animate(true);
        Pass(0.25f);
        Assert.True(cover.Owner.IsActive);
        fade.Animate(false);
        Pass(1.1f);
        Assert.True(cover.Owner.IsActive);
        Assert.Equal(1, cover.Color.A);
    }

    [Fact]
    public void A_flipped_sprite_has_each_row_reversed()
    {
        static byte[] Reds(params byte[] reds) => [.. reds.SelectMany(red => new byte[] { red, 7, 9, 255 })];
        Sprite flipped = SpriteEffects.FlipTextureOverY(Sprite.FromPixels(4, 2, Reds(1, 2, 3, 4, 5, 6, 7, 8)));
        Assert.Equal(Reds(4, 3, 2, 1, 8, 7, 6, 5), flipped.ReadPixels());
    }

    private static void Pass(float seconds)
    {
        for (int frame = 0; frame < MathF.Round(seconds * 60); frame++)
        {
            Frame.Run(1 / 60.0);
        }
    }

    private WraparoundTextAnimator Marquee(float textWidth, float frameWidth)
    {
        SceneObject frame = Place("Frame", 0, 0, frameWidth, 60);
        SceneObject row = frame.Box("Row");
        Text title = row.Box("Title").Add(new Text { Value = "Muscles of the back", Wraps = false });
        title.FontSize *= textWidth / title.PreferredWidth;
        return frame.Add(new WraparoundTextAnimator { textParent = row, textComponent = title });
    }
}
