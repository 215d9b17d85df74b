/*
 * Act draws one habit from a weighted table, lets the application take the input, then pauses for
 * a random while. Habits send synthetic mouse, key and touch events or call the application
 * directly, and Note records each before it happens. Longer gestures share Glide, which can slip
 * another action in between. All choices come from one seeded generator that Aim shares, and
 * fingersDown remembers touches across actions until Lift or LetGo ends them.
 */
namespace Orvalis.Bench.Soak;

/// <summary>Does one thing after another to the application, at random, and seldom waits for the last one to end.</summary>
internal sealed class RandomUser
{
    private const int RememberedActions = 30;

    /// <summary>
    /// Leaves out the enum's lowest value. The rest also serves LetGo, which checks each key for
    /// being held.
    /// </summary>
    private static readonly Key[] AllKeys = Enum.GetValues<Key>()[1..];
    private static readonly Key[] Modifiers = [Key.LeftShift, Key.RightShift, Key.LeftControl, Key.LeftAlt, Key.LeftCommand];
    private static readonly Key[] KeysForPointing = [Key.LeftShift, Key.LeftControl, Key.Space, Key.T, Key.P, Key.X, Key.Y];
    /// <summary>
    /// Z stands here twice and so has two chances in thirteen.
    /// </summary>
    private static readonly Key[] CommonKeys =
        [Key.Space, Key.H, Key.V, Key.O, Key.Z, Key.Z, Key.R, Key.Escape, Key.Tab, Key.Return, Key.Left, Key.Up, Key.Minus];

    private static readonly MouseButton[] Buttons = [MouseButton.Left, MouseButton.Right, MouseButton.Middle];
    /// <summary>
    /// Besides plain words: a blank, markup, a broken format string, a path, and a last character
    /// that takes two chars in UTF-16.
    /// </summary>
    private static readonly string[] Texts = ["a", "femur", " ", "心臓", "Größe", "<b>", "{0||", "../x", "𠮷"];
    private static readonly (int, int)[] WindowSizes =
        [(320, 568), (390, 844), (480, 480), (480, 854), (844, 390), (768, 1024), (1280, 800), (1920, 1080), (2560, 700)];

    private readonly Random random;
    private readonly Pace pace;
    private readonly Aim aim;
    private readonly Action[] habits;
    private readonly Queue<string> lastActions = [];
    /// <summary>
    /// Touch adds and Lift removes, so this holds just the fingers that are down.
    /// </summary>
    private readonly HashSet<int> fingersDown = [];
    private int nextFinger;

    public RandomUser(int seed, Pace pace)
    {
        // One generator serves choices and aim alike. One more or one fewer draw anywhere shifts
        // all that follow, and an old seed then gives another run.
        random = new Random(seed);
        aim = new Aim(random);
        this.pace = pace;
        (int Weight, Action Habit)[] weighted =
        [
            (40, () => Click(aim.Model())),
            (70, () => Click(aim.Control())),
            (6, () => Click(aim.Anywhere())),
            (10, DoubleClick),
            (10, ClickWithKey),
            (20, Drag),
            (30, StrikeKey),
            (4, HoldKey),
            (3, Type),
            (10, TurnWheel),
            (16, Tap),
            (14, MoveFingers),
            (6, Hover),
            (3, PressAndLeave),
            (4, LoseFocus),
            (4, Resize),
            (2, Stall),
            (3, LaunchView),
            (1, () => Change("gender", [GenderController.Male, GenderController.Female], Preferences.SetGender)),
            (1, () => Change("language", [.. Languages.All], Preferences.SetLanguage)),
            (1, () => Change("theme", [.. Theme.All], Preferences.SetTheme)),
            (1, () => Change("text size", Preferences.TextSizes, UniversalAppMaster.SetFontSize)),
        ];
        // Each habit is repeated by its weight, so that a plain even draw honours the weights.
        // They add up to 259, so a click on a control has 70 chances in 259, about 27 percent.
        habits = [.. weighted.SelectMany(entry => Enumerable.Repeat(entry.Habit, entry.Weight))];
    }

    public int ActionCount { get; private set; }

    public IEnumerable<string> LastActions => lastActions;

    /// <summary>
    /// The frame length is drawn anew and stays on the shared Pace afterwards. One pause in four is
    /// zero, so the next action then meets whatever the last one set going.
    /// </summary>
    public void Act()
    {
        pace.FrameSeconds = 1.0 / OneOf([60, 30, 30, 20]);
        OneOf(habits)();
        pace.UntilTaken();
        pace.Seconds(OneOf([0, 0, 0.05, 0.1, 0.2, 0.35, 0.6, 1.2]));
    }

    /// <summary>Lifts every finger, button and key.</summary>
    public void LetGo()
    {
        Note("let go");
        // A copy is walked, because Lift takes each finger out of the set meanwhile.
        fingersDown.ToList().ForEach(finger => Lift(finger, aim.Anywhere()));
        Buttons.Where(InputState.IsHeld).ToList().ForEach(SyntheticInput.Release);
        AllKeys.Where(InputState.IsHeld).ToList().ForEach(SyntheticInput.Release);
        pace.UntilTaken();
    }

