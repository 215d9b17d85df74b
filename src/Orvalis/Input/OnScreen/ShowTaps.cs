using Orvalis.Accounts;

namespace Orvalis.Input;

/// <summary>Draws a dot under every finger, so that an audience can follow the gestures. Screenshots show none.</summary>
public sealed class ShowTaps : Component
{
    public const string TemplatePath = "universal_assets/prefabs/CanvasPrefabs/Shared/Show Taps";
    public const string SettingKey = "ShouldShowDots";

    // Dot k follows touch k.
    private readonly List<SceneObject> dotList = [];
    private readonly List<SceneObject> removeDots = [];
    private bool _shouldShowDots = true;

    // Counted, and never stored: captures nest, and one that never ends must not cost the user the setting.
    private int runningScreenshots;

    public static ShowTaps? instance
    {
        get => field.OrNull();
        private set;
    }

    public bool shouldShowDots
    {
        get => _shouldShowDots;
        set
        {
            _shouldShowDots = value;
            Settings.SetInt(SettingKey, value ? 1 : 0);
            if (!value)
            {
                QueueAllDots();
            }
        }
    }

    /// <summary>A layer over the whole canvas in which the dots appear.</summary>
    public static SceneObject Template()
    {
        var layer = new SceneObject("Taps");
        layer.Rect.Stretch();
        new SceneObject("Show Taps", layer).Add<ShowTaps>();
        return layer;
    }

    /// <summary>Every call with true needs one with false.</summary>
    public void DisableForScreenshot(bool disable)
    {
        runningScreenshots = Math.Max(0, runningScreenshots + (disable ? 1 : -1));
        if (disable)
        {
            dotList.ForEach(dot => dot.Destroy());
            dotList.Clear();
            removeDots.Clear();
        }
    }

    public void OnBeginScreenshot() => DisableForScreenshot(true);

    public void OnEndScreenshot() => DisableForScreenshot(false);

    protected override void OnCreate()
    {
        instance = this;
        TapDot.RegisterTemplates();
        shouldShowDots = Settings.GetInt(SettingKey, 1) == 1;
    }

    protected override void OnFirstFrame()
    {
        ShareableContentManager.instance.onBeginScreenshot += OnBeginScreenshot;
        ShareableContentManager.instance.onEndScreenshot += OnEndScreenshot;
    }

    protected override void OnUpdate()
    {
        if (shouldShowDots && runningScreenshots == 0)
        {
            FollowTouches();
        }

        for (int i = removeDots.Count - 1; i >= 0; i--)
        {
            SceneObject dot = removeDots[i];
            if (!dot.Require<ClipPlayer>().IsPlaying)
            {
                dotList.Remove(dot);
                removeDots.RemoveAt(i);
                dot.Destroy();
            }
        }
    }

    private void FollowTouches()
    {
        IReadOnlyList<Touch> touches = InputState.Touches;
        if (touches.Count == 0)
        {
            QueueAllDots();
        }

        for (int k = 0; k < touches.Count; k++)
        {
            Touch touch = touches[k];
            if (touch.Phase == TouchPhase.Began)
            {
                AddDot(touch.Position);
            }
            else if (k < dotList.Count && touch.IsOver)
            {
                Queue(dotList[k]);
            }
            else if (k < dotList.Count)
            {
                dotList[k].Rect.ScreenPosition = touch.Position;
            }
        }
    }

    private void AddDot(Vector2 position)
    {
        if (Templates.Instantiate(UniversalAppMaster.IsIPad() ? TapDot.TabletPath : TapDot.PhonePath, Owner.Parent) is { } dot)
        {
            dot.Rect.ScreenPosition = position;
            dotList.Add(dot);
        }
    }

    private void QueueAllDots()
    {
        foreach (SceneObject dot in dotList)
        {
            Queue(dot);
        }
    }

    private void Queue(SceneObject dot)
    {
        if (!removeDots.Contains(dot))
        {
            removeDots.Add(dot);
        }
    }
}
