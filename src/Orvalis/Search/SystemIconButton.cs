namespace Orvalis.Search;

/// <summary>A body system's icon on a plate, which lights up and shrinks under a press. The tray and the filter use it.</summary>
public abstract class SystemIconButton : StateMachine,
    IPointerDownHandler, IPointerUpHandler, IPointerEnterHandler, IPointerExitHandler
{
    public const string onColorID = "button_active";

    private bool fingerDown;

    public string system { get; private set; } = "";

    public Image mainImage { get; private set; } = null!;

    /// <summary>The plate behind the icon.</summary>
    public Image overlayImage { get; private set; } = null!;

    public Text? label { get; private set; }

    public string offColorID { get; private set; } = "";

    public Button button => Owner.Require<Button>();

    public ClipPlayer animation => Owner.GetOrAdd<ClipPlayer>();

    private SystemIconState Current => (SystemIconState)currentState;

    public abstract void ButtonPressed();

    /// <summary>Builds its cell in a grid, and joins it.</summary>
    public void AddTo(SceneObject grid, string systemName, float iconSize, bool hasLabel)
    {
        system = systemName;
        SceneObject cell = grid.Box(system);
        cell.Add(new ColumnLayout { Padding = new Edges(Space.Hair, 0), ChildAlignment = Alignment.MiddleCenter });
        cell.Add(new Image { Color = Color.Clear, Radii = Sizes.ButtonRadius });
        SceneObject picture = cell.Box("Picture").Sized(iconSize + Space.Wide, iconSize + Space.Small);
        SceneObject plate = picture.Box("Plate").Rect.Stretch().Owner;
        overlayImage = plate.Add(new Image { Radii = Sizes.PanelRadius, CatchesPointer = false });
        mainImage = picture.Icon<Image>(BodySystems.IconOf(system), iconSize);
        AddMarks(picture);
        label = hasLabel ? cell.Label(BodySystems.ShortNameID(system), TextStyle.Caption) : null;
        cell.Add(new Button { Colors = ColorBlock.Untinted }).Clicked += ButtonPressed;
        cell.Add<HoverTint>();
        cell.Add(this);
        currentState = FirstState();
        Themed.Follow(this, UpdateColors);
    }

    public void UpdateColors(string newBGColor)
    {
        offColorID = Tone.Quiet.For(newBGColor);
        overlayImage.Color = ColorManager.instance.GetColor("systems_plate_" + Theme.Digit(newBGColor));
        currentState.ForceEnter();
    }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        if (pointer.IsPrimary)
        {
            fingerDown = true;
            ChangeState(Current.Pressed());
        }
    }

    public virtual void OnPointerUp(PointerEvent pointer)
    {
        if (pointer.IsPrimary)
        {
            fingerDown = false;
            StartRoutine(ReleaseUnlessClicked());
        }
    }

    public virtual void OnPointerEnter(PointerEvent pointer)
    {
        if (fingerDown)
        {
            ChangeState(Current.Pressed());
        }
    }

    public virtual void OnPointerExit(PointerEvent pointer)
    {
        if (fingerDown)
        {
            ChangeState(Current.Released());
        }
    }

    /// <summary>For what lies on the icon.</summary>
    protected virtual void AddMarks(SceneObject picture) { }

    protected abstract SystemIconState FirstState();

    // Switched off, it hears no more of its press and its clip stops where it is.
    protected override void OnDisable()
    {
        fingerDown = false;
        if (!IsDestroyed)
        {
            ForceState(Current.Released());
        }
    }

    // A press that turns into a scroll, or that the window loses, ends without a click.
    private IEnumerator ReleaseUnlessClicked()
    {
        yield return Wait.EndOfFrame;
        if (!fingerDown)
        {
            ChangeState(Current.Released());
        }
    }
}
