namespace Orvalis.UI;

// What templates and owners set. After changing colour IDs, call ReapplyLook or any operation with force.
public partial class AnimatedButton
{
    /// <summary>Presses and clicks leave the state alone; the owner sets it.</summary>
    public bool dontAutomaticallyChangeStateWhenPressed { get; set; }

    /// <summary>Cleared at creation: it counts only when set afterwards.</summary>
    public bool usesHoverState { get; set; }

    /// <summary>A click turns it on and the next one off. Without this it is a push button.</summary>
    public bool usesDownState { get; set; } = true;

    /// <summary>A click does not turn it on; the owner does.</summary>
    public bool waitToGoToDownState { get; set; }

    public bool usesOnPressSizeChanging { get; set; } = true;

    public bool usesOnHoverSizeChanging { get; set; }

    public bool usesAnySizeChanging => usesOnPressSizeChanging || usesOnHoverSizeChanging;

    public bool usesLinkSelectCursorOnHover
    {
        get;
        set
        {
            field = value;
            if (initialized)
            {
                ChooseCursor();
            }
        }
    } = true;

    public bool onceOnStaysOn { get; set; }

    /// <summary>With <see cref="onceOnStaysOn"/>: a press still shows.</summary>
    public bool allowedToPressWhileStayingOn { get; set; }

    public bool pulsesWhileOn { get; set; }

    public string pulseImageID { get; set; } = "pulse_blue";

    public bool pulseText { get; set; }

    public string pulseTextID { get; set; } = "pulse_blue";

    /// <summary>Seconds for half a cycle.</summary>
    public float pulseSpeed { get; set; } = 0.75f;

    /// <summary>A mark for owners; the button does not read it.</summary>
    [Promised]
    public bool couldBeDragged { get; set; }

    /// <inheritdoc cref="couldBeDragged"/>
    [Promised]
    public bool isThumbnail { get; set; }

    /// <summary>Seconds for a change of colours.</summary>
    public float animationSpeed { get; set; } = 0.25f;

    /// <summary>Seconds for a change of the icon's size.</summary>
    public float sizeChangeAnimationSpeed { get; set; } = 0.25f;

    public float disabledAlphaMultiplier { get; set; } = 0.25f;

    public float onPressSizeAdjustmentMultiplier { get; set; } = 0.8f;

    public float onHoverSizeAdjustmentMultiplier { get; set; } = 1.08f;

    public Image? background { get; set; }

    /// <summary>Of the background while the button is on, whatever it is at rest.</summary>
    public CornerRadii? RadiiWhileOn { get; set; }

    public List<Image> extraBackgrounds { get; set; } = [];

    /// <summary>The icon: the only element that changes its size.</summary>
    public Image? image { get; set; }

    public List<Image> extraImages { get; set; } = [];

    public ToggleCS? imageToggle { get; set; }

    public Text? text { get; set; }

    public List<Text> extraTexts { get; set; } = [];

    public string bgUpNormalID { get; set; } = "";

    public string bgUpPressedID { get; set; } = "";

    public string bgDownNormalID { get; set; } = "";

    public string bgDownPressedID { get; set; } = "";

    public string bgUpHoverID { get; set; } = "";

    public string bgDisabledID { get; set; } = "";

    public string imageUpNormalID { get; set; } = "";

    public string imageUpPressedID { get; set; } = "";

    public string imageDownNormalID { get; set; } = "";

    public string imageDownPressedID { get; set; } = "";

    public string imageUpHoverID { get; set; } = "";

    public string imageDisabledID { get; set; } = "";

    public string textUpNormalID { get; set; } = "";

    public string textUpPressedID { get; set; } = "";

    public string textDownNormalID { get; set; } = "";

    public string textDownPressedID { get; set; } = "";

    public string textUpHoverID { get; set; } = "";

    public string textDisabledID { get; set; } = "";
}
