namespace Orvalis.Bench.Soak;

/// <summary>What must hold once nobody touches the application.</summary>
internal static class Rest
{
    private const double Patience = 30;
    private const double QuietSeconds = 1;

    /// <summary>Runs frames until nothing is under way and nothing has asked to be drawn for a while.</summary>
    public static void Await(Pace pace)
    {
        pace.FrameSeconds = 1 / 30.0;
        double end = Clock.RealTime + Patience;
        double quietSince = Clock.RealTime;
        (long, long) seen = default;
        string last = "";
        while (Clock.RealTime - quietSince < QuietSeconds)
        {
            if (Clock.RealTime > end)
            {
                throw new SoakFailure($"{Patience} s after the last input, {last}.");
            }

            pace.Frames();
            (long, long) now = (Presenter.PictureCount, Redraw.CanvasVersion);
            if ((Unrest().FirstOrDefault() ?? (now == seen ? null : "the picture is still being drawn anew")) is { } reason)
            {
                (quietSince, seen, last) = (Clock.RealTime, now, reason);
            }
        }
    }

    private static IEnumerable<string> Unrest()
    {
        ObjectInspectionCamera orbit = ObjectInspectionCamera.instance;
        SelectionFunctions selection = SelectionFunctions.instance;
        Vector3 pose = orbit.PivotPosition + orbit.mainCamera.Owner.Position
            + new Vector3(orbit.X, orbit.Y, orbit.DistanceFromPivot);
        (bool Holds, string Text)[] signs =
        [
            (!float.IsFinite(pose.Length() + orbit.mainCamera.LensShift.Length()), "the camera's pose is not a number"),
            (CameraFunctions.instance.animating, "the camera is still moving"),
            (ViewManager.instance.IsLaunching, "a view is still loading"),
            (KestruneSceneManager.instance.isLoading || Background.IsBusy, "a scene or a file is still loading"),
            (!StructureManager.doneLoading, "the structures' names are still loading"),
            (guiMenu.instance.inTabSwitch, "the switch of body has not ended"),
            (ClipPlayer.AnyMoving, "a clip is still playing"),
            (!Pointers.Enabled, "the interface takes no pointers"),
            (selection.TransparentSelect || selection.ParentSelect, "a key for selecting still counts as held"),
            (selection.MultiSelect && !selection.ForceMultiSelect, "the key for selecting several still counts as held"),
        ];
        return signs.Where(sign => sign.Holds).Select(sign => sign.Text)
            .Concat(PressedControls().Select(control => $"\"{control.Parent?.Name}/{control.Name}\" is still pressed"));
    }

    private static IEnumerable<SceneObject> PressedControls() => World.FindAll<CanvasRoot>()
        .SelectMany(canvas => canvas.Owner.GetAllInChildren<Component>())
        .Where(part => part switch
        {
            AnimatedButton button => button.CurrentState is AnimatedUpPressedState or AnimatedDownPressedState,
            Selectable control => Pointers.IsPressing(control.Owner),
            DragManager panel => panel.IsDragging(),
            _ => false,
        })
        .Select(part => part.Owner);
}
