using Journeys.Tests.Views;
using static Journeys.Tests.InfoPanel.BoxUser;

namespace Journeys.Tests.InfoPanel;

public sealed class RoomForBodyJourneys
{
    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    [Fact]
    public void TheBodyWaitsForASecondClickAndThenMovesToTheMiddleOfWhatIsFree() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        float scale = ScalingManager.ScaleFactor;
        var middle = new Vector2(640, (800 + (120 - InfoBoxMargins.Top) * scale) / 2);
        AssertTargetAt(user, middle);
        string pose = Orbit.GetCameraString();

        Vector2 femur = user.ShaftOf(LeftFemur);
        QuickClick(femur);
        user.Seconds(1.5f);
        Assert.Equal(femur, user.ShaftOf(LeftFemur));
        user.Seconds(1.2f);
        AssertTargetAt(user, middle with { X = (1280 - 600 * scale) / 2 });
        Assert.Equal(pose, Orbit.GetCameraString());

        // Picking and zooming follow the picture.
        femur = user.ShaftOf(RightFemur);
        user.Click(femur);
        Assert.Equal(RightFemur, SelectedID);
        SyntheticInput.Scroll(3);
        user.Settle();
        Assert.True(Vector2.Distance(femur, user.ShaftOf(RightFemur)) < 2);

        // A press holds the body still, also half way.
        user.Click(Nowhere);
        user.Until(() => user.Camera.LensShift.X > -100);
        SyntheticInput.Press();
        SyntheticInput.RunUntilTaken();
        Vector2 held = user.Camera.LensShift;
        user.Seconds(3);
        Assert.Equal(held, user.Camera.LensShift);
        SyntheticInput.Release();
        user.Seconds(3);
        AssertTargetAt(user, middle);
    }, OnSkeleton());

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ASelectionComesOutFromBehindTheBoxButNotFromUnderADoubleTap(bool phone) => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Vector2 corner = Screen.Size - new Vector2(40, 70 + InfoBoxMargins.Top * ScalingManager.ScaleFactor);
        BringFemurTo(user, corner);
        user.Tap(corner);
        user.Seconds(1);
        Assert.Equal(LeftFemur, SelectedID);
        Assert.True(PanelOnScreen.Contains(corner));
        Assert.False(PanelOnScreen.Contains(user.ShaftOf(LeftFemur)));

        user.Tap(Nowhere);
        user.Seconds(3);
        BringFemurTo(user, corner);
        SyntheticInput.Tap(corner);
        SyntheticInput.RunUntilTaken();
        user.Seconds(0.15f);
        user.Tap(corner);
        Assert.Equal(LeftFemur, SelectedID);
        Bounds femur = user.Structure(LeftFemur).Require<MeshRenderer>().Bounds;
        Assert.True(Vector3.Distance(femur.Center, Orbit.PivotPosition) < 0.01f);
        Assert.False(PanelOnScreen.Contains(user.CentreOf(LeftFemur)));

        // A box that reaches all the way down leaves only the strip beside it.
        UniversalAppMaster.SetFontSize("large");
        user.Click(MainButtonsControl.instance!.definitionsButton.Owner);
        user.Seconds(2);
        Assert.InRange(user.CentreOf(LeftFemur).X, 0, PanelOnScreen.X);
    }, OnSkeleton(phone));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void InANarrowWindowBothHandsShowAlsoWithTheBoxOpen(bool phone) => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Resize(480, 854);
        Choose(LeftFemur);
        user.Seconds(4);
        IEnumerable<Bounds> drawn = Model.Drawn().Select(part => part.Require<MeshRenderer>().Bounds);
        Assert.All(drawn, box => Assert.InRange(user.Camera.WorldToScreenPoint(box.Center).X, 0, Screen.Width));
    }, new StartOptions { Phone = phone });

    private static void BringFemurTo(User user, Vector2 point)
    {
        for (int round = 0; round < 8; round++)
        {
            Vector2 way = point - user.ShaftOf(LeftFemur);
            GUIFunctions.instance.dragBody(way.X, way.Y);
        }

        user.Settle();
    }

    private static void AssertTargetAt(User user, Vector2 expected)
    {
        Vector2 target = user.Camera.WorldToScreenPoint(Orbit.PivotPosition).AsVector2();
        Assert.True(Vector2.Distance(expected, target) < 1, $"The target is at {target}, not at {expected}.");
        Assert.Equal(user.Camera.LensShift, Orbit.glassBodyCamera.LensShift);
    }
}
