using Orvalis.Bench.Soak;

namespace Orvalis.Bench.Cross;

/// <summary>Uses the application as somebody does who lets everything come to rest before the next step.</summary>
internal sealed class PatientUser(Pace pace, Starter starter)
{
    /// <summary>Longer than a click waits for a second one.</summary>
    private const double QuietSeconds = 0.4;

    private const double Patience = 30;

    /// <summary>To ask what is still under way costs as much as half a frame.</summary>
    private const int FramesToALook = 3;

    /// <summary>What somebody meets who looks over the picture from one side to the other: so many points each way.</summary>
    private const int LookingPoints = 24;

    private static readonly char[] Digits = [.. " 0123456789"];

    public static bool MayTouchBody =>
        Main_ZQ.instance.SafeToHandleInput() && !Itinerary.IsCovered
        && !MainMenuScreen.instance.IsOpen() && !SearchScreen.instance!.IsOpen();

    /// <summary>What the last step has shown to be wrong.</summary>
    public List<string> Complaints { get; } = [];

    public void Complain(IEnumerable<string> complaints) => Complaints.AddRange(complaints);

    /// <summary>The process is killed, with no chance to tidy up, and the program started again.</summary>
    public void DieAndStart() => starter.StartAfterKill();

    public void Frames(int count = 1) => pace.Frames(count);

    public void Seconds(double seconds) => pace.Seconds(seconds);

    /// <summary>Runs frames until it holds, or for that long.</summary>
    public void Until(Func<bool> condition, double atMostSeconds = Patience)
    {
        for (double end = Clock.RealTime + atMostSeconds; !condition() && Clock.RealTime < end;)
        {
            pace.Frames();
        }
    }

    /// <exception cref="SoakFailure">Something does not end.</exception>
    public void Rest()
    {
        pace.UntilTaken();
        pace.FrameSeconds = 1 / 20.0;
        double end = Clock.RealTime + Patience, quietSince = Clock.RealTime;
        while (Clock.RealTime - quietSince < QuietSeconds)
        {
            pace.Frames(FramesToALook);
            if (Soak.Rest.Unrest().FirstOrDefault() is { } reason)
            {
                quietSince = Clock.RealTime;
                if (quietSince > end)
                {
                    throw new SoakFailure($"{Patience} s after the last input, {reason}.");
                }
            }
        }

        pace.FrameSeconds = 1 / 60.0;
    }

    public void Click(Vector2 point)
    {
        SyntheticInput.MoveTo(point);
        pace.Frames();
        SyntheticInput.Click(point);
        pace.UntilTaken();
    }

    public void Press(SceneObject control) => Click(control.Rect.ScreenRect.Center);

    public void Drag(Vector2 from, Vector2 to) => SyntheticInput.Drag(from, to);

    /// <summary>Presses the keys in their order and lets them go.</summary>
    public void Strike(params Key[] keys)
    {
        // A modifier counts as held only from the frame after its press.
        Array.ForEach(keys[..^1], SyntheticInput.Press);
        pace.Frames(keys.Length - 1);
        SyntheticInput.Strike(keys[^1]);
        Array.ForEach(keys[..^1], SyntheticInput.Release);
        pace.UntilTaken();
    }

    public void Type(string text)
    {
        SyntheticInput.Type(text);
        pace.UntilTaken();
    }

    /// <summary>Whether a click in its middle would meet it, and it would answer.</summary>
    public static bool CanPress(SceneObject? control) =>
        control is { IsActiveInHierarchy: true }
        && control.Rect.ScreenRect.Center is var middle
        && new Rect(0, 0, Screen.Width, Screen.Height).Contains(middle)
        && HitTest.TopmostAt(middle)?.Owner.IsWithin(control) == true
        && control.Get<AnimatedButton>() is not { button.IsUsable: false };

    public UserAction Button(string name, Func<SceneObject?> control, int weight = UserAction.Usual) =>
        new(name, () => CanPress(control()), () => Press(control()!)) { Weight = weight };

    public UserAction KeyOnBody(string name, params Key[] keys) => new(name, () => MayTouchBody, () => Strike(keys));

    /// <summary>Every button of a panel that can be pressed, by its name. So a new one is covered without a line.</summary>
    public UserAction AnyButtonOf(string name, Func<SceneObject?> panel, int weight = UserAction.Usual)
    {
        Dictionary<string, SceneObject> Buttons()
        {
            Dictionary<string, SceneObject> found = [];
            foreach (SceneObject button in (panel()?.GetAllInChildren<AnimatedButton>() ?? []).Select(part => part.Owner)
                .Where(CanPress))
            {
                int namesakes = found.Keys.Count(name => name.TrimEnd(Digits) == button.Name);
                found.Add(namesakes == 0 ? button.Name : $"{button.Name} {namesakes + 1}", button);
            }

            return found;
        }

        return new UserAction(name, () => Buttons().Keys, choice => Press(Buttons()[choice])) { Weight = weight };
    }

    /// <summary>What shows of the model and is covered by no panel: a point on each structure.</summary>
    public static Dictionary<string, Vector2> StructuresInSight()
    {
        Vector2[] points =
        [
            .. from x in Enumerable.Range(0, LookingPoints)
               from y in Enumerable.Range(0, LookingPoints)
               let point = Vector2.Round(new Vector2((x + 0.5f) * Screen.Width, (y + 0.5f) * Screen.Height) / LookingPoints)
               where HitTest.TopmostAt(point) is null
               select point,
        ];
        Camera camera = ARModeController.instance is { arModeOn: true } room
            ? room.GetARBodyCamera()
            : ObjectInspectionCamera.instance.mainCamera;
        Dictionary<string, Vector2> found = [];
        foreach ((SceneObject? structure, Vector2 point) in
            SecretColorManager.instance.GetStructuresAtScreenPoints(points, camera, ignoreFadedObjects: false).Zip(points))
        {
            if (structure is not null)
            {
                found.TryAdd(structure.Name, point);
            }
        }

        return found;
    }
}
