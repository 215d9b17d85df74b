namespace Journeys.Tests.Overlays;

public sealed class LabJourneys
{
    private static GrossAnatomyLabControl Buttons => GrossAnatomyLabControl.instance!;

    private static TableObject Table => TableObject.instance!;

    [Fact]
    public void The_body_is_turned_over_in_two_seconds_and_stays_so_until_the_lab_is_left() => Journey.Run(user =>
    {
        // The body's front is at -z. The table must be on the side that is down for the camera.
        void AssertLying(bool faceUp)
        {
            Assert.Equal(faceUp ? -1 : 1, user.Camera.Owner.Parent!.Rotation.Turn(Vector3.UnitY).Z, 2);
            Assert.Equal(faceUp, Table.table.GetInChildren<MeshRenderer>()!.Bounds.Center.Z > 0);
            Assert.Equal((true, faceUp, !faceUp),
                (Table.table.IsActive, Buttons.supineButton.IsOn(), Buttons.proneButton.IsOn()));
        }

        void Press(AnimatedButton button) => SyntheticInput.Click(button.Owner.Rect.ScreenRect.Center);

        user.Launch(ViewManager.instance.GetViewByID("lab_thigh"));
        user.Settle();
        AssertLying(faceUp: true);
        user.CheckInEveryLanguage("lab");
        Vector3 pivot = ObjectInspectionCamera.instance.PivotPosition;
        ObjectInspectionCamera.instance.ZoomStraight(-1);
        Assert.Equal(0, Vector3.Distance(pivot, ObjectInspectionCamera.instance.PivotPosition), 0.01f);
        user.Click(Buttons.supineButton.Owner);
        AssertLying(faceUp: true);

        Press(Buttons.proneButton);
        user.Until(Table.IsFlipping);
        user.Seconds(0.9f);
        Press(Buttons.supineButton);
        user.Seconds(1);
        Assert.True(Table.IsFlipping());
        user.Seconds(0.25f);
        Assert.False(Table.IsFlipping());
        user.Settle();
        AssertLying(faceUp: false);

        VisibilityFunctions.instance.zoomObjectByID(Model.MaleFemur);
        user.Settle();
        Assert.InRange(Vector2.Distance(user.CentreOf(Model.MaleFemur), user.Middle + user.Camera.LensShift), 0, 2);

        Model.History.GoToCurrentAction();
        user.Settle();
        AssertLying(faceUp: false);
        user.Explore(Model.MaleFemur);
        AssertLying(faceUp: false);

        // Leaving in mid-turn must not lay the next view on its side.
        Press(Buttons.supineButton);
        user.Until(Table.IsFlipping);
        user.Seconds(0.8f);
        user.Launch(ViewManager.instance.GetViewByID("skull"));
        user.Seconds(2);
        Assert.Equal((false, false), (Table.table.IsActive, Buttons.IsOn()));
        Assert.Equal(Vector3.Zero, ObjectInspectionCamera.instance.GetParentRotation());
    });
}