    /// <summary>
    /// Called ahead of the deed, so that an action that ends the run is already in the list. The
    /// count is of notes, not of calls to Act: keeping a finger down adds two besides the actions
    /// in between.
    /// </summary>
    public void Note(string action)
    {
        ActionCount++;
        lastActions.Enqueue($"{Clock.RealTime,9:F2} s  {action}");
        if (lastActions.Count > RememberedActions)
        {
            lastActions.Dequeue();
        }
    }

    private T OneOf<T>(T[] choices) => choices[random.Next(choices.Length)];

    /// <summary>
    /// Left comes in 8 of 9 cases: five sixths directly, and a third of the remaining sixth.
    /// </summary>
    private MouseButton AnyButton() => random.Next(6) == 0 ? OneOf(Buttons) : MouseButton.Left;

    private void Click(Vector2 point)
    {
        MouseButton button = AnyButton();
        Note($"{button} click at {Aim.Describe(point)}");
        SyntheticInput.MoveTo(point);
        // Both waits may be zero frames, and then move, press and release are queued together.
        pace.Frames(random.Next(3));
        SyntheticInput.Press(button);
        pace.Frames(random.Next(4));
        SyntheticInput.Release(button);
    }

    private void DoubleClick()
    {
        Vector2 point = aim.Something();
        Note($"double click at {Aim.Describe(point)}");
        SyntheticInput.Click(point);
        // Two to five frames lie between the clicks: 33 to 83 ms at 60 frames a second, 100 to 250
        // ms at 20.
        pace.Frames(random.Next(2, 6));
        SyntheticInput.Click(point);
    }

    private void ClickWithKey()
    {
        Key key = OneOf(KeysForPointing);
        Note($"hold {key} for the next");
        SyntheticInput.Press(key);
        pace.Frames(2);
        OneOf<Action>([() => Click(aim.Model()), () => Click(aim.Model()), Drag])();
        // The gesture's events must be taken before the key goes up, so that it is held for all of
        // them.
        pace.UntilTaken();
        SyntheticInput.Release(key);
    }

    private void Drag()
    {
        Vector2 from = aim.Something();
        Vector2 to = random.Next(2) == 0 ? aim.Near(from, 120) : aim.AnywhereOrBeyond();
        MouseButton button = AnyButton();
        Note($"{button} drag from {Aim.Describe(from)} to {Aim.Describe(to)}");
        SyntheticInput.MoveTo(from);
        SyntheticInput.Press(button);
        Glide(share => SyntheticInput.MoveTo(Vector2.Lerp(from, to, share)));
        SyntheticInput.Release(button);
    }

    /// <summary>Now and then something else happens in the middle of a gesture.</summary>
    private void Glide(Action<float> move)
    {
        // The share ends at exactly 1, so a gesture reaches its goal: four steps give 0.25, 0.5,
        // 0.75 and 1. Waiting before each move keeps the moves from piling up in the queue.
        int steps = random.Next(1, 14);
        for (int step = 1; step <= steps; step++)
        {
            pace.UntilTaken();
            move((float)step / steps);
            if (random.Next(60) == 0)
            {
                // None of these actions calls Glide itself, so interruptions do not nest. Keep it
                // so when adding one.
                OneOf<Action>([StrikeKey, StrikeKey, TurnWheel, Tap, LoseFocus, Resize, LaunchView])();
            }
        }

        pace.UntilTaken();
    }

    private void StrikeKey()
    {
        Key key = OneOf(random.Next(3) == 0 ? AllKeys : CommonKeys);
        // Modifiers are drawn with repetition, so two may be the same key. Four times in seven
        // there is none, and then no frame runs before the key.
        Key[] held = random.GetItems(Modifiers, OneOf([0, 0, 0, 0, 1, 1, 2]));
        Note($"key {string.Join('+', held.Append(key))}");
        Array.ForEach(held, SyntheticInput.Press);
        pace.Frames(held.Length);
        SyntheticInput.Strike(key);
        Array.ForEach(held, SyntheticInput.Release);
    }

    private void HoldKey()
    {
        Key key = OneOf([Key.Left, Key.Down, Key.W, Key.A, Key.Q, Key.Equal, Key.Minus, Key.Z, Key.Backspace, Key.Space]);
        Note($"hold {key}, repeating");
        // Presses the key one to thirteen times with no release in between, as a keyboard repeats.
        Glide(_ => SyntheticInput.Press(key));
        SyntheticInput.Release(key);
    }

    private void Type()
    {
        string text = OneOf(Texts);
        Note($"type \"{text}\"");
        SyntheticInput.Type(text);
    }

