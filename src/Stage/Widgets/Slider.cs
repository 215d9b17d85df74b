/*
 * Every change of the value, whether by pointer, key, code or a moved limit, ends in
 * SetWithoutNotify, which clamps it and places the fill and the handle; the Value setter then
 * raises ValueChanged if the number differs. A press makes its pointer the holder, and only that
 * pointer's drags move the value until it is lifted or the slider is disabled. Pointer positions
 * become values by way of their share of the track's length.
 */
namespace Stage.Widgets;

/// <summary>A value between two limits, set by dragging a handle or pressing beside it, or by the arrow keys.</summary>
public class Slider : Selectable, IDragPrepareHandler, IDragHandler
{
    private const int KeySteps = 20;

    private float current;
    /// <summary>
    /// How far along the track from the value the handle was grasped, as a share of the track; 0
    /// after a press beside it.
    /// </summary>
    private float grip;
    private int? holder;

    /// <summary>Raised on every real change, by the user or by code.</summary>
    public event Action<float>? ValueChanged;

    /// <summary>A pointer takes hold, before the value moves.</summary>
    public event Action? Pressed;

    public event Action? Released;

    public float MinValue
    {
        get;
        set
        {
            field = value;
            // Clamps the value to the new limit, which may raise ValueChanged. From 0 to 1 with a
            // value of 0.5, setting MaxValue to 20 and then MinValue to 10 moves it to 10.
            Value = current;
        }
    }

    public float MaxValue
    {
        get;
        set
        {
            field = value;
            Value = current;
        }
    } = 1;

    /// <summary>The value grows to the right, or upwards.</summary>
    public Axis Axis { get; init; }

    /// <summary>Stretched over as much of its parent as the value says.</summary>
    public CanvasRect? Fill
    {
        get;
        set
        {
            field = value;
            ShowValue();
        }
    }

    /// <summary>Anchored where the value lies in its parent, which so is the track.</summary>
    public CanvasRect? Handle
    {
        get;
        set
        {
            field = value;
            ShowValue();
        }
    }

    public float Value
    {
        get => current;
        set
        {
            float before = current;
            SetWithoutNotify(value);
            if (current != before)
            {
                ValueChanged?.Invoke(current);
            }
        }
    }

    public float NormalizedValue
    {
        get => Maths.InverseLerp(MinValue, MaxValue, current);
        set => Value = Maths.Lerp(MinValue, MaxValue, value);
    }

    public bool IsHeld => holder is not null;

    public void SetWithoutNotify(float value)
    {
        // NaN leaves the old value in place, so the Value setter finds no change to announce.
        if (!float.IsNaN(value))
        {
            current = Maths.Clamp(value, MinValue, MaxValue);
        }

        ShowValue();
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!pointer.IsPrimary || !IsUsable || IsHeld)
        {
            return;
        }

        // Set before Pressed is raised, so that listeners find IsHeld true, and before OnDrag,
        // which ignores other pointers.
        holder = pointer.PointerId;
        Pressed?.Invoke();
        bool isOnHandle = Handle?.ContainsScreenPoint(pointer.Position) ?? false;
        // Keeps the handle from jumping: at value 0.5 a press at 0.53 gives a grip of 0.03, and
        // dragging to 0.73 then gives 0.7.
        grip = isOnHandle ? ShareAt(pointer.Position) - NormalizedValue : 0;
        if (!isOnHandle)
        {
            OnDrag(pointer);
        }
    }

    public void OnDragPrepare(PointerEvent pointer) => pointer.UsesDragThreshold = false;

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (pointer.PointerId == holder && IsUsable)
        {
            NormalizedValue = ShareAt(pointer.Position) - grip;
        }
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        // Asks nothing about IsUsable, so a slider locked while held is still released.
        if (pointer.PointerId == holder)
        {
            LetGo();
        }
    }

    public override void OnKeyboardFrame()
    {
        if (!Focus.CameByKeyboard || !IsUsable)
        {
            return;
        }

        float step = (MaxValue - MinValue) / KeySteps;
        foreach (Keystroke stroke in InputState.Keystrokes)
        {
            // Each stroke passes through Value, so it is clamped and announced singly; from 0 to 1
            // it moves by 0.05.
            Value += stroke.Key switch
            {
                Key.Right or Key.Up => step,
                Key.Left or Key.Down => -step,
                _ => 0,
            };
        }
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (IsHeld)
        {
            LetGo();
        }
    }

    private void LetGo()
    {
        holder = null;
        Released?.Invoke();
    }

    private float ShareAt(Vector2 screenPoint)
    {
        CanvasRect track = Handle?.ParentRect ?? Fill?.ParentRect ?? Rect;
        // May lie outside 0 to 1 when the pointer leaves the track; the clamp on the value absorbs
        // that. The divisor of at least 1 guards against a track without length.
        return (track.ScreenToLocal(screenPoint) - track.LocalRect.Min)[(int)Axis] / Math.Max(track.SizeAlong(Axis), 1);
    }

    private void ShowValue()
    {
        int index = (int)Axis;
        if (Fill is not null)
        {
            Fill.AnchorMin = Fill.AnchorMin.WithElement(index, 0);
            Fill.AnchorMax = Fill.AnchorMax.WithElement(index, NormalizedValue);
        }

        if (Handle is not null)
        {
            Handle.AnchorMin = Handle.AnchorMin.WithElement(index, NormalizedValue);
            Handle.AnchorMax = Handle.AnchorMax.WithElement(index, NormalizedValue);
        }
    }
}
