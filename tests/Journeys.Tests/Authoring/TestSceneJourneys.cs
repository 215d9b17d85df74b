/*
 * Adds a test scene for the view "heart", strikes Q and checks that the view opens, that its
 * picture is not yet there after 2.9 seconds but comes afterwards, and that the camera sees twice
 * as wide.
 */
using Orvalis.Authoring.DevTools;

namespace Journeys.Tests.Authoring;

public sealed class TestSceneJourneys
{
    [Fact]
    public void The_key_q_opens_each_view_and_saves_its_picture_after_three_seconds() => Journey.Run(user =>
    {
        string picture = Path.Join(DataFolder.Location, "heart01.png");
        TestScene.Add(["heart"], widening: 2, swapsMaterials: true);
        user.Settle();

        SyntheticInput.Strike(Key.Q);
        user.Seconds(2.9f);
        Assert.False(File.Exists(picture));
        user.Until(() => File.Exists(picture));

        Assert.Equal("heart", ViewManager.instance.GetCurrentRootView()?.GetEntryID());
        Assert.True(TimelineManagerFunctions.instance.initialized);
        Assert.Equal(Screen.Width, Texture.TryDecode(File.ReadAllBytes(picture))?.Width);

        // Twice as wide as the camera's own field of view, however near it has come.
        float ownScale = 1 / MathF.Tan(float.DegreesToRadians(user.Camera.FieldOfView) / 2);
        // M22 of a perspective matrix is 1 / tan(half the vertical angle), so twice the width
        // halves it.
        Assert.Equal(ownScale / 2, user.Camera.OwnProjection!.Value.M22, 2);
    });
}