    private void TurnWheel()
    {
        Vector2 point = aim.Something();
        float notches = OneOf([-20, -3, -1, -0.1f, 0.1f, 1, 3, 20]);
        Note($"wheel {notches} at {Aim.Describe(point)}");
        SyntheticInput.MoveTo(point);
        SyntheticInput.Scroll(notches, OneOf([0, 0, 0, 1]));
    }

    private void Tap()
    {
        Vector2[] points = [.. Enumerable.Range(0, OneOf([1, 1, 1, 2])).Select(_ => aim.Something())];
        Note($"tap at {string.Join(" and ", points.Select(Aim.Describe))}");
        int[] fingers = Array.ConvertAll(points, Touch);
        pace.Frames(random.Next(4));
        // Each finger is lifted where it touched, paired by position in the two arrays.
        fingers.Zip(points).ToList().ForEach(entry => Lift(entry.First, entry.Second));
    }

    private void MoveFingers()
    {
        Vector2 first = aim.Something();
        // One to five fingers in all, a single one in a third of the cases. The note tells the
        // path of the first alone.
        Vector2[] from = [first, .. Enumerable.Range(0, OneOf([0, 0, 1, 1, 2, 4])).Select(_ => aim.Near(first, OneOf([0, 150])))];
        Vector2[] to = Array.ConvertAll(from, point => aim.Near(point, 300));
        Note($"{from.Length} fingers from {Aim.Describe(first)} to {Aim.Describe(to[0])}");
        int[] fingers = Array.ConvertAll(from, Touch);
        Glide(share =>
        {
            for (int i = 0; i < fingers.Length; i++)
            {
                SyntheticInput.TouchMove(fingers[i], Vector2.Lerp(from[i], to[i], share));
            }
        });
        for (int i = 0; i < fingers.Length; i++)
        {
            Lift(fingers[i], to[i]);
            pace.Frames(random.Next(2));
        }
    }

    private int Touch(Vector2 point)
    {
        // Numbers rise from 1 and are not used again, so a finger left down by PressAndLeave
        // cannot be confused with a later one.
        fingersDown.Add(++nextFinger);
        SyntheticInput.TouchDown(nextFinger, point, isPen: random.Next(10) == 0);
        return nextFinger;
    }

    private void Lift(int finger, Vector2 point)
    {
        fingersDown.Remove(finger);
        SyntheticInput.TouchUp(finger, point);
    }

    private void Hover()
    {
        Vector2 point = aim.Control();
        Note($"rest on {Aim.Describe(point)}");
        SyntheticInput.MoveTo(point);
        pace.Seconds(random.NextDouble() * 1.5);
        if (random.Next(3) == 0)
        {
            SyntheticInput.LeaveWindow();
        }
    }

    /// <summary>A finger stays on a control through the next few actions.</summary>
    private void PressAndLeave()
    {
        Vector2 point = aim.Control();
        Note($"keep a finger on {Aim.Describe(point)}");
        int finger = Touch(point);
        // One to three whole actions run under the finger. Act may come back to this method, so
        // several fingers can rest at once.
        for (int left = random.Next(1, 4); left > 0; left--)
        {
            Act();
        }

        Note("lift that finger");
        Lift(finger, point);
    }

    private void LoseFocus()
    {
        Note("lose the focus");
        SyntheticInput.LoseFocus();
        // Input and application are told separately, and the focus returns after one to nine
        // frames.
        Frame.AnnounceFocus(false);
        pace.Frames(random.Next(1, 10));
        Frame.AnnounceFocus(true);
    }

    /// <summary>
    /// The least size grows with the scale and holds for both sides: 320x568 at scale 1.5 becomes
    /// 720x720 on a tablet and 480x568 elsewhere.
    /// </summary>
    private void Resize()
    {
        (int width, int height) = random.Next(3) == 0 ? (random.Next(320, 1600), random.Next(320, 1000)) : OneOf(WindowSizes);
        float scale = OneOf([1, 1, 1, 1, 1.5f, 2]);

        // The window's least size is in points, and the tablet's is the greater.
        int least = (int)((UniversalAppMaster.IsIPad() ? 480 : 320) * scale);
        (width, height) = (Math.Max(width, least), Math.Max(height, least));
        Note($"resize to {width}x{height} at scale {scale}");
        Screen.Resize(width, height, scale);
    }

    private void Stall()
    {
        Note("stall");
        // Run makes this a single frame of the whole length, where Seconds would split it. Zero
        // tests a frame in which no time passes.
        pace.Run(OneOf([0, 0.4, 2]));
    }

    private void LaunchView()
    {
        QuickviewJSON view = OneOf([.. ViewManager.instance.AllViews]);
        Note($"launch {view.GetViewID()}");
        ViewManager.instance.LaunchQuickview(view);
    }

    /// <summary>
    /// The choice may be the one already in force, so applying a setting twice is tried as well.
    /// </summary>
    private void Change(string what, string[] choices, Action<string> apply)
    {
        string choice = OneOf(choices);
        Note($"{what} {choice}");
        apply(choice);
    }
}
